/*
 * Gathers announcements from events, stores, chat and other callers and passes them to the ticker
 * bar one at a time. Timed tickers are shown once when due, cadence tickers take turns at a fixed
 * interval, and countdowns go to the HUD through the TickerStore instead of the bar. OnUpdate
 * serves the three lists each frame. Bar tickers go through DisplayTicker, which requests a
 * surface; `queueId` marks it as taken until OnTickerHidden releases it and shows the ticker that
 * waited meanwhile.
 */
#include "client/ui/hud/tickers/TickerManager.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/RegionActions.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GlobalValues.h"
#include "client/sdk/events/EventsManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/store/StoreManager.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/hud/tickers/TickerUI.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldActions.h"
#include "engine/assets/Resources.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

REGISTER_CLASS(TickerManager, engine::Component);

using Hux::Time;
using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Hub;
using Hux::Zentro::TickerInfo;
using ReactiveViewLayer::Dispatcher;

static engine::Ref<TickerManager> tickerManager;

TickerManager* TickerManager::Instance() { return tickerManager.Get(); }

void TickerManager::Initialize() {
  // The old manager must be gone before the new one is created, so that its handlers are
  // unregistered and its surface is finished first.
  if (tickerManager) engine::DestroyNow(&tickerManager->Owner());
  engine::resources::LoadTemplate("UI/SharedComponents/HUD/Ticker")->Instantiate()->KeepAcrossScenes();
}

void TickerManager::OnCreate() {
  tickerManager = this;
  Listen<EventsManager>(&EventsManager::OnEventUpdated, &TickerManager::OnEventsUpdated);
  Dispatcher::RegisterHandler(this, &TickerManager::OnRegionReady);
  Dispatcher::RegisterHandler(this, &TickerManager::OnWorldReady);
  Dispatcher::RegisterHandler(this, &TickerManager::OnTickerAction);
  RegisterTickerHandlers();
  if (TickerWidget) TickerWidget->OnHidden += {this, &TickerManager::OnTickerHidden};
  PublishPersistentTickers();
}

void TickerManager::OnDestroy() {
  StopListening();
  Dispatcher::UnregisterHandler(this, &TickerManager::OnRegionReady);
  Dispatcher::UnregisterHandler(this, &TickerManager::OnWorldReady);
  Dispatcher::UnregisterHandler(this, &TickerManager::OnTickerAction);
  UnregisterTickerHandlers();
  auto* surfaces = UISurfaceQueueManager::Instance();
  // The surface was added without a timeout, so it has to be finished here if the bar is still in
  // use.
  if (surfaces && queueId) surfaces->Finish(*queueId);
}

// ---- Sources

// Called only for new tickers, so that updates do not repeat the error.
static void WarnIfCallToActionIsUnknown(const TickerData& ticker) {
  if (ticker.CallToAction.empty() || ticker.GetCallToAction()) return;
  engine::log::Error("[WARNING] Ticker CTA [{}] Does not exist on Client. Find an Engineer if you want to implement it",
                     ticker.CallToAction);
}

// Adds a ticker behind the others of its source, or replaces the one with the same source and type.
template <class T>
static void AddOrReplace(std::vector<T>& tickers, T ticker) {
  // Keeps the tickers of a source together: adding event 1's "End" to [1 "Start", 2 "Start"] puts
  // it at index 1. UpdatePersistentTickers depends on this grouping.
  auto position = tickers.end();
  for (auto other = tickers.begin(); other != tickers.end(); ++other) {
    if (other->eventId != ticker.eventId) continue;
    if (other->tickerType == ticker.tickerType) {
      *other = std::move(ticker);
      return;
    }
    position = other + 1;
  }
  WarnIfCallToActionIsUnknown(ticker.Ticker);
  tickers.insert(position, std::move(ticker));
}

void TickerManager::OnTickerAction(const TickerAction& action) {
  WarnIfCallToActionIsUnknown(action.tickerData);
  DisplayTicker({"", "", action.tickerData});
}

void TickerManager::CreateChatTicker(const std::string& msg, const std::string& id) {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::SHOUT)) return;
  const int delay = BalanceDataFacade::Instance().global_values().ChatShoutDurationSeconds;
  // The configured seconds set when the ticker is due, not how long it stays. Another message with
  // the same id replaces a waiting one and starts the wait again.
  AddOrReplace(timedTickers_, {{"chat", id, {msg, "chat"}}, Time::Now() + delay});
}

void TickerManager::CreateAvETicker(const std::string& msg, const std::string& id) {
  const int duration = BalanceDataFacade::Instance().Section(&BalanceData::ave).tickerDuration;
  AddOrReplace(timedTickers_,
               {{"ave", id, {.Message = msg, .CallToAction = "ave", .DurationOverride = static_cast<float>(duration)}},
                Time::Now()});
}

// Collects what events and stores have to announce. Runs once, when the player first sees the base or the map.
void TickerManager::InitializeTickerManager() {
  // The flag stays unset while the island is incomplete, so a later call can still do the work.
  if (initialized || !NUEUtils::IsNUEIslandComplete()) return;
  initialized = true;
  GetAllEvents();
  if (auto* stores = Hub::Find<StoreManager>()) {
    // The item store is asked first because OnStorePvpData compares its expiry with the one that
    // OnStoreItemData saves.
    stores->GetStoreData("item", {this, &TickerManager::OnStoreItemData});
    stores->GetStoreData("pvp", {this, &TickerManager::OnStorePvpData});
  }
}

void TickerManager::GetAllEvents() {
  const auto* events = Hub::Find<EventsManager>();
  if (!events) return;
  // Running events come first, so their new tickers stand ahead of those of pending events.
  for (const auto state : {EventsEvent::EventState::Running, EventsEvent::EventState::Pending}) {
    for (const Event& event : events->GetEvents(state)) OnEventsUpdated(event);
  }
}

void TickerManager::OnEventsUpdated(const Event& event) {
  UpdateTimedTickerData(*event);
  UpdateCadenceTickerData(*event);
  UpdatePersistentTickerData(*event);
}

static EventTicker MakeTicker(const EventsEvent& event, std::string_view type, const TickerInfo::TickerData& text) {
  return {event.Id,
          std::string(type),
          {.Message = text.Message, .CallToAction = text.CallToAction, .ClickActionArgs = text.CallToActionArgs}};
}

void TickerManager::UpdateTimedTickerData(const EventsEvent& event) {
  for (const char* type : {"Display", "Start", "End"}) {
    const auto* found = engine::FindByKey(event.Tickers.TimedTickers, type);
    if (!found) continue;
    const auto& [text, due] = *found;
    // Shown tickers are erased from the list, so without the time check each later update of the
    // event would announce them again.
    if (text && !text->Message.empty() && Time::Now() < due)
      AddOrReplace(timedTickers_, {MakeTicker(event, type, *text), due});
  }
}

// Known tickers keep their position, even if their priority has changed.
void TickerManager::UpdateCadenceTickerData(const EventsEvent& event) {
  const auto findKnown = [this](const CadenceTicker& ticker) -> CadenceTicker* {
    // All groups are searched because a known ticker may sit under a priority that it no longer
    // has.
    for (auto& [priority, others] : cadenceOrder) {
      for (CadenceTicker& other : others) {
        if (other.eventId == ticker.eventId && other.tickerType == ticker.tickerType) return &other;
      }
    }
    return nullptr;
  };
  for (const auto& [text, recurrence, priority] : event.Tickers.CadenceTickers) {
    if (!text || text->Message.empty()) continue;
    CadenceTicker ticker{MakeTicker(event, text->Name, *text), recurrence, priority};
    if (CadenceTicker* known = findKnown(ticker)) {
      // Keeps the count, so that an update of the event does not restart a limited ticker.
      ticker.NumTimesDisplayed = known->NumTimesDisplayed;
      *known = std::move(ticker);
    } else {
      WarnIfCallToActionIsUnknown(ticker.Ticker);
      cadenceOrder[priority].push_back(std::move(ticker));
    }
  }
}

void TickerManager::UpdatePersistentTickerData(const EventsEvent& event) {
  for (const char* type : {"CountdownToStart", "CountdownToEnd"}) {
    const auto* ticker = engine::FindByKey(event.Tickers.PersistentTickers, type);
    if (!ticker || !ticker->Ticker || Time::Now() >= ticker->EndTime) continue;
    AddOrReplace(*persistentTickerDict,
                 {MakeTicker(event, type, *ticker->Ticker), ticker->StartTimeOffset, ticker->EndTime});
  }
}

void TickerManager::OnStoreItemData(const StorePtr& store) {
  if (!store) return;
  storeItemExpireTS = store->expireTimestamp;
  AddOrReplace(timedTickers_,
               {{"Store", "item", {"Store ITEM Updated", "item"}}, static_cast<int>(store->expireTimestamp)});
}

void TickerManager::UnitTestEventTicker() {
  const auto store = std::make_shared<StoreData>();
  // Makes the ticker due in two seconds. It takes the place of a waiting one for the item store
  // and overwrites the saved expiry.
  store->expireTimestamp = Time::Now() + 2;
  OnStoreItemData(store);
}

void TickerManager::OnStorePvpData(const StorePtr& store) {
  if (!store || store->expireTimestamp == storeItemExpireTS) return;  // if both change together, one message is enough
  AddOrReplace(timedTickers_,
               {{"Store", "pvp", {"Store PVP Updated", "pvp"}}, static_cast<int>(store->expireTimestamp)});
}

// ---- Timing

void TickerManager::OnUpdate() {
  sinceCadence_ += engine::time::FrameTime();
  // Timed tickers go first: if a cadence ticker is ready in the same frame, it is the one that
  // waits.
  UpdateTimedTickers();
  UpdateCadenceTickers();
  UpdatePersistentTickers();
}

void TickerManager::UpdateTimedTickers() {
  if (queueId) return;
  // Takes the first due ticker in list order, not the one that has been due longest. The others
  // wait until the bar is free.
  const auto due = std::ranges::find_if(
      timedTickers_, [now = Time::Now()](const TimedTicker& ticker) { return now >= ticker.TickerTS; });
  if (due == timedTickers_.end()) return;
  DisplayTicker(*due);
  timedTickers_.erase(due);
}

// Shows the tickers in turn, those with the lowest `Priority` first, and starts over after the last one.
void TickerManager::UpdateCadenceTickers() {
  constexpr float kIntervalSeconds = 600;  // time between two tickers, and before the first one
  if (sinceCadence_ <= kIntervalSeconds || cadenceOrder.empty()) return;
  // With groups 0: [A, B] and 5: [C], starting at priority 0 and index 0, the turns are A, B, C,
  // A. After B the index is 2, past the end of group 0, so group 5 follows; after C there is no
  // further group and the search starts over.
  auto group = cadenceOrder.lower_bound(currentPriority);
  if (group != cadenceOrder.end() && group->first == currentPriority && currentTickerIdx >= group->second.size())
    ++group;
  if (group == cadenceOrder.end()) group = cadenceOrder.lower_bound(0);
  if (group == cadenceOrder.end()) return;
  // The size is checked as well because a lone group follows itself, with the index still past its
  // end.
  if (group->first != currentPriority || currentTickerIdx >= group->second.size()) currentTickerIdx = 0;
  currentPriority = group->first;

  CadenceTicker& ticker = group->second[currentTickerIdx];
  DisplayTicker(ticker);
  ++ticker.NumTimesDisplayed;
  if (ticker.Recurrence < 1 || ticker.NumTimesDisplayed < ticker.Recurrence) {
    ++currentTickerIdx;
  } else {
    // The next ticker moves into this index, so it is not advanced. Empty groups must go, since
    // the code above reads an element of the chosen group unchecked.
    group->second.erase(group->second.begin() + static_cast<std::ptrdiff_t>(currentTickerIdx));
    if (group->second.empty()) cadenceOrder.erase(group);
  }
  sinceCadence_ = 0;
}

// Drops countdowns that are over or not due yet, unless another countdown of the same event is running. They are added
// again when their event begins or ends.
void TickerManager::UpdatePersistentTickers() {
  const std::int64_t now = Time::Now();
  std::string_view runningEventId;  // event whose countdown is running
  bool hasChanged = false;
  for (auto ticker = persistentTickerDict->begin(); ticker != persistentTickerDict->end();) {
    // With an EndTime of 1000 and an offset of 300, start is 700: the countdown runs from 701 to
    // 999, is merely kept at 700 and 1000, and is dropped outside that range.
    const std::int64_t start = std::int64_t{ticker->EndTime} - ticker->StartTimeOffset;
    if (ticker->eventId != runningEventId && (now < start || now > ticker->EndTime)) {
      ticker = persistentTickerDict->erase(ticker);
      hasChanged = true;
      continue;
    }
    if (start < now && now < ticker->EndTime) {
      // The view stays valid because later erasures only move elements behind this one.
      runningEventId = ticker->eventId;
      // Publishes a running countdown if the store shows none; otherwise an unchanged list is not
      // sent again in each frame.
      hasChanged |= !TickerStore::Instance().GetState()->currentlyShowingTicker();
    }
    ++ticker;
  }
  if (hasChanged) PublishPersistentTickers();
}

void TickerManager::PublishPersistentTickers() { Dispatcher::Dispatch(UpdatePersistentTickerUI{persistentTickerDict}); }

// ---- Display

void TickerManager::DisplayTicker(const EventTicker& ticker) {
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (queueId || !surfaces) {
    // There is one waiting place, so a newer ticker replaces the one that waits.
    queuedTicker = ticker;
    return;
  }
  queueId = surfaces->Add({this, &TickerManager::InitializeTickerWidget}, 0, UISurfaceQueueManager::kNoTimeout, ticker,
                          UISurfaceQueueManager::TriggerFlags::WaitForIdleView);
}

void TickerManager::InitializeTickerWidget(const engine::Value& ticker, const engine::Action<>&) {
  // The type must match what DisplayTicker passes to Add, which is an EventTicker even for timed
  // and cadence tickers.
  TickerWidget->Initialize(ticker.As<EventTicker>());
}

void TickerManager::OnTickerHidden() {
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (surfaces && queueId) surfaces->Finish(*queueId);
  // Must come after Finish, which needs the id, and before DisplayTicker, which would otherwise
  // find the bar taken and put the ticker back in the waiting place.
  queueId.reset();
  if (const auto nextTicker = std::exchange(queuedTicker, {})) DisplayTicker(*nextTicker);
}
