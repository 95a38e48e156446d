#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/ui/hud/tickers/TickerData.h"
#include "client/ui/view/Store.h"

// Actions: replace the list of countdowns, or remove a countdown. The TickerManager owns the list and keeps changing
// it.
struct UpdatePersistentTickerUI {
  std::shared_ptr<PersistentTickers> persistentTickerDict;
};
struct RemovePersistentTicker {  // the player does not want to see it
  std::string eventId, tickerType;
};

struct TickerState {
  std::shared_ptr<PersistentTickers> persistentTickerDict = std::make_shared<PersistentTickers>();
  std::optional<EventTickerData> highestPriorityTicker;  // the countdown to show

  bool currentlyShowingTicker() const { return highestPriorityTicker.has_value(); }
  const PersistentTicker* shownTicker() const;  // the countdown to show with its latest text and time, or null
};

// The countdowns of events, for the line in the HUD that shows one of them.
class TickerStore : public ReactiveViewLayer::Store<TickerStore, TickerState> {
 public:
  TickerStore();

  // Returns the ticker that ends first.
  static std::optional<EventTickerData> GetHighestPriorityTicker(const PersistentTickers& tickers);

 private:
  void HandleUpdatePersistentTickerUI(const UpdatePersistentTickerUI& action) { Show(action.persistentTickerDict); }
  void HandleRemovePersistentTicker(const RemovePersistentTicker& action);
  void Show(const std::shared_ptr<PersistentTickers>& tickers);
};
