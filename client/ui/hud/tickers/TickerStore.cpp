/*
 * Holds the shared list of countdowns together with the choice of the one to show; both actions
 * end in Show, which makes that choice anew.
 */
#include "client/ui/hud/tickers/TickerStore.h"

#include <algorithm>

#include "engine/core/Find.h"

const PersistentTicker* TickerState::shownTicker() const {
  if (!highestPriorityTicker) return nullptr;
  // Searches the list because its entry may have changed since Show stored the choice. If the
  // entry is gone, the stored one stands in.
  const PersistentTicker* latest = engine::FindIf(*persistentTickerDict, [this](const PersistentTicker& ticker) {
    return ticker.eventId == highestPriorityTicker->eventId && ticker.tickerType == highestPriorityTicker->tickerType;
  });
  return latest ? latest : &highestPriorityTicker->persistTicker;
}

TickerStore::TickerStore() {
  RegisterHandler(&TickerStore::HandleUpdatePersistentTickerUI);
  RegisterHandler(&TickerStore::HandleRemovePersistentTicker);
}

std::optional<EventTickerData> TickerStore::GetHighestPriorityTicker(const PersistentTickers& tickers) {
  // With equal end times the first in the list wins: 50, 30, 30 gives the second entry. An empty
  // list gives no ticker.
  const auto firstTicker = std::ranges::min_element(tickers, {}, &PersistentTicker::EndTime);
  if (firstTicker == tickers.end()) return {};
  return EventTickerData{*firstTicker, firstTicker->eventId, firstTicker->tickerType};
}

void TickerStore::HandleRemovePersistentTicker(const RemovePersistentTicker& action) {
  // Erases from the shared list itself, so its other holders lose the countdown too.
  const auto tickers = GetState()->persistentTickerDict;
  std::erase_if(*tickers, [&](const PersistentTicker& ticker) {
    return ticker.eventId == action.eventId && ticker.tickerType == action.tickerType;
  });
  Show(tickers);
}

void TickerStore::Show(const std::shared_ptr<PersistentTickers>& tickers) {
  SetState({tickers, GetHighestPriorityTicker(*tickers)});
}
