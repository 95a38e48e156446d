/*
 * Answers what the screens ask about challenges: which to list, when they end for this player,
 * what can be claimed and what is new. It combines the event records of the EventsManager with the
 * rules and the player's own log. Most lists come from ChallengesIn, which updates the manager and
 * drops challenges that are not meant for the player. A personal challenge can be over for the
 * player while its event still runs, and IsDone moves it from the active to the completed list.
 * Most functions only read, but HasNews marks what it finds as seen.
 */
#include "client/progression/events/ChallengeManager.h"

#include <algorithm>
#include <functional>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/ChallengeLog.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Hux::Zentro::ChallengeEvent;
using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Milestone;
using Hux::Zentro::RankedRange;
using EventState = EventsEvent::EventState;
using MilestoneStatus = Milestone::MilestoneStatus;
using RangeStatus = RankedRange::RankedRangeStatus;

// Shared by both counts below, so that each is watched for the same event updates.
static constexpr NotificationJewel::Changes kEventChanges = [](NotificationJewel& jewel) {
  jewel.Watch(&EventsManager::OnEventUpdated);
};
// Covers challenges and bundles of goals together. Unlike the count below, it does not drop to 0
// during the tutorial.
static const JewelCount unclaimed(
    NotificationJewel::DisplayValue::EventNotifs,
    [] { return ChallengeManager::GetTotalUnclaimedRewardCount() + AchievementUtils::GetUnclaimedCount(); },
    kEventChanges);
static const JewelCount unclaimedOfChallenges(
    NotificationJewel::DisplayValue::ChallengeNotifs,
    [] {
      const bool isTutorialActive = NUEStore::Instance().GetState()->NUEActive();
      return isTutorialActive ? 0 : ChallengeManager::GetTotalUnclaimedRewardCount();
    },
    kEventChanges);

// Can return null if there are no rules for the event, so callers have to check.
const ChallengesConfig* ChallengeManager::ConfigOf(const ChallengeEvent& event) {
  return RulesFacade::Instance().GetChallengeConfig(event.challengeId, event.Id);
}

// Any source other than "combat" is titled as a harvest.
std::string ChallengeManager::GetTitleType(std::string_view dropSource) {
  return Hux::Localizer::GetString(dropSource == "combat" ? "ID_CHALLENGE_TIMED_HUNT" : "ID_CHALLENGE_TIMED_HARVEST");
}

static ChallengeManager::Event FindChallenge(std::string_view eventId) {
  const auto* manager = Hux::Zentro::Hub::Find<EventsManager>();
  return manager ? manager->GetEventById<ChallengeEvent>(eventId) : nullptr;
}

// Swaps `event`, which must not be null, for the manager's current record if that is a different
// object. A known rank is never reset to 0: with rank 12, a new record reporting 0 leaves 12 and
// one reporting 9 gives 9. If the record is the same, a rank is filled in only while it is still
// 0.
void ChallengeManager::UpdateToLatest(Event& event, std::int32_t& rank) {
  const Event latestEvent = FindChallenge(event->Id);
  const bool isNew = latestEvent && latestEvent != event;
  // The page is copied before `event` is replaced, because the old record may be the only one that
  // has it.
  if (isNew) {
    // A new record has no page of the ranking yet.
    if (latestEvent->PageContenders.empty()) latestEvent->PageContenders = event->PageContenders;
    event = latestEvent;
  }
  if ((isNew || rank == 0) && event->Report.Rank > 0) rank = event->Report.Rank;
}

// An alliance challenge needs an alliance, and every challenge needs rules for the player's
// faction or for all. Without rules it is left out of the lists and its rewards count as 0.
bool ChallengeManager::IsValidType(const ChallengeEvent& event) {
  if (event.CompType == EventsEvent::CompetitionType::alliances && !AllianceUtils::IsInAlliance()) return false;
  const ChallengesConfig* config = ConfigOf(event);
  return config && (config->faction == LocalPlayerUtils::Faction() || config->faction == PlayerFaction::ALL);
}

// ---- Lists of challenges

static ChallengeManager::Events ChallengesIn(std::initializer_list<EventState> states) {
  auto* manager = Hux::Zentro::Hub::Find<EventsManager>();
  if (!manager) return {};
  // Runs before the events are fetched, so the states compared below are up to date.
  manager->Update();
  auto found = manager->GetAllEvents<ChallengeEvent>();
  // Copying `states` does not copy its elements. That is enough here, since the filter finishes
  // before this function returns.
  std::erase_if(found, [states](const auto& event) {
    return !engine::Contains(states, event->State) || !ChallengeManager::IsValidType(*event);
  });
  return found;
}

// The check for personal comes first because IsCompletePersonalChallenge does not make it. A
// shared challenge is therefore never done early, even with all milestones reached.
static bool IsDone(const ChallengeEvent& event) {
  return event.IsPersonal && ChallengeManager::IsCompletePersonalChallenge(event);
}

ChallengeManager::Events ChallengeManager::GetActiveChallenges(bool sortedByTime) {
  Events found = ChallengesIn({EventState::Running});
  std::erase_if(found, [](const Event& event) { return IsDone(*event); });
  // Soonest end first. Challenges with the same end keep the manager's order.
  if (sortedByTime) std::ranges::stable_sort(found, {}, &ChallengeEvent::End);
  return found;
}

ChallengeManager::Events ChallengeManager::GetPendingChallenges() {
  Events found = ChallengesIn({EventState::Pending});
  std::ranges::stable_sort(found, {}, &ChallengeEvent::Start);
  return found;
}

// Includes personal challenges that are still running, but over for this player.
ChallengeManager::Events ChallengeManager::GetCompletedChallenges() {
  Events found = ChallengesIn({EventState::Ended, EventState::Finalizing, EventState::Running});
  std::erase_if(found, [](const Event& event) { return event->State == EventState::Running && !IsDone(*event); });
  // Latest end first, and for equal ends the higher state first. It sorts by the end of the event,
  // not by the player's own end of a personal challenge.
  std::ranges::stable_sort(found, std::greater(),
                           [](const Event& event) { return std::pair(event->End, event->State); });
  return found;
}

// ---- Personal challenges

const ChallengeLog* ChallengeManager::GetChallengeLog(std::string_view challengeId) {
  // The player's data is checked first, as there is no log to search without it. Callers get null
  // both then and for a challenge that has no entry.
  return LocalPlayerUtils::PlayerData() ? LocalPlayerUtils::ChallengeLog().Find(challengeId) : nullptr;
}

std::int64_t ChallengeManager::GetPersonalChallengeStartTS(std::string_view challengeId) {
  const ChallengeLog* log = GetChallengeLog(challengeId);
  // Without a log, the challenge counts as starting now. Its end then stays a full duration ahead,
  // so it cannot run out before the player has started.
  return log ? log->ChallengeStartTS : Hux::Time::Now();
}

bool ChallengeManager::GetPersonalChallengeFinishFlag(std::string_view challengeId) {
  const ChallengeLog* log = GetChallengeLog(challengeId);
  return log && log->Finished;
}

std::int64_t ChallengeManager::EndTimeForPlayer(const ChallengeEvent& event) {
  if (!event.IsPersonal) return event.End;
  // A personal challenge runs from the player's own start: a start of 1000 and a duration of 3600
  // end at 4600. A result of 0 means that it has no end of its own.
  return event.PersonalDuration > 0 ? GetPersonalChallengeStartTS(event.challengeId) + event.PersonalDuration : 0;
}

// Returns the moment a card should count to or from, where 0 means no time at all. If a personal
// challenge ending at 4600 is done at 2000, the result is 0, since waiting for the end is
// pointless. At 5000 it is 4600 again, so that the card can tell how long ago it ended.
std::int64_t ChallengeManager::CountdownTarget(const ChallengeEvent& event) {
  if (event.State == EventState::Pending) return event.Start;
  const std::int64_t end = EndTimeForPlayer(event);
  return end > Hux::Time::Now() && IsDone(event) ? 0 : end;
}

bool ChallengeManager::HasEndedEarly(const ChallengeEvent& event) {
  // Also true for a finished personal challenge without a duration, because its target is 0 too.
  // Either way there is no moment to show.
  return CountdownTarget(event) == 0 && IsDone(event);
}

bool ChallengeManager::IsCompletePersonalChallenge(const ChallengeEvent& event) {
  const std::int64_t end = EndTimeForPlayer(event);
  // Any one of these is enough: the event ended, the log says finished, the player's time ran out,
  // or no milestone is left to reach. The test for `end > 0` matters because 0 stands for no end
  // and would otherwise look long past.
  return event.State == EventState::Ended || GetPersonalChallengeFinishFlag(event.challengeId) ||
         (end > 0 && end < Hux::Time::Now()) || AllMilestonesClaimedOrQualified(event);
}

// ---- Rewards

bool ChallengeManager::PlayerNeedsToContributeForRewards(const ChallengeEvent& event) {
  const auto* contribution = engine::Find(event.Report.Contributions, LocalPlayerUtils::uid(),
                                          [](const auto& each) { return each.id.Value(); });
  // A player without an entry has a score of 0. With a minimum of 100, that player and one with 40
  // still need to contribute; with a minimum of 0, neither does.
  return (contribution ? contribution->score : 0) < event.MinContributionForRewards;
}

bool ChallengeManager::AllMilestonesClaimedOrQualified(const EventsEvent& event) {
  // A milestone that is reached but not yet claimed does not count as open. An event without
  // milestones gives true as well.
  return std::ranges::none_of(event.Milestones.Milestones, [](const Milestone& milestone) {
    return milestone.Status == MilestoneStatus::NotAwarded || milestone.Status == MilestoneStatus::NotQualified;
  });
}

const Milestone* ChallengeManager::GetEventMilestone(const EventsEvent& event) {
  // Takes the first reward that waits to be claimed, in the order of the record.
  return engine::Find(event.Milestones.Milestones, MilestoneStatus::Awarded, &Milestone::Status);
}

const RankedRange* ChallengeManager::GetEventRankReward(const EventsEvent& event) {
  return engine::Find(event.RankedRanges.RankedRanges, RangeStatus::Awarded, &RankedRange::Status);
}

int ChallengeManager::AvailableMilestoneRewardCount(const Hux::Zentro::MilestoneInfo& info) {
  return static_cast<int>(std::ranges::count(info.Milestones, MilestoneStatus::Awarded, &Milestone::Status));
}

int ChallengeManager::AvailableRankRewardCount(const Hux::Zentro::RankedRangesInfo& info) {
  return static_cast<int>(std::ranges::count(info.RankedRanges, RangeStatus::Awarded, &RankedRange::Status));
}

int ChallengeManager::GetUnclaimedMilestoneCount(const ChallengeEvent& event) {
  // Unlike AvailableMilestoneRewardCount, this gives 0 for a challenge that is not meant for the
  // player, for instance after leaving the alliance.
  return IsValidType(event) ? AvailableMilestoneRewardCount(event.Milestones) : 0;
}

int ChallengeManager::GetUnclaimedRankRewardCount(const ChallengeEvent& event) {
  return IsValidType(event) ? AvailableRankRewardCount(event.RankedRanges) : 0;
}

int ChallengeManager::GetUnclaimedRewardCount(const ChallengeEvent& event) {
  return GetUnclaimedMilestoneCount(event) + GetUnclaimedRankRewardCount(event);
}

int ChallengeManager::GetUnclaimedMilestoneCount(std::string_view eventId) {
  const Event event = FindChallenge(eventId);
  // An id that is no longer known counts as having no rewards.
  return event ? GetUnclaimedMilestoneCount(*event) : 0;
}

int ChallengeManager::GetUnclaimedRankRewardCount(std::string_view eventId) {
  const Event event = FindChallenge(eventId);
  return event ? GetUnclaimedRankRewardCount(*event) : 0;
}

int ChallengeManager::GetUnclaimedRewardCount(std::string_view eventId) {
  return GetUnclaimedMilestoneCount(eventId) + GetUnclaimedRankRewardCount(eventId);
}

bool ChallengeManager::CanClaim(const ChallengeEvent& event) {
  // The minimum contribution holds rewards back only once the event has ended. Until then,
  // whatever is awarded can be claimed.
  return GetUnclaimedRewardCount(event) > 0 &&
         !(event.State == EventState::Ended && PlayerNeedsToContributeForRewards(event));
}

int ChallengeManager::GetTotalUnclaimedRewardCount() {
  int count = 0;
  // Asks for all four states directly instead of using GetActiveChallenges, which would leave out
  // a running personal challenge that is done but still has rewards. An event with two milestones
  // and one rank reward to claim adds 3.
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
  return std::ranges::any_of(ChallengesIn({EventState::Ended, EventState::Finalizing}), [](const Event& event) {
    // The contribution is required here while finalizing too, whereas CanClaim requires it only
    // after the end.
    return GetUnclaimedRewardCount(*event) > 0 && !PlayerNeedsToContributeForRewards(*event);
  });
}

// ---- News

static std::string ChallengeNewsKey(std::string_view id) { return std::string(id) + "cnews"; }

// The key has its own ending, so these marks stay apart from those under the plain event id that
// GetUnseenCount reads.
bool ChallengeManager::HasSeenForNews(std::string_view id) { return LocalPlayerUtils::HasSeen(ChallengeNewsKey(id)); }

void ChallengeManager::MarkSeenForNews(std::string_view id) { LocalPlayerUtils::MarkSeen(ChallengeNewsKey(id)); }

// Asking uses up the news: everything found is marked as seen, so a second call returns false
// until something else turns up. It does not stop at the first find, or the rest would be reported
// again next time.
bool ChallengeManager::HasNews() {
  bool hasNews = false;
  const auto checkForNews = [&hasNews](const std::string& id) {
    if (HasSeenForNews(id)) return;
    MarkSeenForNews(id);
    hasNews = true;
  };
  for (const Event& event : GetActiveChallenges()) {
    for (const Milestone& milestone : event->Milestones.Milestones) {
      // The key joins both ids, so a newly awarded milestone is news even if the challenge itself
      // has been seen.
      if (milestone.Status == MilestoneStatus::Awarded) checkForNews(event->Id + milestone.Id);
    }
    for (const RankedRange& range : event->RankedRanges.RankedRanges) {
      if (range.Status == RangeStatus::Awarded) checkForNews(event->Id + range.Id);
    }
    checkForNews(event->Id);
  }
  return hasNews;
}

int ChallengeManager::GetUnseenCount() {
  // Only counts and marks nothing, so it can be called repeatedly.
  return static_cast<int>(std::ranges::count_if(
      GetActiveChallenges(), [](const Event& event) { return !LocalPlayerUtils::HasSeen(event->Id); }));
}

// ---- The map

bool ChallengeManager::IsSacredSiteChallengeActive() {
  auto* manager = Hux::Zentro::Hub::Find<EventsManager>();
  if (!manager) return false;
  manager->Update();
  // Looks at all running events, without the checks for faction and alliance that ChallengesIn
  // makes.
  return std::ranges::any_of(manager->GetEvents(EventState::Running), [](const auto& event) {
    return event->Type == "set_redemption" && (engine::ContainsText(event->ServerName, "sacredsite") ||
                                               engine::ContainsText(event->ServerName, "sacresite"));  // misspelled
  });
}

static const NUEStatus hasAllianceChallenge("HasAllianceChallenge", [] {
  // False for a player without an alliance, because GetActiveChallenges has already dropped such
  // challenges.
  return std::ranges::any_of(ChallengeManager::GetActiveChallenges(), [](const auto& event) {
    return event->CompType == EventsEvent::CompetitionType::alliances && event->Type == "challenge";
  });
});
