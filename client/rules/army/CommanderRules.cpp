/*
 * Answers questions about commanders' talents and recoveries from the loaded rules. A talent's
 * unlock level comes from the commander's world rules, its effects and costs from a row for each
 * rank in the other rules. GetTalentRank links the two: it turns a commander's level and stored
 * ranks into the rank whose row is then looked up.
 */
#include "client/rules/army/CommanderRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/kernel/WylLogger.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RulesIndexer.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace {

using TalentInfo = CommanderConfig::TalentInfo;

// Null if either the commander or the talent is unknown. GetTalentInfo turns this into an
// exception; GetTalentRank treats it as rank 0.
const TalentInfo* FindTalent(std::string_view commanderId, std::string_view talentId) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!config) return nullptr;
  return engine::Find(config->talents, talentId, &TalentInfo::talentId);
}

WylCommon::WylLogger& CommanderLog() { return WylCommon::WylLogger::GetLogger<CommanderRules>(); }

}  // namespace

// ---- Talents

const TalentInfo& CommanderRules::GetTalentInfo(std::string_view commanderId, std::string_view talentId) {
  if (const TalentInfo* talent = FindTalent(commanderId, talentId)) return *talent;
  throw std::invalid_argument(fmt::format("talent not found for commander={} talentId={}", commanderId, talentId));
}

const CommanderTalentConfig* CommanderRules::GetTalentConfig(std::string_view talentId, std::int32_t rank) {
  return engine::FindByKey(RulesFacade::Instance().rulesIndexer->commanderTalentConfigsCache, {talentId, rank});
}

std::int32_t CommanderRules::GetTalentUnlockLevel(std::string_view commanderId, std::string_view talentId) {
  return GetTalentInfo(commanderId, talentId).unlockLevel;
}

std::int32_t CommanderRules::GetTalentRank(const CommanderData& commander, std::string_view talentId) {
  return GetTalentRank(commander.commanderId, commander.level, commander.talentRanks, talentId);
}

// A talent without a row for rank 0 is unlocked at rank 1, once the commander reaches its level.
std::int32_t CommanderRules::GetTalentRank(std::string_view commanderId, std::int32_t commanderLevel,
                                           const Table<std::int32_t>& talentRanks, std::string_view talentId) {
  // A stored rank wins, even if it is 0 or the commander is below the unlock level.
  if (const std::int32_t* rank = talentRanks.Find(talentId)) return *rank;
  const TalentInfo* talent = FindTalent(commanderId, talentId);
  // With an unlock level of 10, a commander has rank 0 at level 9 and rank 1 at level 10. If there
  // is a row for rank 0, the talent stays at 0 until a rank is stored.
  return talent && commanderLevel >= talent->unlockLevel && !GetTalentConfig(talentId, 0) ? 1 : 0;
}

Hux::Zentro::BuffList CommanderRules::GetTalentBuffs(std::string_view commanderId, std::int32_t commanderLevel,
                                                     const Table<std::int32_t>& talentRanks,
                                                     const Hux::Zentro::BuffsDB& db) {
  Hux::Zentro::BuffList buffs;
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!config) return buffs;
  for (const TalentInfo& talent : config->talents) {
    const std::int32_t rank = GetTalentRank(commanderId, commanderLevel, talentRanks, talent.talentId);
    const CommanderTalentConfig* row = rank == 0 ? nullptr : GetTalentConfig(talent.talentId, rank);
    // Global talents are left out, as in BattleBuffs::FindTalent. A rank without a row gives no
    // buffs.
    if (!row || row->global) continue;
    for (const auto& line : row->buffs) {
      const std::string_view id = line.buffId;
      if (id.empty()) continue;
      if (const Hux::Zentro::Buff* buff = db.GetBuffDetails(id)) {
        buffs.push_back(buff->Instantiate(line.amount));
      } else {
        // An unknown buff is logged and skipped; the others are still returned.
        CommanderLog().Error("No buff found with id={}", id);
      }
    }
  }
  return buffs;
}

const std::vector<RedeemerObject>* CommanderRules::GetTalentUpgradeCost(const CommanderData& commander,
                                                                        std::string_view talentId, std::int32_t rank) {
  GetTalentInfo(commander.commanderId, talentId);  // throws if there is no such talent
  // A negative `rank` stands for the commander's current rank. The result points into the row, so
  // it must not outlive the loaded rules.
  const CommanderTalentConfig* row = GetTalentConfig(talentId, rank < 0 ? GetTalentRank(commander, talentId) : rank);
  return row && !row->costs.empty() ? &row->costs : nullptr;  // the last rank has none
}

// ---- Recoveries

std::int32_t CommanderRules::GetRecoverySecondsRemaining(const CommanderData& commander, std::int64_t now) {
  // Times are in milliseconds, and an end of 0 means that no recovery is running.
  const std::int64_t millisecondsLeft = commander.recoveryEndTS == 0 ? 0 : commander.recoveryEndTS - now;
  // A past end gives 0, and a partial second is dropped: 2500 ms are 2 seconds.
  return engine::Saturate<std::int32_t>(static_cast<double>(std::max<std::int64_t>(millisecondsLeft, 0) / 1000));
}

// Interpolates linearly between the curve's points, which must be sorted by ascending x. Health
// outside the curve is logged and gives 0 instead of being extrapolated.
float CommanderRules::GetCommanderHealingCurveValue(float health) {
  const auto& curve = BalanceDataFacade::Instance().Section(&BalanceData::commanderHealing).DurationCurve;
  if (curve.size() < 2) {
    CommanderLog().Error("[ERROR]: Commander healing curve data not found");
    return 0.0f;
  }
  if (health < curve.front().x || health > curve.back().x) {
    CommanderLog().Error("[ERROR]: Specified health {} falls outside curve range to determine heal duration", health);
    return 0;
  }
  // The range check above ensures that such a point exists.
  const auto to = std::ranges::find_if(curve, [health](const auto& point) { return point.x >= health; });
  // Health at the very start of the curve has no point before it to interpolate from.
  if (to == curve.begin()) return to->y;
  const auto from = to - 1;
  // `to` is the first point that reaches `health`, so `from` lies strictly below it and the
  // divisor is above 0. Between (0, 100) and (1, 20), a health of 0.25 gives t = 0.25 and 5 + 75 =
  // 80.
  const float t = (health - from->x) / (to->x - from->x);
  return t * to->y + (1 - t) * from->y;
}
