/*
 * Turns the goals of StatsManager and the bonuses of DailyBonusManager into LocalClaimableData
 * rows, and looks up progress, names, rewards and reset times for them. Nothing is cached here:
 * each lookup finds its manager through the Hub, and a missing manager gives an empty, zero, false
 * or null result. GetDailyObjectives does more than read, since it also stores progress in the
 * goals and clears claims after a reset. Two conditions for the tutorial and quests are built on
 * the same functions.
 */
#include "client/progression/dailies/StatUtils.h"

#include <algorithm>
#include <tuple>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/progression/dailies/DailyBonusManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using Hux::Zentro::AchievementObject;
using Hux::Zentro::Hub;
using Hux::Zentro::StatsManager;

// Both limits are inclusive: with 5 and 10, levels 5 and 10 pass and 11 fails. kNoLimit removes
// the upper limit only.
static bool IsWithin(std::int32_t level, std::int32_t minLevel, std::int32_t maxLevel) {
  return level >= minLevel && (maxLevel == AchievementObject::kNoLimit || level <= maxLevel);
}

// Returns how much of a goal the player has reached, in percent. Returns nothing if the goal has no threshold, or the
// stat is negative.
static std::optional<double> GetPercentReached(const AchievementObject& goal) {
  const double value = StatUtils::GetStatValue(goal.StatId);
  // Not capped: 30 of 40 gives 75, and 60 of 40 gives 150. The check of the threshold also
  // prevents a division by zero.
  return goal.Threshold > 0 && value >= 0 ? std::optional(value / goal.Threshold * 100) : std::nullopt;
}

StatUtils::Claimables StatUtils::GetDailyObjectives() {
  Claimables goals;
  auto* stats = Hub::Find<StatsManager>();
  if (!stats) return goals;
  // Players without a base count as level 0, so goals with a higher minimum are left out for them.
  const std::int32_t commons = LocalPlayerUtils::HasBase() ? LocalPlayerUtils::GetCommonsLevel() : 0;
  // Taken by reference because UpdateProgress below changes the goal held by the manager.
  for (auto& [id, goal] : stats->AchievementObjectDict()) {
    const auto* stat = stats->GetStatObject(goal.StatId);
    if (!stat) {
      engine::log::Error("failed to find stat object for id {}", goal.StatId);
      continue;
    }
    // Only stats with a reset interval make a goal a daily one. An empty faction admits players of
    // all factions.
    const bool isAvailable = stat->ResetInterval != 0 &&
                             (goal.Faction.empty() || goal.Faction == LocalPlayerUtils::Faction()) &&
                             IsWithin(LocalPlayerUtils::Level(), goal.PlayerLevelMin, goal.PlayerLevelMax) &&
                             IsWithin(commons, goal.StrongholdLevelMin, goal.StrongholdLevelMax);
    if (!isAvailable) continue;
    LocalClaimableData row{.type = LocalClaimableType::Stat, .id = id, .statId = goal.StatId};
    // Without a percentage, neither the goal nor the row's default progress is touched.
    if (const auto progress = GetPercentReached(goal)) {
      goal.UpdateProgress(*progress);
      row.progress = static_cast<float>(*progress);
    }
    // Values beyond the 32-bit range are limited instead of overflowing. The progress above was
    // calculated from the unlimited values.
    row.value = engine::Saturate<std::int32_t>(GetStatValue(goal.StatId));
    row.valueMax = engine::Saturate<std::int32_t>(goal.Threshold);
    row.goToToken = stat->GoTo;
    // Stays true after the claim, so code that looks for open rewards must check `claimed` too, as
    // GetNumClaimableDailies does.
    row.canClaim = row.progress >= 100;
    // Must come before IsClaimed below: after a reset the old claim is cleared first, otherwise
    // the row would still show the previous period's claim.
    if (stats->checkStatReset(goal.StatId, Hux::Time::Now()))
      stats->UpdateUserLocalClaimedAchievementDict(id, /*claimed=*/false);
    row.claimed = IsClaimed(id);
    row.uiPriority = stat->UIPriority;
    // A goal can become optional as the player advances: with OptionalAt 8, it is required at
    // level 7 and optional from level 8 on.
    row.optional = goal.Optional || commons >= goal.OptionalAt;
    goals.push_back(std::move(row));
  }
  SortClaimableList(goals);
  return goals;
}

StatUtils::Claimables StatUtils::GetDailyBonuses() {
  constexpr std::int32_t kBonusPriority = -10;  // sorts bonuses behind the goals
  Claimables rows;
  const auto* manager = Hub::Find<DailyBonusManager>();
  if (!manager) return rows;
  // These are the ids to leave out. The remaining bonuses keep the manager's order and are not
  // sorted here, so the first one is the one the window puts on its fixed card.
  const auto hiddenIds = manager->FilterDailyBonusPrerequisites(manager->Bonuses());
  for (const DailyBonus& bonus : manager->Bonuses()) {
    if (engine::Contains(hiddenIds, bonus.Id)) continue;
    LocalClaimableData row{.type = LocalClaimableType::Bonus, .id = bonus.Id};
    row.canClaim = bonus.IsClaimable();
    row.claimed = bonus.IsClaimed();
    row.uiPriority = kBonusPriority;
    rows.push_back(std::move(row));
  }
  return rows;
}

void StatUtils::SortClaimableList(Claimables& list) {
  // False sorts before true, so claimable rows come first, then required before optional ones,
  // then higher priorities. A claimable optional row with priority 1 precedes an unclaimable
  // required row with priority 9. Equal rows keep their order. Claimed rows are not moved back.
  std::ranges::stable_sort(
      list, {}, [](const LocalClaimableData& row) { return std::tuple(!row.canClaim, row.optional, -row.uiPriority); });
}

std::int32_t StatUtils::GetNumClaimableDailies(const Claimables& list) {
  return static_cast<std::int32_t>(
      std::ranges::count_if(list, [](const auto& row) { return row.canClaim && !row.claimed; }));
}

// ---- The player's progress

double StatUtils::GetStatValue(std::string_view statId, std::string* text) {
  // Clears the caller's text first, so it never keeps an earlier stat's string when this one has
  // none.
  if (text) text->clear();
  const auto* stats = Hub::Find<StatsManager>();
  if (!stats) return 0;
  const auto* stat = stats->GetStatObject(statId);
  const std::string type = stat ? stat->DataType : "";
  if (type == "string" && text) *text = stats->GetStringValue(statId);
  // Strings and JSON have no numeric value. Any type other than these and "float" is read as an
  // integer, also when the stat is unknown.
  if (type == "string" || type == "json") return 0;
  return type == "float" ? double{stats->GetFloatValue(statId)} : stats->GetIntValue(statId);
}

bool StatUtils::IsClaimed(std::string_view id) {
  const auto* stats = Hub::Find<StatsManager>();
  return stats && stats->IsClaimed(id);
}

float StatUtils::GetAchievementProgress(std::string_view id) {
  const AchievementObject* goal = GetGoal(id);
  // An unknown goal and one without a usable percentage both give 0, so callers cannot tell them
  // from a goal not yet started.
  return goal ? static_cast<float>(GetPercentReached(*goal).value_or(0)) : 0;
}

// ---- Details of a goal or bonus

const AchievementObject* StatUtils::GetGoal(std::string_view id) {
  const auto* stats = Hub::Find<StatsManager>();
  return stats ? stats->GetAchievementObject(id) : nullptr;
}

const DailyBonus* StatUtils::GetBonus(std::string_view id) {
  const auto* manager = Hub::Find<DailyBonusManager>();
  return manager ? manager->GetBonusData(id) : nullptr;
}

static std::string GetStatText(std::string_view statId, const char* kind) {
  // Each faction has its own texts. The stat "wins" with "_NAME_" and a faction "Red" gives the
  // key "ID_WINS_NAME_Red"; only the stat's id is put in upper case.
  return Localizer::GetString("ID_" + engine::ToUpper(statId) + kind + LocalPlayerUtils::Faction());
}

std::string StatUtils::GetNameForStatId(const LocalClaimableData& goal) {
  const AchievementObject* object = GetGoal(goal.id);
  // A title set on the goal takes precedence over the text derived from its stat. Optional goals
  // get the name wrapped in a further text.
  const std::string name =
      object && !object->Title.empty() ? Localizer::GetString(object->Title) : GetStatText(goal.statId, "_NAME_");
  return goal.optional ? Localizer::Substitute("ID_STAT_OPTIONAL", "name", name) : name;
}

std::string StatUtils::GetDescriptionForStatId(std::string_view statId) { return GetStatText(statId, "_DESC_"); }

const std::vector<Hux::Zentro::RedeemerItem>* StatUtils::GetAchievementRewards(std::string_view id) {
  const AchievementObject* goal = GetGoal(id);
  // Points into the goal's own data. GetRewards returns a copy for callers that need to keep the
  // list.
  return goal ? &goal->Prizes : nullptr;
}

std::vector<Hux::Zentro::RedeemerItem> StatUtils::GetRewards(const LocalClaimableData& claimable) {
  // Goals and bonuses come from different managers, so the type decides where the id is looked up.
  if (claimable.type == LocalClaimableType::Bonus) {
    const DailyBonus* bonus = GetBonus(claimable.id);
    return bonus ? bonus->Prizes : std::vector<Hux::Zentro::RedeemerItem>();
  }
  const auto* prizes = GetAchievementRewards(claimable.id);
  return prizes ? *prizes : std::vector<Hux::Zentro::RedeemerItem>();
}

std::optional<Hux::Zentro::RedeemerItem> StatUtils::GetAllCompleteShardReward(const Claimables& list) {
  const LocalClaimableData* goal = engine::Find(list, ALL_COMPLETE, &LocalClaimableData::statId);
  // Without a final goal the loop runs over an empty list. Otherwise the first matching prize
  // wins, even if more follow.
  for (const auto& prize : goal ? GetRewards(*goal) : std::vector<Hux::Zentro::RedeemerItem>()) {
    if (prize.Type == "cmdr" || engine::ContainsText(prize.Data, "shrd")) return prize;
  }
  return std::nullopt;
}

std::int64_t StatUtils::CalculateResetTimestamp(const Hux::Zentro::StatObject& stat) {
  if (stat.ResetInterval <= 0) return 0;
  // Shifts the start date by the player's timezone so that it can be compared with Now. Widening
  // to 64 bits first prevents an overflow in the subtraction.
  const std::int64_t start = std::int64_t{stat.ResetStartDate} - LocalPlayerUtils::Timezone();
  // Counts the full periods since the start; a start in the future counts as none. With start
  // 1000, interval 100 and now 1250 this is 2, so the next reset is at 1300. At exactly 1300 the
  // result is already 1400.
  const std::int64_t periods = std::max<std::int64_t>(Hux::Time::Now() - start, 0) / stat.ResetInterval;
  return start + (periods + 1) * stat.ResetInterval;
}

// ---- Conditions for the tutorial and quests

static const NUEStatus dailyStatus[] = {
    {"ClaimableDaily", [] { return StatUtils::GetNumClaimableDailies(StatUtils::GetDailyObjectives()) > 0; }},
    {"AchievementComplete",
     [](NUEStatus::Requirement requirement) { return StatUtils::IsClaimed(requirement.Text()); }}};
