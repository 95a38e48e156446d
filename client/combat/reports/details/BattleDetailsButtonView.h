#pragma once

#include <string>

#include "client/combat/reports/details/BattleDetailsStore.h"
#include "client/ui/view/ViewComponent.h"

// The button of the HUD that leads to all battles: how many ask for the player, and whether his base is in danger.
struct BattleDetailsButtonView {
  struct Properties : ReactiveViewLayer::GameObjectProperties {
    int badgeCount = 0;
    BattleDetails::BaseCombatStatus baseCombatStatus{};
  };
  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props);
};
