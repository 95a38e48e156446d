#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/hud/tickers/TickerData.h"
#include "client/ui/view/Listening.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

class TickerUI;
struct RegionManagerInit;
struct StoreData;
struct WorldReady;
namespace Hux::Zentro {
class EventsEvent;
}

// Decides which news the ticker shows, and when: scheduled and repeated announcements of events, new goods in the
// stores, and shouts of other players. Shows one message at a time, while the player does nothing else. The countdowns
// of events have a line of their own, see TickerStore.
class TickerManager : public engine::Component, public Hux::Listening {
 public:
  static void Initialize();          // creates the manager, and replaces the last session's
  static TickerManager* Instance();  // null before Initialize

  // Queues a message. It replaces one with the same id that is still waiting.
  void CreateChatTicker(const std::string& msg, const std::string& id);
  void CreateAvETicker(const std::string& msg, const std::string& id);
  float InternalTimer() const { return sinceCadence_; }  // seconds since the last repeated announcement
  void SetInternalTimer(float seconds) { sinceCadence_ = seconds; }
  void UnitTestEventTicker();  // for developers: announces new goods in the store, two seconds from now

  static void describe(auto& type) { Fields<&TickerManager::TickerWidget>(type); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using Event = std::shared_ptr<Hux::Zentro::EventsEvent>;
  using StorePtr = std::shared_ptr<const StoreData>;

  // ---- Following tickers
  void RegisterTickerHandlers();
  void UnregisterTickerHandlers();

  // ---- Sources
  void OnRegionReady(const RegionManagerInit&) { InitializeTickerManager(); }
  void OnWorldReady(const WorldReady&) { InitializeTickerManager(); }
  void OnTickerAction(const TickerAction& action);
  void InitializeTickerManager();
  void GetAllEvents();
  void OnEventsUpdated(const Event& event);
  void UpdateTimedTickerData(const Hux::Zentro::EventsEvent& event);
  void UpdateCadenceTickerData(const Hux::Zentro::EventsEvent& event);
  void UpdatePersistentTickerData(const Hux::Zentro::EventsEvent& event);
  void OnStoreItemData(const StorePtr& store);
  void OnStorePvpData(const StorePtr& store);

  // ---- Timing
  void UpdateTimedTickers();
  void UpdateCadenceTickers();
  void UpdatePersistentTickers();
  void PublishPersistentTickers();

  // ---- Display
  void DisplayTicker(const EventTicker& ticker);
  void InitializeTickerWidget(const engine::Value& ticker, const engine::Action<>& done);
  void OnTickerHidden();

  engine::Ref<TickerUI> TickerWidget;
  std::optional<int> queueId;               // id of the current message in the UISurfaceQueueManager
  std::optional<EventTicker> queuedTicker;  // shown after the current one

  std::vector<TimedTicker> timedTickers_;
  std::map<int, std::vector<CadenceTicker>> cadenceOrder;  // tickers by the priority with which they were first added
  std::shared_ptr<PersistentTickers> persistentTickerDict = std::make_shared<PersistentTickers>();
  bool initialized = false;

  int currentPriority = 0;  // the priority whose turn it is
  std::size_t currentTickerIdx = 0;
  float sinceCadence_ = 0;  // seconds since the last ticker from cadenceOrder
  std::int64_t storeItemExpireTS = 0;
};
