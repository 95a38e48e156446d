#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/data/CommanderData.h"
#include "client/rules/PlayerFacts.h"

// How long a commander recovers, and what it costs in "hc" to finish immediately.
struct RecoveryRules {
  static std::int32_t RecoverySeconds(std::string_view commanderId, std::int32_t level, float health,
                                      const PlayerFacts& player, std::int64_t now);
  static std::int32_t PriceToFinish(const CommanderData& commander, const PlayerFacts& player, std::int64_t now);
};
