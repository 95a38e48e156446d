// Bundles of goals, as the rules list them, and their prizes.

#include "standins/backend/routes/Bundles.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/Rules.h"
#include "engine/core/Class.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Goals.h"
#include "standins/backend/routes/Stats.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Returns the player's own record, not a copy: what callers set in it is stored. It is no table if
// the bundle has not begun for this player.
Json BundleRecordOf(const Call& call, std::string_view aid) {
  return call.player["account"]["playerData"]["otaLog"][aid];
}

// The copy fixes the state at this moment. Without it, the push would share its contents with the
// account and could change later in the same call.
void PushPlayerData(Call& call) {
  call.Push("PlayerDataManager", "updatePlayerData", call.player["account"]["playerData"].DeepCopy());
}

// The last second still belongs to the bundle: begun at 1000 with a duration of 60, it is open at
// 1060 and expired at 1061. A duration of 0 never expires.
bool IsExpired(const Call& call, const Json& log, const AchievementBundleConfig& bundle) {
  return bundle.duration > 0 && call.Now() > log["startTS"].Integer() + bundle.duration;
}

// A goal without a progress entry is not reached, even if its threshold is 0. Entries exist only
// for the bundle's own goals, so this also turns down goals of other bundles.
bool IsReached(const Json& progress, std::string_view subAid) {
  const AchievementConfig* goal = RulesFacade::Instance().GetAchievementConfig(subAid);
  return goal && progress[subAid].IsTable() && progress[subAid]["points"].Number() >= goal->threshold;
}

// Updates the progress, and returns whether anything has changed.
bool UpdateProgress(Json log, const AchievementBundleConfig& bundle, const Json& counts, const Json& stats) {
  bool hasChanged = false;
  Json progress = log["progress"];
  for (const std::string& subAid : bundle.subAchievements) {
    const AchievementConfig* goal = RulesFacade::Instance().GetAchievementConfig(subAid);
    if (!goal) continue;
    // Points are the current total, not an increment, so running this twice does no harm. A count
    // takes precedence over a stat of the same name.
    const std::int64_t points = (counts.Has(goal->stat) ? counts : stats)[goal->stat].Integer();
    // A goal without an entry gets one even at 0 points, and that counts as a change.
    if (progress.Has(subAid) && progress[subAid]["points"] == Json(points)) continue;
    // Sets only the points, so a "claimed" mark in the same entry survives.
    FindOrAddTable(progress, subAid).Set("points", points);
    hasChanged = true;
  }
  return hasChanged;
}

bool UpdateAllProgress(Call& call) {
  const Json counts = GoalCountsOf(call, call.player);
  const Json stats = StatsOf(call, call.Uid());
  bool hasChanged = false;
  for (const auto& [aid, bundle] : RulesFacade::Instance().rules->AchievementBundles) {
    const Json log = BundleRecordOf(call, aid);
    // Progress freezes when the time is up, but goals reached by then can still be claimed,
    // because claims check "ended" and not the time.
    const bool isOpen =
        log.IsTable() && !log["ended"].Bool() && !log["claimed"].Bool() && !IsExpired(call, log, bundle);
    if (isOpen && UpdateProgress(log, bundle, counts, stats)) hasChanged = true;
  }
  return hasChanged;
}

// Whether there is nothing left to reach or to claim.
bool IsFinished(const Call& call, const Json& log, const AchievementBundleConfig& bundle) {
  if (!log["claimed"].Bool() && !IsExpired(call, log, bundle)) return false;
  const auto isOpen = [&](const std::string& subAid) {
    return IsReached(log["progress"], subAid) && !log["progress"][subAid]["claimed"].Bool();
  };
  const auto& goals = bundle.subAchievements;
  // An expired bundle with two of three goals reached is finished once those two are claimed,
  // since the third can't be reached any more. With all three reached, it stays open until the
  // main prize is claimed too.
  return std::ranges::none_of(goals, isOpen) &&
         (log["claimed"].Bool() ||
          !std::ranges::all_of(goals, [&](const auto& subAid) { return IsReached(log["progress"], subAid); }));
}

// ---- Claims

void Award(Call& call, Json prize, const std::vector<RedeemerObject>& prizes) {
  // Must come before the push, which copies the player data as it is then.
  prize.Set("claimed", /*value=*/true);
  const std::vector<RedeemerObject> goods = GoodsForSide(call, prizes);
  Give(call, goods);
  PushPlayerData(call);
  call.result = engine::WriteRecord(goods);
}

void ClaimGoalOfBundle(Call& call) {
  const std::string subAid = Dot::String("said", call.data);
  const Json log = BundleRecordOf(call, Dot::String("aid", call.data));
  if (log["ended"].Bool() || !IsReached(log["progress"], subAid) || log["progress"][subAid]["claimed"].Bool()) {
    return call.Refuse();
  }
  // IsReached has found this goal in the rules, so the pointer is not null here.
  Award(call, log["progress"][subAid], RulesFacade::Instance().GetAchievementConfig(subAid)->prizes);
}

// Every goal must be claimed, not just reached, before the main prize is paid.
void ClaimBundle(Call& call) {
  const std::string aid = Dot::String("aid", call.data);
  const AchievementBundleConfig* bundle = RulesFacade::Instance().GetAchievementBundleConfig(aid);
  const Json log = BundleRecordOf(call, aid);
  const auto isClaimed = [&log](const std::string& subAid) { return log["progress"][subAid]["claimed"].Bool(); };
  if (!bundle || !log.IsTable() || log["ended"].Bool() || log["claimed"].Bool() ||
      !std::ranges::all_of(bundle->subAchievements, isClaimed)) {
    return call.Refuse();
  }
  Award(call, log, bundle->prizes);
}

const Routes routes({{"POST /achievements/claimOTA", ClaimBundle},
                     {"POST /achievements/claimOTASub", ClaimGoalOfBundle}});

}  // namespace

void BeginBundles(Call& call) {
  Json logs = FindOrAddTable(call.player, "account.playerData.otaLog");
  for (const auto& [aid, bundle] : RulesFacade::Instance().rules->AchievementBundles) {
    if (bundle.faction != "All" && bundle.faction != Dot::String("user.faction", call.player)) continue;
    // An existing record keeps its start, so signing in again does not give more time.
    if (!logs.Has(aid)) logs.Set(aid, Json::Table({{"startTS", call.Now()}, {"progress", Json::Table()}}));
    Json log = logs[aid];
    if (World::IsNewcomer(call.player)) log.Set("startTS", call.Now());  // they can't see bundles yet
    // Only a login sets "ended", so a bundle whose last prize was just claimed stays in this state
    // until the next one.
    if (IsFinished(call, log, bundle)) log.Set("ended", /*value=*/true);
  }
  // Comes last, so that bundles begun above get their progress entries at once.
  UpdateAllProgress(call);
}

void UpdateBundleProgress(Call& call) {
  if (UpdateAllProgress(call)) PushPlayerData(call);
}

}  // namespace standins
