#include "client/ui/hud/tickers/TickerStore.h"

#include <algorithm>

TickerStore::TickerStore() {
  RegisterHandler(&TickerStore::HandleUpdatePersistentTickerUI);
  RegisterHandler(&TickerStore::HandleRemovePersistentTicker);
}

std::optional<EventTickerData> TickerStore::GetHighestPriorityTicker(const PersistentTickers& tickers) {
  const auto firstTicker = std::ranges::min_element(tickers, {}, &PersistentTicker::EndTime);
  if (firstTicker == tickers.end()) return {};
  return EventTickerData{*firstTicker, firstTicker->eventId, firstTicker->tickerType};
}

void TickerStore::HandleRemovePersistentTicker(const RemovePersistentTicker& action) {
  const auto tickers = GetState()->persistentTickerDict;
  std::erase_if(*tickers, [&](const PersistentTicker& ticker) {
    return ticker.eventId == action.eventId && ticker.tickerType == action.tickerType;
  });
  Show(tickers);
}

void TickerStore::Show(const std::shared_ptr<PersistentTickers>& tickers) {
  SetState({tickers, GetHighestPriorityTicker(*tickers)});
}
