#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/army/rallies/PowerProperties.h"
#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewContext.h"

namespace ArmySelect {

// A stat of an army, as shown on a card.
struct StatCard {
  std::string description, value;
  bool isBuffed = false;  // a buff raises the value
  bool isBadged = false;  // a buff would raise the value with another deck
  Hux::Action<> onClick = {};
};

struct StatCardView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const StatCard& card);
};

// Compares the power of the player's army and the enemy's on a meter.
struct StatCardPowerCompareView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const PowerProperties& powers);
};

// The power comparison, if there is one, with the cards below it. Empty cards fill the grid up to its minimum size.
struct StatsGridView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const std::optional<PowerProperties>& powers,
                                               const std::vector<StatCard>& cards);
};

}  // namespace ArmySelect
