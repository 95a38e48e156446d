/*
 * Keeps a merged copy of the player's goal logs, compares it with each update of the player data,
 * and queues a progress popup when the number of reached goals differs. A claim marks the prize in
 * the local logs first, goes to the backend, and is undone if the reply holds an error. Until that
 * reply, the claim is reapplied after each update. GetOtaInfo works apart from this: it builds a
 * snapshot for screens from the current player data, not from the merged copy.
 */
#include "client/progression/events/AchievementManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "client/core/runtime/Time.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/quests/screens/QuestProgressItem.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"

namespace Wyl::Shared::Managers {

// ---- Updates from the backend

void AchievementManager::Init() {
  auto* player = PlayerDataManager::Instance();
  if (!player) return;
  const Hux::Action<const Player&> onChanged(this, &AchievementManager::OnPlayerDataChanged),
      onFetched(this, &AchievementManager::ResetForSession);
  // Removing each handler before adding it keeps a single subscription when Init runs again for
  // another session.
  player->OnPlayerDataChanged -= onChanged;
  player->OnPlayerDataChanged += onChanged;
  player->OnFetchPlayerDataComplete -= onFetched;
  player->OnFetchPlayerDataComplete += onFetched;
  ResetForSession(player->Data());
}

void AchievementManager::ResetForSession(const Player& data) {
  m_claims.clear();  // claims of the previous session get no reply
  // Starting from the data at hand means that goals already reached in it are not announced.
  m_oldLog = data ? data->otaLog : Table<AchievementLog>();
}

// Brings `log` up to date. Goals that were reached or claimed once remain so.
static void Merge(AchievementLog& log, const AchievementLog& update) {
  log.Ended |= update.Ended;
  log.Finished |= update.Finished;
  log.Claimed |= update.Claimed;
  log.StartTS = update.StartTS;
  // An empty table means that all goals are reached and claimed, so partial entries kept here
  // would hide that.
  if (update.Progress.empty()) return log.Progress.clear();
  for (const auto& [subAid, latest] : update.Progress) {
    AchievementProgress& progress = log.Progress[subAid];
    // A late update cannot lower the points: 7 stays 7 when 5 arrives.
    progress.Points = std::max(progress.Points, latest.Points);
    progress.Claimed |= latest.Claimed;
  }
}

void AchievementManager::OnPlayerDataChanged(const Player& data) {
  for (const auto& [id, latest] : data->otaLog) {
    AchievementLog* oldLog = m_oldLog.Find(id);
    if (!oldLog) {
      m_oldLog.Add(id, latest);
      continue;
    }
    const AchievementBundleConfig* config = RulesFacade::Instance().GetAchievementBundleConfig(id);
    // This must come before Merge, which brings the old log up to the new one and would leave no
    // difference to announce.
    if (config && !latest.Ended) CompareProgress(*oldLog, latest, *config);
    Merge(*oldLog, latest);
  }
  for (const Prize& prize : m_claims) SetClaimed(prize, /*isClaimed=*/true);  // the update may be older than the claims
  if (!m_oldLog.empty()) ReactiveViewLayer::Dispatcher::Dispatch(AchievementsReady());
}

void AchievementManager::CompareProgress(const AchievementLog& oldOta, const AchievementLog& newOta,
                                         const AchievementBundleConfig& cfg) {
  constexpr float kDelaySeconds = 1, kDurationSeconds = 2;
  const auto [finished, total] = AchievementUtils::GetSolved(newOta, cfg);
  const int delta = finished - AchievementUtils::GetSolved(oldOta, cfg).finished;
  if (delta == 0) return;
  // One popup covers all goals of an update: going from 2 to 4 of 5 gives a delta of 2. Everything
  // is captured by value because the queue runs this later, when the arguments may be gone.
  const auto showProgress = [name = "^" + cfg.Name(), finished, total, delta](const engine::Value&,
                                                                              const engine::Action<>&) {
    QuestProgressItem::Spawn("Challenge", name, finished, total, delta, finished == total);
  };
  UISurfaceQueueManager::Instance()->Add(showProgress, kDelaySeconds, kDurationSeconds, {},
                                         UISurfaceQueueManager::TriggerFlags::WaitForIdleView);
}

// ---- Claims

void AchievementManager::Claim(const Prize& prize, const OnClaimed& cb) {
  // The merged log decides whether a claim may start. If it may not, `cb` is never called.
  const AchievementLog* log = m_oldLog.Find(prize.aid);
  const AchievementProgress* goal = log ? log->Progress.Find(prize.said) : nullptr;
  if (!log) return;
  const bool canClaim = prize.said.empty() ? !log->Claimed : goal && !goal->Claimed;
  if (!canClaim) return;
  // Recorded before the request goes out, so that an update arriving ahead of the reply leaves the
  // prize claimed.
  m_claims.push_back(prize);
  SetClaimed(prize, /*isClaimed=*/true);
  const auto onReply = [this, prize, cb](const std::string& error,
                                         const std::vector<Hux::Zentro::RedeemerItem>& prizes) {
    // The claim must leave the list on failure too; otherwise the next update would mark the
    // refused prize as claimed again.
    std::erase(m_claims, prize);
    if (!error.empty()) SetClaimed(prize, /*isClaimed=*/false);
    cb(error.empty(), prizes);
  };
  auto& stats = *Hux::Zentro::Hub::Find<Hux::Zentro::StatsManager>();
  if (prize.said.empty()) {
    stats.ClaimOTA(prize.aid, onReply);
  } else {
    stats.ClaimOTASub(prize.aid, prize.said, onReply);
  }
}

void AchievementManager::SetClaimed(const Prize& prize, bool isClaimed) {
  // The merged log blocks a second claim, while the player's own log is what the bundle's card
  // reads.
  for (Table<AchievementLog>* logs : {&m_oldLog, &LocalPlayerUtils::OTALog()}) {
    AchievementLog* log = logs->Find(prize.aid);
    AchievementProgress* goal = log ? log->Progress.Find(prize.said) : nullptr;
    if (goal) goal->Claimed = isClaimed;
    if (log && prize.said.empty()) log->Claimed = isClaimed;
  }
}

// ---- Data for screens

// Returns the goal's sort key: claimable goals come first, then nearly reached ones; claimed ones are last.
static std::int64_t GetDisplayPriority(std::int64_t index, std::int64_t count, const AchievementProgress& progress,
                                       const AchievementConfig& goal, double total) {
  // With 5 goals `count` is 7, so claimed goals get keys from 2147483640 upwards, in their
  // configured order.
  if (progress.Claimed) return std::numeric_limits<std::int32_t>::max() - count + index;
  const auto goalCount = static_cast<std::int64_t>(total);
  const double missingFraction = goal.threshold > 0 ? 1 - std::trunc(progress.Points) / goal.threshold : 0;
  // `goalCount` holds the bundle's total points. With a total of 100 and index 1, a goal at 30 of
  // 40 gets 1 + 25 = 26, and one at exactly 40 of 40 gets 2 * (1 - 100) = -198.
  const std::int64_t basePriority = AchievementUtils::IsReached(progress, goal) ? 2 * (index - goalCount) : index;
  return basePriority + static_cast<std::int64_t>(missingFraction * total);
}

std::optional<AchievementManager::OTAInfo> AchievementManager::GetOtaInfo(std::string_view otaId) {
  const AchievementBundleConfig* ota = RulesFacade::Instance().GetAchievementBundleConfig(otaId);
  const Player player = LocalPlayerUtils::PlayerData();
  const AchievementLog* log = ota && player ? player->otaLog.Find(otaId) : nullptr;
  if (!log) return {};
  const std::int64_t end = AchievementUtils::EndTime(*log, *ota);
  const bool isExpired = end > 0 && Hux::Time::Now() >= end;
  const auto [solved, total] = AchievementUtils::GetPoints(*log, *ota);
  // The bundle's own prize must be the one left. If a goal's prize is still open as well, the
  // count is 2 and the bundle has to wait.
  const bool isClaimable = solved >= total && AchievementUtils::GetUnclaimedCount(*log, *ota) == 1;
  OTAInfo info{isClaimable ? State::Claimable : State::None, solved, total, *log, ota, {}};
  if (log->Claimed || (isExpired && !isClaimable)) {
    info.state = log->Claimed ? State::Claimed : State::Inactive;
    // GetPoints gives 0 of 0 for a log that the backend has ended, so the full total is taken from
    // the config instead.
    info.Solved = info.Total = AchievementUtils::GetTotal(*ota);
  }
  const auto count = static_cast<std::int64_t>(ota->subAchievements.size()) + 2;
  for (const AchievementConfig* goal : AchievementUtils::GetSubAchievements(*ota)) {
    if (!log->Progress.empty() && !log->Progress.Find(goal->id)) {
      engine::log::Error("Missing log entry for ota {} and sub achievement {}", ota->id, goal->id);
      continue;
    }
    const AchievementProgress progress = AchievementUtils::ProgressOf(*log, *goal);
    // Later tests override earlier ones: a reached goal stays claimable after the bundle has
    // expired, and a claimed goal is Claimed in any case.
    State state = isExpired ? State::Inactive : State::Running;
    if (AchievementUtils::IsReached(progress, *goal)) state = State::Claimable;
    if (progress.Claimed) state = State::Claimed;
    const auto index = static_cast<std::int64_t>(info.SubAchievements.size());
    info.SubAchievements.push_back({state, goal, progress, GetDisplayPriority(index, count, progress, *goal, total)});
  }
  return info;
}

}  // namespace Wyl::Shared::Managers
