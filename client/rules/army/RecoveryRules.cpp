/*
 * Computes how long a commander's recovery takes from level, health and buffs, and what it costs
 * to skip the rest of one. The duration goes from the level's base time through the healing curve
 * to the player's timer buffs, while the price depends on the time still remaining.
 */
#include "client/rules/army/RecoveryRules.h"

#include <cmath>

#include "client/rules/army/CommanderRules.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/goods/Prices.h"
#include "client/rules/goods/TimerBuffs.h"
#include "engine/core/Saturate.h"

std::int32_t RecoveryRules::RecoverySeconds(std::string_view commanderId, std::int32_t level, float health,
                                            const PlayerFacts& player, std::int64_t now) {
  // The level must have a row, whereas a commander without a config only goes without a class for
  // the buffs.
  const CommanderHealingConfig& row = *RulesFacade::Instance().GetCommanderHealingConfig(level);
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  const std::string_view classId = config ? std::string_view(config->classId) : std::string_view();
  // Rounds up to whole seconds before buffs apply: a curve value of 0.25 and 90 seconds give 22.5,
  // thus 23.
  const float fullDuration =
      std::ceil(CommanderRules::GetCommanderHealingCurveValue(health) * static_cast<float>(row.recoverySeconds));
  const DurationBuffInfo buffed = TimerBuffs::GetDurationBuffInfo(player.Buffs(), "recoveryTimer", {classId},
                                                                  fullDuration, BuffRules::ToSeconds(now));
  return engine::Saturate<std::int32_t>(buffed.duration);
}

std::int32_t RecoveryRules::PriceToFinish(const CommanderData& commander, const PlayerFacts& player, std::int64_t now) {
  // Uses the commander's remaining seconds and not RecoverySeconds(), so time that has already
  // passed is not charged.
  return Prices::OfSpeedup(CommanderRules::GetRecoverySecondsRemaining(commander, now),
                           RushCost::RushCostType::CommanderRecovery, player, now);
}
