#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "client/sdk/events/EventsEvent.h"

struct ChallengeLog;
struct ChallengesConfig;

// The events that are challenges for the player: which there are, and what waits for him in them. Each answer is that
// of the moment.
struct ChallengeManager {
  using ChallengeEvent = Hux::Zentro::ChallengeEvent;
  using Event = std::shared_ptr<ChallengeEvent>;
  using Events = std::vector<Event>;

  // Those of alliances are for members, and the rules may keep one to a faction.
  static bool IsValidType(const ChallengeEvent& event);
  static const ChallengesConfig* ConfigOf(const ChallengeEvent& event);  // or null
  // Takes over the latest record of an event, if it is still there, and the player's place once that tells of one.
  static void Renew(Event& event, std::int32_t& rank);

  // ---- What there is
  static Events GetActiveChallenges(bool sortedByTime = false);  // whose end comes first, or as the backend lists them
  static Events GetPendingChallenges();                          // the next one first
  static Events GetCompletedChallenges();                        // the latest one first

  // ---- Personal ones run for so long from the player's own start, which his log has
  static bool IsCompletePersonalChallenge(const ChallengeEvent& event);
  static const ChallengeLog* GetChallengeLog(std::string_view challengeId);  // or null
  // When it is over for him, in seconds; 0: nobody can tell.
  static std::int64_t EndFor(const ChallengeEvent& event);

  // ---- His rewards
  static bool PlayerNeedsToContributeForRewards(const ChallengeEvent& event);  // he has not brought enough himself
  static int GetUnclaimedMilestoneCount(const ChallengeEvent& event);
  static int GetUnclaimedRankRewardCount(const ChallengeEvent& event);
  static int GetUnclaimedRewardCount(const ChallengeEvent& event);  // of both kinds
  static bool CanClaim(const ChallengeEvent& event);  // there is one, and he has not come too late to earn it
  static int GetTotalUnclaimedRewardCount();
  static bool HasRewardsForActiveEvent();
  static bool HasRewardsForCompletedEvent();

  // ---- What he has not heard of yet
  static bool HasNews();        // challenges, or rewards in them; it tells of each once
  static int GetUnseenCount();  // those that he has never opened
};
