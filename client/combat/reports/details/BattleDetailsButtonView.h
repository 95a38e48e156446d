#pragma once

#include <string>

#include "client/combat/reports/details/BattleDetailsStore.h"
#include "client/ui/view/ViewComponent.h"

// The HUD button that opens the list of battles. It shows how many battles are waiting for the player, and whether the
// player's base is in danger.
struct BattleDetailsButtonView {
  struct Properties : ReactiveViewLayer::GameObjectProperties {
    int badgeCount = 0;
    BattleDetails::BaseCombatStatus baseCombatStatus{};
  };
  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props);
};
