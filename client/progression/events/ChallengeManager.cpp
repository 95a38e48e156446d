#include "client/progression/events/ChallengeManager.h"

#include <algorithm>
#include <functional>

#include "client/core/runtime/Time.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/events/News.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/ChallengeLog.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/kit/PlayerFaction.h"

using Hux::Zentro::ChallengeEvent;
using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Milestone;
using Hux::Zentro::RankedRange;
using EventState = EventsEvent::EventState;

static constexpr NotificationJewel::Changes kEventChanges = [](NotificationJewel& jewel) {
  jewel.Watch(&EventsManager::OnEventUpdated);
};
static const JewelCount unclaimed(
    NotificationJewel::DisplayValue::EventNotifs,
    [] { return ChallengeManager::GetTotalUnclaimedRewardCount() + AchievementUtils::GetUnclaimedCount(); },
    kEventChanges);
static const JewelCount unclaimedOfChallenges(
    NotificationJewel::DisplayValue::ChallengeNotifs,
    [] {
      const bool isTaught = NUEStore::Instance().GetState()->NUEActive();
      return isTaught ? 0 : ChallengeManager::GetTotalUnclaimedRewardCount();
    },
    kEventChanges);

const ChallengesConfig* ChallengeManager::ConfigOf(const ChallengeEvent& event) {
  return WorldRulesFacade::Instance().GetChallengeConfig(event.challengeId);
}

void ChallengeManager::Renew(Event& event, std::int32_t& rank) {
  const auto* manager = Hux::Zentro::Hub::Find<EventsManager>();
  const Event latest = manager ? manager->GetEventById<ChallengeEvent>(event->Id) : nullptr;
  const bool isNew = latest && std::exchange(event, latest) != latest;
  if ((isNew || rank == 0) && event->Report.Rank > 0) rank = event->Report.Rank;
}

bool ChallengeManager::IsValidType(const ChallengeEvent& event) {
  if (event.CompType == EventsEvent::CompetitionType::alliances && !AllianceUtils::IsInAlliance()) return false;
  const ChallengesConfig* config = ConfigOf(event);
  return config && (config->faction == LocalPlayerUtils::Faction() || config->faction == PlayerFaction::ALL);
}

// ---- Lists of challenges

static ChallengeManager::Events ChallengesIn(std::initializer_list<EventState> states) {
  auto* manager = Hux::Zentro::Hub::Find<EventsManager>();
  if (!manager) return {};
  manager->Update();
  auto found = manager->GetAllEvents<ChallengeEvent>();
  std::erase_if(found, [states](const auto& event) {
    return std::ranges::find(states, event->State) == states.end() || !ChallengeManager::IsValidType(*event);
  });
  return found;
}

static bool IsDone(const ChallengeEvent& event) {
  return event.IsPersonal && ChallengeManager::IsCompletePersonalChallenge(event);
}

ChallengeManager::Events ChallengeManager::GetActiveChallenges(bool sortedByTime) {
  Events found = ChallengesIn({EventState::Running});
  std::erase_if(found, [](const Event& event) { return IsDone(*event); });
  if (sortedByTime) std::ranges::stable_sort(found, {}, &ChallengeEvent::End);
  return found;
}

ChallengeManager::Events ChallengeManager::GetPendingChallenges() {
  Events found = ChallengesIn({EventState::Pending});
  std::ranges::stable_sort(found, {}, &ChallengeEvent::Start);
  return found;
}

// A personal challenge is completed as soon as the player has reached everything, even before its end.
ChallengeManager::Events ChallengeManager::GetCompletedChallenges() {
  Events found = ChallengesIn({EventState::Ended, EventState::Finalizing, EventState::Running});
  std::erase_if(found, [](const Event& event) { return event->State == EventState::Running && !IsDone(*event); });
  std::ranges::stable_sort(found, std::greater(), &ChallengeEvent::End);
  return found;
}

// ---- Personal challenges

const ChallengeLog* ChallengeManager::GetChallengeLog(std::string_view challengeId) {
  return LocalPlayerUtils::PlayerData() ? LocalPlayerUtils::ChallengeLog().Find(challengeId) : nullptr;
}

std::int64_t ChallengeManager::EndFor(const ChallengeEvent& event) {
  if (!event.IsPersonal) return event.End;
  const ChallengeLog* log = GetChallengeLog(event.challengeId);
  return log && event.PersonalDuration > 0 ? log->ChallengeStartTS + event.PersonalDuration : 0;
}

std::int64_t ChallengeManager::CountdownOf(const ChallengeEvent& event) {
  if (event.State == EventState::Pending) return event.Start;
  const std::int64_t end = EndFor(event);
  return end > Hux::Time::Now() && IsDone(event) ? 0 : end;
}

bool ChallengeManager::IsCompletePersonalChallenge(const ChallengeEvent& event) {
  const ChallengeLog* log = GetChallengeLog(event.challengeId);
  const std::int64_t end = EndFor(event);
  if (event.State == EventState::Ended || (log && log->Finished) || (end > 0 && end < Hux::Time::Now())) return true;
  return std::ranges::none_of(event.Milestones.Milestones, [](const Milestone& milestone) {
    using enum Milestone::MilestoneStatus;
    return milestone.Status == NotAwarded || milestone.Status == NotQualified;
  });
}

// ---- Rewards

bool ChallengeManager::PlayerNeedsToContributeForRewards(const ChallengeEvent& event) {
  const auto& all = event.Report.Contributions;
  const auto own = std::ranges::find(all, LocalPlayerUtils::uid(), [](const auto& each) { return each.id.Value(); });
  return (own == all.end() ? 0 : own->score) < event.MinContributionForRewards;
}

int ChallengeManager::GetUnclaimedMilestoneCount(const ChallengeEvent& event) {
  return static_cast<int>(
      std::ranges::count(event.Milestones.Milestones, Milestone::MilestoneStatus::Awarded, &Milestone::Status));
}

int ChallengeManager::GetUnclaimedRankRewardCount(const ChallengeEvent& event) {
  return static_cast<int>(std::ranges::count(event.RankedRanges.RankedRanges, RankedRange::RankedRangeStatus::Awarded,
                                             &RankedRange::Status));
}

int ChallengeManager::GetUnclaimedRewardCount(const ChallengeEvent& event) {
  return GetUnclaimedMilestoneCount(event) + GetUnclaimedRankRewardCount(event);
}

bool ChallengeManager::CanClaim(const ChallengeEvent& event) {
  return GetUnclaimedRewardCount(event) > 0 &&
         !(event.State == EventState::Ended && PlayerNeedsToContributeForRewards(event));
}

int ChallengeManager::GetTotalUnclaimedRewardCount() {
  int count = 0;
  for (const Event& event :
       ChallengesIn({EventState::Running, EventState::Finalizing, EventState::Pending, EventState::Ended})) {
    if (CanClaim(*event)) count += GetUnclaimedRewardCount(*event);
  }
  return count;
}

bool ChallengeManager::HasRewardsForActiveEvent() {
  return std::ranges::any_of(GetActiveChallenges(),
                             [](const Event& event) { return GetUnclaimedRewardCount(*event) > 0; });
}

bool ChallengeManager::HasRewardsForCompletedEvent() {
  return std::ranges::any_of(GetCompletedChallenges(), [](const Event& event) { return CanClaim(*event); });
}

// ---- News

static constexpr int kNewsworthySeconds = Hux::Time::kDay;  // shorter challenges begin too often to be announced

bool ChallengeManager::HasNews() {
  bool hasNews = false;
  const auto tell = [&hasNews](const std::string& what) { hasNews |= IsNews(what + "cnews"); };
  for (const Event& event : GetActiveChallenges()) {
    for (const Milestone& milestone : event->Milestones.Milestones) {
      if (milestone.Status == Milestone::MilestoneStatus::Awarded) tell(event->Id + milestone.Id);
    }
    for (const RankedRange& range : event->RankedRanges.RankedRanges) {
      if (range.Status == RankedRange::RankedRangeStatus::Awarded) tell(event->Id + range.Id);
    }
    if (event->End - event->Start >= kNewsworthySeconds) tell(event->Id);
  }
  return hasNews;
}

int ChallengeManager::GetUnseenCount() {
  return static_cast<int>(std::ranges::count_if(
      GetActiveChallenges(), [](const Event& event) { return !LocalPlayerUtils::HasSeen(event->Id); }));
}

static const NUEStatus hasAllianceChallenge("HasAllianceChallenge", [] {
  return std::ranges::any_of(ChallengeManager::GetActiveChallenges(), [](const auto& event) {
    return event->CompType == EventsEvent::CompetitionType::alliances && event->Type == "challenge";
  });
});
