/*
 * Turns research times into what the player gets: buffs add a change computed from the unbuffed
 * seconds, and items count as speedups only through their methods.
 */
#include "client/rules/economy/ResearchRules.h"

#include <array>

#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/goods/BuffRules.h"
#include "engine/core/Saturate.h"

std::int32_t ResearchRules::DurationWithBuffs(std::int32_t seconds, const PlayerFacts& player, std::int64_t now) {
  const double change = BuffRules::GetBuffAmount(player, kTimerBuff, seconds, now);
  // `change` makes the sum a double, so it cannot overflow before it is saturated.
  return engine::Saturate<std::int32_t>(seconds + change);
}

std::int32_t ResearchRules::SpeedupSeconds(const ConsumableConfigData& item) {
  static constexpr std::array<std::string_view, 2> kMethods = {"upgrade_speedup", "tech_upgrade_speedup"};
  return item.Intersects(kMethods) ? engine::Saturate<std::int32_t>(item.dataValue) : 0;
}
