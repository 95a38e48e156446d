/*
 * Works out progress, state and unclaimed prizes of goal bundles from the player's logs and the
 * configured rules, keeping no data of its own. The functions for one bundle build on each other:
 * ProgressOf reads a goal's entry, IsReached tests it, and the counts and the state follow from
 * these. The sums over all bundles apply such functions to each log that has a config and has not
 * ended. The marks for seen news are stored through LocalPlayerUtils. The last functions turn a
 * stat into a destination on the home map.
 */
#include "client/progression/events/AchievementUtils.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "client/core/runtime/Time.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

// ---- One bundle

std::vector<const AchievementConfig*> AchievementUtils::GetSubAchievements(const AchievementBundleConfig& ota) {
  std::vector<const AchievementConfig*> goals;
  for (const std::string& subAid : ota.subAchievements) {
    // Ids without a config are dropped, so counts and totals cover known goals only, and callers
    // get no null pointers.
    if (const AchievementConfig* goal = RulesFacade::Instance().GetAchievementConfig(subAid)) goals.push_back(goal);
  }
  return goals;
}

// A log without progress means that all goals are reached and claimed.
AchievementProgress AchievementUtils::ProgressOf(const AchievementLog& log, const AchievementConfig& goal) {
  if (log.Progress.empty()) return {static_cast<double>(goal.threshold), true};
  const AchievementProgress* progress = log.Progress.Find(goal.id);
  return progress ? *progress : AchievementProgress();
}

bool AchievementUtils::IsReached(const AchievementProgress& progress, const AchievementConfig& goal) {
  return progress.Points >= goal.threshold;
}

AchievementUtils::Solved AchievementUtils::GetSolved(const AchievementLog& log, const AchievementBundleConfig& ota) {
  // An ended log gives 0 of 0, which IsComplete takes as complete.
  if (log.Ended) return {};
  const auto goals = GetSubAchievements(ota);
  const auto finished =
      std::ranges::count_if(goals, [&log](const auto* goal) { return IsReached(ProgressOf(log, *goal), *goal); });
  return {static_cast<int>(finished), static_cast<int>(goals.size())};
}

AchievementUtils::Points AchievementUtils::GetPoints(const AchievementLog& log, const AchievementBundleConfig& ota) {
  if (log.Ended) return {};
  std::map<std::string_view, Points> groups;
  for (const AchievementConfig* goal : GetSubAchievements(ota)) {
    const double threshold = goal->threshold;
    const double points = std::min(ProgressOf(log, *goal).Points, threshold);
    // Goals with the same stat share a group. With thresholds 10, 20 and 50 and 25 points in each,
    // the capped points are 10, 20 and 25, so the group ends at 25 of 50. In a sequence each goal
    // has its own group: 10, 5 and 0 points give 15 of 80. Fractions of a point count only there.
    Points& group = groups[ota.sequence ? goal->id : goal->stat];
    group.solved = std::max(group.solved, ota.sequence ? points : std::trunc(points));
    group.total = std::max(group.total, threshold);
  }
  Points sum;
  for (const auto& [name, group] : groups) {
    sum.solved += group.solved;
    sum.total += group.total;
  }
  return sum;
}

bool AchievementUtils::IsComplete(const AchievementLog& log, const AchievementBundleConfig& ota) {
  const auto [finished, total] = GetSolved(log, ota);
  return finished == total;
}

std::int64_t AchievementUtils::EndTime(const AchievementLog& log, const AchievementBundleConfig& ota) {
  // The limit runs from the start time in the player's log: a start of 1000 and a duration of 500
  // give 1500.
  return ota.duration > 0 ? log.StartTS + ota.duration : 0;
}

std::int64_t AchievementUtils::CountdownTarget(const AchievementLog& log, const AchievementBundleConfig& ota) {
  const std::int64_t end = EndTime(log, ota);
  // With an end of 1500, a complete bundle gives 0 at time 1200, but 1500 at time 1600.
  return end > Hux::Time::Now() && IsComplete(log, ota) ? 0 : end;
}

AchievementState AchievementUtils::GetState(const AchievementLog& log, const AchievementBundleConfig& ota) {
  const std::int64_t end = EndTime(log, ota);
  const bool isOver = log.Ended || log.Finished || (end > 0 && end < Hux::Time::Now());
  // Reaching all goals finishes a bundle even while time remains and prizes are still unclaimed.
  return isOver || IsComplete(log, ota) ? AchievementState::Finished : AchievementState::Running;
}

int AchievementUtils::GetUnclaimedCount(const AchievementLog& log, const AchievementBundleConfig& ota) {
  // Without this test, an ended log would pass IsComplete as 0 of 0 and could add the bundle's
  // prize.
  if (log.Ended) return 0;
  const auto goals = GetSubAchievements(ota);
  const auto openCount = std::ranges::count_if(goals, [&log](const auto* goal) {
    const AchievementProgress progress = ProgressOf(log, *goal);
    return IsReached(progress, *goal) && !progress.Claimed;
  });
  // The bundle's own prize adds 1 once all goals are reached: three reached goals, one of them
  // claimed, give 2 + 1 = 3.
  return static_cast<int>(openCount) + (IsComplete(log, ota) && !log.Claimed);
}

std::vector<Hux::Zentro::RedeemerItem> AchievementUtils::ConvertPrizes(const std::vector<RedeemerObject>& prizes) {
  return ClientRedeemerUtils::ToRedeemerItems(prizes);
}

// ---- All bundles

static int SumOverBundles(const auto& count) {
  int sum = 0;
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return 0;
  for (const auto& [id, log] : player->otaLog) {
    const AchievementBundleConfig* ota = RulesFacade::Instance().GetAchievementBundleConfig(id);
    // `count` may return a number or a bool; a bool adds 0 or 1, so the sum is then a number of
    // bundles.
    if (ota && !log.Ended) sum += count(log, *ota);
  }
  return sum;
}

int AchievementUtils::GetUnclaimedCount() {
  return SumOverBundles([](const auto& log, const auto& ota) { return GetUnclaimedCount(log, ota); });
}

int AchievementUtils::GetCompletedUnclaimedCount() {
  return SumOverBundles([](const auto& log, const auto& ota) {
    return GetState(log, ota) == AchievementState::Finished ? GetUnclaimedCount(log, ota) : 0;
  });
}

int AchievementUtils::GetActiveAchievementsCount() {
  // Tests the log's Finished flag alone, not the deadline or the goals that GetState also
  // considers.
  return SumOverBundles([](const auto& log, const auto&) { return !log.Finished; });
}

int AchievementUtils::GetUnseenCount() {
  return SumOverBundles([](const auto&, const auto& ota) { return !HasSeen(ota.id); });
}

std::string AchievementUtils::GetActiveAchievementIdForSubAchievementId(std::string_view subAid) {
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return {};
  for (const auto& [id, log] : player->otaLog) {
    // Ended bundles are searched too, unlike in GetAchievementProgress. A log with empty progress
    // has no entry that could match.
    if (log.Progress.Find(subAid)) return id;
  }
  return {};
}

std::optional<AchievementProgress> AchievementUtils::GetAchievementProgress(std::string_view subAid) {
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return std::nullopt;
  for (const auto& [id, log] : player->otaLog) {
    // Reads the table directly instead of through ProgressOf, so a bundle with empty progress
    // yields nothing here rather than full points.
    const AchievementProgress* progress = log.Ended ? nullptr : log.Progress.Find(subAid);
    if (progress) return *progress;
  }
  return std::nullopt;
}

// ---- News

static std::string NewsKey(std::string_view id) { return std::string(id) + "news"; }

void AchievementUtils::MarkSeen(std::string_view achievementId) { LocalPlayerUtils::MarkSeen(NewsKey(achievementId)); }

bool AchievementUtils::HasSeen(std::string_view achievementId) {
  return LocalPlayerUtils::HasSeen(NewsKey(achievementId));
}

// Marks the content called `mark` as seen. Returns whether it was new to the player.
static bool MarkNewsSeen(const std::string& mark) {
  if (LocalPlayerUtils::HasSeen(mark)) return false;
  LocalPlayerUtils::MarkSeen(mark);
  return true;
}

bool AchievementUtils::HasNews() {
  // Asking uses up the news: whatever is new gets marked, so a second call returns false until
  // something else is new. The sum visits all bundles rather than stopping at the first hit, which
  // would leave the others to be reported later. A bundle's mark is the same one that HasSeen
  // reads, so this call changes its answer too.
  return SumOverBundles([](const AchievementLog& log, const AchievementBundleConfig& ota) {
           if (log.Progress.empty()) return 0;
           int newsCount = MarkNewsSeen(NewsKey(ota.id)) ? 1 : 0;
           for (const AchievementConfig* goal : GetSubAchievements(ota)) {
             const AchievementProgress progress = ProgressOf(log, *goal);
             if (IsReached(progress, *goal) && !progress.Claimed)
               newsCount += MarkNewsSeen(NewsKey(ota.id) + goal->id) ? 1 : 0;
           }
           return newsCount;
         }) > 0;
}

// ---- Links to where a stat can be increased

static constexpr const char* kFinderTags = "Tags";

AchievementUtils::GoTo AchievementUtils::ParseGamestatGoTo(std::string_view token) {
  GoTo target;
  // A token without a separator is just an item and keeps the default type. "GotoBuilding|mill|3"
  // gives the type GotoBuilding, the item mill and the level 3.
  if (token.find('|') != token.npos) target.type = engine::TakeUntil('|', token);
  target.item = engine::TakeUntil('|', token);
  if (token.empty()) return target;
  const std::string_view level = engine::TakeUntil('|', token);
  // Text that is not a number becomes -1, the same value as for a token without a level, but with
  // a warning.
  target.level = engine::TextToInteger(level).value_or(-1);
  if (target.level == -1) engine::log::Warning("No level on the way to {}: {}", target.item, level);
  return target;
}

std::string AchievementUtils::GetGotoToken(const std::string& stat) {
  // A stat that the map can find directly serves as its own token. Otherwise the stat object's
  // GoTo text is used, if there is one.
  if (HomeMapController::HasValidGoTo(stat, /*amount=*/1, /*level=*/1, kFinderTags)) return stat;
  const auto* stats = Hux::Zentro::Hub::Find<Hux::Zentro::StatsManager>();
  const auto* statObject = stats ? stats->GetStatObject(stat) : nullptr;
  return statObject ? statObject->GoTo : "";
}

void AchievementUtils::Follow(const std::string& gotoToken) {
  if (gotoToken.empty()) return;
  // GetGotoToken returns either kind of token, so the same test is repeated here: a stat is
  // searched for by tags, and other text is parsed into type, item and level.
  if (HomeMapController::HasValidGoTo(gotoToken, /*amount=*/1, /*level=*/1, kFinderTags)) {
    HomeMapController::RegionFindItem(gotoToken, kFinderTags);
    return;
  }
  const GoTo target = ParseGamestatGoTo(gotoToken);
  HomeMapController::RegionFindItem(target.item, target.type, /*needDelay=*/false, /*amount=*/1, target.level);
}
