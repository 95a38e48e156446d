/*
 * Holds the current events and keeps them in step with the backend. Tables come with the login
 * data, from Refresh or through OnData, and end up in UpdateFrom, which swaps the whole list when
 * the check value differs from the stored one. Between swaps, Async passes reports to the event
 * they concern, and Update advances states by the clock. Because a swap can happen while a request
 * is under way, replies look events up by id again.
 */
#include "client/sdk/events/EventsManager.h"

#include <algorithm>

#include "client/assets/download/Cache.h"
#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

// ---- Data from the backend

// Replaces all events if the backend's check value says that something has changed.
bool EventsManager::UpdateFrom(const Json& data) {
  const std::string check = Dot::String("check", data);
  if (check == CheckHash()) return false;
  Events events;
  const Json& nestedEvents = Dot::Find("events.events", data);
  // The list may be nested as events.events or stand directly under events.
  for (const Json& table : (nestedEvents.IsList() ? nestedEvents : data["events"]).Items()) {
    // Without a check value no table is read, so an update that gets this far leaves the list
    // empty.
    if (check.empty()) break;
    if (!table.IsTable()) {
      engine::log::Info("OnEventsData found bad eventData entry eventData={}", table.ToText());
      continue;
    }
    auto event = EventsEvent::CreateEvent(table);
    if (!event) continue;
    if (!event->Description.CDN.empty() && !event->Description.Banner.empty()) {
      Cache::Precache(event->Description.Banner);
    }
    events.push_back(std::move(event));
  }
  engine::log::Info("EventsManager.OnData: CheckHash: {} updatedCheckHash: {} Events: {} events: {}", CheckHash(),
                    check, events_.size(), events.size());
  // The list and its check value are both in place before TriggerDataChanged, so listeners see
  // data that belong together.
  events_ = std::move(events);
  SetCheckHash(check);
  // The new objects have not checked their leaderboards yet, so this starts a download for those
  // that have a URL and a refresh interval.
  RefreshLeaderboardOfAllEvents();
  UpdateRefreshTime();
  TriggerDataChanged();
  return true;
}

void EventsManager::RefreshLeaderboardOfAllEvents() {
  for (const Event& event : events_) {
    if (!event->LeaderboardURL.empty()) engine::log::Info("eventObj.LeaderboardURL: {}", event->LeaderboardURL);
    event->RefreshLeaderboardData();
  }
}

// The callback gets true even if the check value was unchanged and nothing was replaced.
void EventsManager::OnData(const Json& data, Action<bool> callback) {
  UpdateFrom(data);
  callback(true);
}

// Sends the stored check value along. The callback learns whether the events were replaced, so
// false stands for an error as well as for unchanged data. It runs before the state becomes
// Connected, and a failed request does not change the state.
void EventsManager::Refresh(const Action<bool>& callback) {
  Hub().ApiEndPoint()->Get("/events/refresh", {{"api", EventsAPIVersion}, {"hash", CheckHash()}},
                           InSession([this, callback](const std::string& error, const Json& result) {
                             if (!error.empty()) {
                               engine::log::Error("AutoRefresh of EventsManager failed!  Error: {}", error);
                             }
                             const bool isNew = error.empty() && UpdateFrom(result);
                             if (callback) callback(isNew);
                             if (error.empty()) SetState(SubSystemState::Connected);
                           }));
}

void EventsManager::Connect() {
  const Json& loginSection = Hub().LoginManager->LoginData()["events"];
  // A nested table is left to the base class. Otherwise the events section of the login data is
  // used directly, which spares a request, and without such a section they are fetched.
  if (Dot::Find("events.events", Hub().LoginManager->LoginData()).IsTable()) return AutoRefreshingManager::Connect();
  if (!loginSection.IsTable()) return Refresh();
  UpdateFrom(loginSection);
  SetState(SubSystemState::Connected);
}

void EventsManager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  events_.clear();
  // Has to go together with the events, or NextRefresh would still be bound by the end of one that
  // is gone.
  nextEnd_ = kNever;
  SetState(SubSystemState::Disconnected);
}

void EventsManager::OnEnteredForeground() {
  if (State() == SubSystemState::Connected) Refresh();
}

void EventsManager::Async(const std::string& message, const Json& payload) {
  const std::string action = engine::ToLower(message);
  if (action == "refresh") Refresh();
  if (action != "report") return;
  OnReport(payload);
  SetCheckHash(CheckHash() + "R");       // invalid hash, so that the next reply replaces the events
  if (!CanForceRefresh()) RefreshNow();  // refreshes again, because the pending reply lacks this report
}

void EventsManager::OnReport(const Json& report) {
  if (const Event event = GetEventById(Dot::String("eid", report))) {
    engine::log::Info("Updating {}", event->ServerName);
    // Sub-events share their parent's id, so the name tells which one is meant; without a match
    // the report goes to the main event. Listeners are notified below even if no event has the id.
    const Event subEvent = event->GetSubEventByName(Dot::String("e", report));
    (subEvent ? subEvent : event)->UpdateReport(report);
  }
  engine::NotifyAll("EventsManager.OnEventReport", OnEventReport);
}

// ---- Start and end of events

// Finds when the first event ends. From then on, each check of the AutoRefreshingController refreshes the events, until
// the backend drops the ended one.
void EventsManager::UpdateRefreshTime() {
  // Stays at kNever if there are no events, so that the regular schedule alone counts.
  nextEnd_ = kNever;
  for (const Event& event : events_) nextEnd_ = std::min(nextEnd_, event->End);
}

int EventsManager::NextRefresh() const {
  // Values below 1 are passed on unchanged. Otherwise the earlier time wins: with a refresh
  // planned for 5000 and the first end at 4200, the result is 4200.
  const int nextRefresh = AutoRefreshingManager::NextRefresh();
  return nextRefresh < 1 ? nextRefresh : std::min(nextRefresh, nextEnd_);
}

void EventsManager::Update() {
  Events changedEvents;  // collected first, because listeners may replace the events
  const std::int32_t now = Time::Now();
  for (const Event& event : events_) {
    if (event->AdvanceState(now)) changedEvents.push_back(event);
  }
  // The collected shared pointers also keep an event alive if a listener causes the list to be
  // replaced.
  for (const Event& event : changedEvents) engine::NotifyAll("EventsManager.OnEventUpdated", OnEventUpdated, event);
}

// ---- Prizes and rankings

// The URL comes from outside: it must be a path on the backend, and not lead to another host.
void EventsManager::Claim(const std::string& url, const std::string& item, const OnClaimed& callback) {
  if (url.empty()) return;
  // Shared by a rejected URL, a failed request and a success: OnRewardClaimed goes out first, then
  // the callback. It captures copies, because the reply can come after Claim has returned. An
  // empty URL ends above without any notice.
  const auto onDone = [this, item, callback](const std::string& error, const EventPrizes& prizes) {
    if (!error.empty()) engine::log::Error("Problem claiming {}->{}", item, error);
    engine::NotifyAll("EventsManager.OnRewardClaimed", OnRewardClaimed);
    if (callback) callback(error, prizes);
  };
  if (!url.starts_with('/')) return onDone("ID_ZENTRO_ERROR_UNKNOWN", {});
  Hub().ApiEndPoint()->Post(url, {{"api", EventsAPIVersion}},
                            InSession([onDone](const std::string& error, const Json& result) {
                              EventPrizes prizes;
                              // A box can hold a single item, a list of items or both; they all go
                              // into one flat list.
                              for (const Json& box : result["claimed"].Items()) {
                                if (box["item"].IsTable()) prizes.emplace_back(box["item"]);
                                for (const auto& item : Dot::List<RedeemerItem>("items", box)) prizes.push_back(item);
                              }
                              onDone(error, prizes);
                            }));
}

void EventsManager::GetLeaderboardData(const std::string& eventId, std::int32_t rank, Direction direction,
                                       const Action<const std::string&, const Event&>& callback) {
  Hub().ApiEndPoint()->Get(
      "/events/get-leaderboard-page",
      {{"api", EventsAPIVersion}, {"eid", eventId}, {"rank", rank}, {"dir", engine::EnumName(direction)}},
      InSession([=, this](const std::string& error, const Json& result) {
        // Looked up on arrival, because the events may have been replaced since the request. On an
        // error, or if the event is gone, the callback still runs, with a null event.
        const Event event = error.empty() ? GetEventById(eventId) : nullptr;
        if (event) event->UpdateLeaderboardPage(result);
        callback(error, event);
      }));
}

}  // namespace Hux::Zentro
