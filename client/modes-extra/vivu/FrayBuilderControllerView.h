#pragma once

#include "client/army/select/ArmySelectStore.h"
#include "client/ui/view/ViewComponent.h"

namespace Vivu {

// The popup in which the player chooses a commander and a deck for the battle of a lobby. The choice is dispatched as a
// SelectedFrayWarPartyInfo.
class FrayBuilderControllerView : public ReactiveViewLayer::View<ReactiveViewLayer::GameObjectProperties> {
 public:
  static void PreludeOpeningFrayBuilderView();  // prepares the list of commanders; call it before Open
  static void Open(Hux::Action<> closeCallback = [] {});

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  static void PrepCommandersList();
  bool IsSaveButtonEnabled() const;
  void OnSaveClicked();

  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
};

}  // namespace Vivu
