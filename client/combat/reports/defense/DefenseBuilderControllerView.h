#pragma once

#include "client/army/select/ArmySelectStore.h"
#include "client/ui/view/ViewComponent.h"

// Popup in which the player chooses who defends the gate. The EditDefense action opens it.
class DefenseBuilderControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnSave();

  ReactiveViewLayer::FromStore<ArmySelect::ArmySelectStore> armySelect{this};
};
