#pragma once

#include <memory>
#include <string>

#include "client/army/select/ArmySelectStore.h"
#include "client/ui/view/ViewComponent.h"

struct DefenseBuilderStatsProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
  std::string saveButtonText, headerText;
  bool isSaveEnabled = false;
  Hux::Action<> onSaveClicked;  // also called while the button is disabled
};

// Shows the stats of the chosen commander and deck, with the button that confirms the choice.
class DefenseBuilderStatsView : public ReactiveViewLayer::View<DefenseBuilderStatsProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
