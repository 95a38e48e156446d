#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/PlayerFacts.h"

struct ConsumableConfigData;

// How long research takes. Durations are in seconds, points in time in milliseconds.
struct ResearchRules {
  static constexpr std::string_view kTimerBuff = "tehlani_buff_research_timer";  // for both factions, despite its name

  static std::int32_t DurationWithBuffs(std::int32_t seconds, const PlayerFacts& player, std::int64_t now);
  static std::int32_t SpeedupSeconds(const ConsumableConfigData& item);  // 0 if it does not speed up research
};
