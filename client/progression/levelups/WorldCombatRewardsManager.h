#pragma once

#include <memory>
#include <string_view>

struct CombatOutcomeEvent;

// Keeps what battles have brought until it can be shown on the map.
struct WorldCombatRewardsManager {
  static std::shared_ptr<const CombatOutcomeEvent> GetBufferedEvent(std::string_view /*battleKnobId*/) { return nullptr; }
};
