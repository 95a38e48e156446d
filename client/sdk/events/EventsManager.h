#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/events/EventsEvent.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

// Holds the current events with their scores and prizes. The backend pushes new scores. When anything else has changed,
// a refresh replaces all events.
class EventsManager : public AutoRefreshingManager {
 public:
  static constexpr int EventsAPIVersion = 3;
  enum class Direction { prev, middle, next };
  using Event = std::shared_ptr<EventsEvent>;
  using Events = std::vector<Event>;
  using OnClaimed = Action<const std::string&, const EventPrizes&>;  // an error or "", and the prizes

  EventsManager() : AutoRefreshingManager("events", EventsAPIVersion) {}

  Action<> OnEventReport;               // new scores for any event
  Action<> OnRewardClaimed;             // a claim was answered, even if it was rejected
  Action<const Event&> OnEventUpdated;  // an event has begun or ended, or its results are final

  // ---- Current events
  template <class T = EventsEvent>
  std::vector<std::shared_ptr<T>> GetAllEvents() const {
    std::vector<std::shared_ptr<T>> found;
    for (const Event& event : events_) {
      if (auto typedEvent = std::dynamic_pointer_cast<T>(event)) found.push_back(std::move(typedEvent));
    }
    return found;
  }
  template <class T = EventsEvent>
  std::vector<std::shared_ptr<T>> GetEvents(EventsEvent::EventState state) const {
    auto found = GetAllEvents<T>();
    std::erase_if(found, [state](const auto& event) { return event->State != state; });
    return found;
  }
  template <class T = EventsEvent>
  std::shared_ptr<T> GetEventById(std::string_view id) const {  // null if there is none
    for (const Event& event : events_) {
      if (auto typedEvent = std::dynamic_pointer_cast<T>(event); typedEvent && typedEvent->Id == id) return typedEvent;
    }
    return nullptr;
  }
  bool HasEvent(std::string_view id) const { return GetEventById(id) != nullptr; }

  // ---- Prizes and rankings
  // Claims the prize of a milestone. Without a ClaimUrl, does nothing and never calls back.
  void ClaimMilestone(const Milestone& milestone, const OnClaimed& callback) {
    Claim(milestone.ClaimUrl, milestone.ToString(), callback);
  }
  // Claims the prize for a rank. Without a ClaimUrl, does nothing and never calls back.
  void ClaimRanked(const RankedRange& range, const OnClaimed& callback) {
    Claim(range.ClaimUrl, range.ToString(), callback);
  }
  // Requests a page of the ranking, and stores it in the event's PageContenders. The callback gets an error or "", and
  // the event, or null if it no longer exists.
  void GetLeaderboardData(const std::string& eventId, std::int32_t rank, Direction direction,
                          const Action<const std::string&, const Event&>& callback);
  void Refresh(const Action<bool>& callback = {});  // the callback gets whether the events have changed
  void RefreshLeaderboardOfAllEvents();

  // ---- For the hub
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;
  void Update() override;
  int NextRefresh() const override;
  void OnData(const Json& data, Action<bool> callback) override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  static constexpr std::int32_t kNever = std::numeric_limits<std::int32_t>::max();

  bool UpdateFrom(const Json& data);
  void OnReport(const Json& report);
  void UpdateRefreshTime();
  void Claim(const std::string& url, const std::string& item, const OnClaimed& callback);  // `item`: for the log

  Events events_;  // in the backend's order, without sub-events
  std::int32_t nextEnd_ = kNever;
};

}  // namespace Hux::Zentro
