#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/events/EventsEvent.h"

struct ChallengeLog;
struct ChallengesConfig;

// Finds the events that are challenges for the player, and their rewards. Nothing is cached. The time of a personal
// challenge starts separately for each player, see ChallengeLog.
struct ChallengeManager {
  using ChallengeEvent = Hux::Zentro::ChallengeEvent;
  using EventsEvent = Hux::Zentro::EventsEvent;
  using Event = std::shared_ptr<ChallengeEvent>;
  using Events = std::vector<Event>;

  // Returns false for alliance challenges if the player is in no alliance, and for challenges of the other faction.
  static bool IsValidType(const ChallengeEvent& event);
  static const ChallengesConfig* ConfigOf(const ChallengeEvent& event);  // or null
  // Returns the title for a timed hunt if the goods come from "combat", otherwise the title for a timed harvest.
  static std::string GetTitleType(std::string_view dropSource);
  // Replaces the event with its latest record, if it still exists, and updates the player's rank if the record has one.
  static void UpdateToLatest(Event& event, std::int32_t& rank);

  // ---- Lists
  static Events GetActiveChallenges(bool sortedByTime = false);  // sorted by their end, or in the backend's order
  static Events GetPendingChallenges();                          // the next one first
  static Events GetCompletedChallenges();                        // the latest one first

  // ---- Personal challenges
  static bool IsCompletePersonalChallenge(const ChallengeEvent& event);
  static const ChallengeLog* GetChallengeLog(std::string_view challengeId);       // or null
  static std::int64_t GetPersonalChallengeStartTS(std::string_view challengeId);  // in seconds; now if it has no log
  static bool GetPersonalChallengeFinishFlag(std::string_view challengeId);
  // Returns when the challenge ends for the player, in seconds; 0: it has no time limit.
  static std::int64_t EndTimeForPlayer(const ChallengeEvent& event);
  // Returns when the challenge's countdown ends: at the start of a pending challenge, otherwise at its end, or 0 if the
  // player is done before.
  static std::int64_t CountdownTarget(const ChallengeEvent& event);
  static bool HasEndedEarly(const ChallengeEvent& event);  // whether the player is done before the end, if there is one

  // ---- Rewards
  static bool PlayerNeedsToContributeForRewards(const ChallengeEvent& event);  // whether the contribution is too small
  static bool AllMilestonesClaimedOrQualified(const EventsEvent& event);
  // Returns the first milestone whose reward can be claimed, or null.
  static const Hux::Zentro::Milestone* GetEventMilestone(const EventsEvent& event);
  // Returns the first range of ranks whose reward can be claimed, or null.
  static const Hux::Zentro::RankedRange* GetEventRankReward(const EventsEvent& event);
  static int AvailableMilestoneRewardCount(const Hux::Zentro::MilestoneInfo& info);
  static int AvailableRankRewardCount(const Hux::Zentro::RankedRangesInfo& info);
  static int GetUnclaimedMilestoneCount(const ChallengeEvent& event);  // 0 if it is no challenge for the player
  static int GetUnclaimedMilestoneCount(std::string_view eventId);
  static int GetUnclaimedRankRewardCount(const ChallengeEvent& event);  // 0 if it is no challenge for the player
  static int GetUnclaimedRankRewardCount(std::string_view eventId);
  static int GetUnclaimedRewardCount(const ChallengeEvent& event);  // counts the rewards for milestones and ranks
  static int GetUnclaimedRewardCount(std::string_view eventId);
  // Whether there is a reward to claim. Returns false if the challenge ended before the player had contributed enough.
  static bool CanClaim(const ChallengeEvent& event);
  static int GetTotalUnclaimedRewardCount();
  static bool HasRewardsForActiveEvent();
  static bool HasRewardsForCompletedEvent();

  // ---- News
  static bool HasNews();  // whether there are new challenges or rewards; reports each only once
  static bool HasSeenForNews(std::string_view id);
  static void MarkSeenForNews(std::string_view id);
  static int GetUnseenCount();  // active challenges that the player has never opened

  // ---- Challenges on the map, which never marks enemies or harvests
  static bool IsCombatChallengeActive() { return false; }
  static bool IsHarvestChallengeActive(std::string_view /*harvestableId*/) { return false; }
  static bool IsSacredSiteChallengeActive();
};
