#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/army/rallies/PowerProperties.h"
#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewContext.h"

namespace ArmySelect {

// A fact about an army.
struct StatCard {
  std::string description, value;
  bool isBuffed = false;  // something raises it
  bool isBadged = false;  // something would, with another deck
  Hux::Action<> onClick = {};
};

struct StatCardView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const StatCard& card);
};

// The player's army and the enemy's, with a needle between them.
struct StatCardPowerCompareView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const PowerProperties& powers);
};

// The comparison, if there is one, and below it the cards. Free places are filled up.
struct StatsGridView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const std::optional<PowerProperties>& powers,
                                               const std::vector<StatCard>& cards);
};

}  // namespace ArmySelect
