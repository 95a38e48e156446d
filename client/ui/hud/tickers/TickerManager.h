#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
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

// Decides what is told in passing, and when: what events announce at their times and now and then, new goods in the
// stores, what others shout. One message at a time, while the player does nothing else. How long events still take
// stands in a line of its own, see TickerStore.
class TickerManager : public engine::Component, public Hux::Listening {
 public:
  static void Initialize();          // makes one, in place of that of the session before
  static TickerManager* Instance();  // null before that
  static bool IsTelling();           // something, now
  static inline Hux::Action<> onTelling;  // that begins or ends

  // The same id again takes the place of one that has not been shown yet.
  void CreateChatTicker(const std::string& msg, const std::string& id);
  void CreateAvETicker(const std::string& msg, const std::string& id);

  static void describe(auto& type) { Fields<&TickerManager::TickerWidget, &TickerManager::Place>(type); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using Event = std::shared_ptr<Hux::Zentro::EventsEvent>;
  using StorePtr = std::shared_ptr<const StoreData>;

  // ---- What there is to tell
  void OnRegionReady(const RegionManagerInit&) { InitializeTickerManager(); }
  void OnWorldReady(const WorldReady&) { InitializeTickerManager(); }
  void InitializeTickerManager();
  void GetAllEvents();
  void OnEventsUpdated(const Event& event);
  void UpdateTimedTickerData(const Hux::Zentro::EventsEvent& event);
  void UpdateCadenceTickerData(const Hux::Zentro::EventsEvent& event);
  void UpdatePersistentTickerData(const Hux::Zentro::EventsEvent& event);
  void OnStoreItemData(const StorePtr& store);
  void OnStorePvpData(const StorePtr& store);

  // ---- When
  void UpdateTimedTickers();
  void UpdateCadenceTickers();
  void UpdatePersistentTickers();
  void PublishPersistentTickers();

  // ---- On the bar
  void DisplayTicker(const TickerData& ticker);
  void InitializeTickerWidget(const engine::Value& ticker, const engine::Action<>& done);
  void OnTickerHidden();
  void SetTelling(bool isTelling);

  engine::Ref<TickerUI> TickerWidget;
  engine::Ref<engine::SceneObject> Place;  // of the bar
  std::optional<int> queueId;              // of the one that is shown, or waits until it may be
  std::optional<TickerData> queuedTicker;  // the next one
  bool isTelling_ = false;

  std::vector<TimedTicker> timedTickers_;
  std::map<int, std::vector<CadenceTicker>> cadenceOrder;  // by the priority with which they came
  std::shared_ptr<PersistentTickers> persistentTickerDict = std::make_shared<PersistentTickers>();
  std::set<std::string> knownEvents_;
  bool initialized = false;

  int currentPriority = 0;  // whose turn it is in the rotation
  std::size_t currentTickerIdx = 0;
  float sinceCadence_ = 0;  // seconds
  std::int64_t storeItemExpireTS = 0;
};
