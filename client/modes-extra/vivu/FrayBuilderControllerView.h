#pragma once

#include "client/army/select/ArmySelectStore.h"
#include "client/ui/view/ViewComponent.h"

namespace Vivu {

// The popup in which the player chooses whom he sends to the battle of a lobby. His choice goes out as a
// SelectedFrayWarPartyInfo.
class FrayBuilderControllerView : public ReactiveViewLayer::View<ReactiveViewLayer::GameObjectProperties> {
 public:
  static void PreludeOpeningFrayBuilderView();  // first: who is there to be chosen
  static void Open(Hux::Action<> closeCallback = [] {});

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  static void PrepCommandersList();
  bool IsSaveButtonEnabled() const;
  void OnSaveClicked();

  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
};

}  // namespace Vivu
