#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/runtime/Coroutines.h"
#include "client/sdk/events/EventStandings.h"
#include "client/sdk/events/TickerInfo.h"
#include "client/sdk/store/GameStorePricing.h"

namespace Hux::Zentro {

struct AllianceMember;

// An event on the backend, and the player's standing in it. Times are in seconds of server time; -1: none. The manager
// replaces these objects when the data changes, so store an event's id rather than a pointer.
class EventsEvent : public std::enable_shared_from_this<EventsEvent> {
 public:
  enum class EventState { Running, Finalizing, Pending, Ended, Unknown };
  enum class CompetitionType { users, alliances };
  using Ranks = std::vector<CompetitorRank>;
  using Member = std::shared_ptr<AllianceMember>;

  struct Messaging {
    std::string CDN, Name, ShortDescription, LongDescription;
    std::string Banner;  // URL
    engine::Json Data;

    Messaging() = default;
    explicit Messaging(const engine::Json& table);
    bool IsValid() const { return !Name.empty() && !LongDescription.empty(); }
    std::string GetMessageField(std::string_view key) const;
    std::string GetMessageFieldAsImage(std::string_view key) const;
    std::string ToString() const;
  };

  std::string Id, ServerName, Type;
  CompetitionType CompType;
  std::int32_t Priority;
  bool ShowScores, ShowNamedLeaderboards;
  EventState State;
  std::int32_t Display, Start, End, Final;  // when it becomes visible, starts, ends, and has final results
  std::int32_t EstimatedPayoutCompletion;
  std::int32_t ExpireSoon;                      // time from which the event counts as ending soon
  std::int32_t AllianceMembershipJoinedByTime;  // members who joined their alliance later cannot take part
  bool IsPersonal;
  std::int32_t PersonalDuration;  // seconds that each player has to take part
  bool IsAbsoluteEvent;           // scores can fall
  std::string CDN, LeaderboardURL;
  std::int32_t LeaderboardRefreshInterval;
  Messaging Description;
  MilestoneInfo Milestones;
  RankedRangesInfo RankedRanges;
  EventPrizes FeaturedPrizes, FeaturedItems;
  Ranks TopContenders, LocalContenders;
  Ranks PageContenders;  // the page that was last requested
  std::int32_t TotalContenders;
  ScoreReport Report;
  bool MustContributeForAwards;
  std::int32_t MinContributionForRewards;
  TickerInfo Tickers;
  std::vector<std::shared_ptr<EventsEvent>> SubEvents;
  std::weak_ptr<EventsEvent> ParentEvent;
  std::vector<std::string> modes;  // game modes that it concerns, the main one first

  static inline bool DebugLogging = false;  // whether the log gets the data of each new event

  explicit EventsEvent(const engine::Json& table);
  virtual ~EventsEvent() = default;
  // Creates an object of the class for the event's type. Null if the event is invalid.
  static std::shared_ptr<EventsEvent> CreateEvent(const engine::Json& table);

  std::string ToString() const;
  bool IsValid() const;
  bool IsMainEvent() const { return ParentEvent.expired(); }
  bool IsSubEvent() const { return !IsMainEvent(); }
  const RedeemerItem* FeaturedItem() const { return FeaturedItems.empty() ? nullptr : &FeaturedItems.front(); }
  const CompetitorRank* OwnContender() const;  // the player's or their alliance's entry in PageContenders, or null
  const std::vector<std::string>& GetModes() const { return modes; }
  std::string GetMainMode() const { return modes.empty() ? std::string() : modes.front(); }

  // ---- Unlocking
  bool Unlocked() const;  // false if the event requires an item from the game store that the player lacks
  std::vector<GameStorePricing> UnlockPricings() const;
  EventPrizes UnlockCost() const;

  // ---- For the manager
  bool AdvanceState(std::int32_t now);  // returns whether the state has changed
  void UpdateReport(const engine::Json& report);
  void UpdateLeaderboardPage(const engine::Json& reply) { PageContenders = ReadRanks("page", reply); }
  bool RefreshLeaderboardData();  // downloads the top contenders if a refresh is due; returns whether it was

  template <class T = EventsEvent>
  std::vector<std::shared_ptr<T>> GetSubEvents() const {
    std::vector<std::shared_ptr<T>> found;
    for (const auto& event : SubEvents) {
      if (auto typedEvent = std::dynamic_pointer_cast<T>(event)) found.push_back(std::move(typedEvent));
    }
    return found;
  }
  template <class T = EventsEvent>
  std::shared_ptr<T> GetSubEventByName(std::string_view name) const {
    for (const auto& event : SubEvents) {
      if (auto typedEvent = std::dynamic_pointer_cast<T>(event); typedEvent && typedEvent->ServerName == name)
        return typedEvent;
    }
    return nullptr;
  }
  template <class T = EventsEvent>
  std::shared_ptr<T> GetParentEvent() const {  // null if there is none of this class
    return std::dynamic_pointer_cast<T>(ParentEvent.lock());
  }

  // ---- Eligibility
  // Whether the member joined their alliance early enough to take part.
  bool IsAllianceMemberEligible(const Member& member) const;
  bool IsAllianceMemberEligibleForMilestones(const Member& member) const {
    return GetMilestoneEligiblityCountdown(member) == 0;
  }
  // Returns the seconds until the member has been in the alliance long enough for prizes of milestones.
  std::int32_t GetMilestoneEligiblityCountdown(const Member& member) const;
  bool IsAllianceMemberEligibleForRankedRewards(const Member& member) const {
    return GetRankedRewardEligiblityCountdown(member) == 0;
  }
  // Returns the seconds until the member has been in the alliance long enough for prizes of ranks.
  std::int32_t GetRankedRewardEligiblityCountdown(const Member& member) const;
  bool IsIneligible(std::int64_t allianceJoinTime) const;  // whether an alliance event began before the player joined

 private:
  static Ranks ReadRanks(std::string_view path, const engine::Json& table);
  void AddSubEvents(const engine::Json& table);
  static Coroutines::Routine DownloadTopContenders(std::weak_ptr<EventsEvent> event, std::string url);

  std::string UnlockItem;
  bool UnqiueUnlockItem;  // each event needs its own unlock item
  std::int32_t _lastCheckedLeaderboard = 0;
};

// An event with points for various actions.
class TagMultiplierEvent : public EventsEvent {
 public:
  // An action and its points.
  struct PointDesc {
    std::string Desc, CallToAction, ActionText;
    std::int32_t Points;
    bool Featured;

    explicit PointDesc(const engine::Json& table);
    bool IsValid() const { return true; }
    std::int32_t CompareTo(const PointDesc& other) const { return (Points > other.Points) - (Points < other.Points); }
    std::string ActionTextUpper() const;
    std::string ToString() const;
  };

  std::string LongDesc, CallToActionScheme;
  std::vector<PointDesc> HowDesc;

  explicit TagMultiplierEvent(const engine::Json& table);
  // Returns an event: a running one if possible, otherwise an ended one, then a future one. Null if there is none.
  static std::shared_ptr<TagMultiplierEvent> GetActiveEvent(bool allianceEvent);
  bool IsPlayerEligible() const;
};

// A challenge that has a row in the rules.
class ChallengeEvent : public EventsEvent {
 public:
  std::string configList, rewardList, challengeId, rewardId, siteType, spawnTargets, spawnConfigIds;

  explicit ChallengeEvent(const engine::Json& table);
  bool IsPlayerEligible() const { return true; }
};

class SeasonEvent : public EventsEvent {
 public:
  using EventsEvent::EventsEvent;
};

}  // namespace Hux::Zentro
