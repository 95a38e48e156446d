#include "client/ui/hud/tickers/TickerStore.h"

#include <algorithm>

TickerStore::TickerStore() {
  RegisterHandler(&TickerStore::HandleUpdatePersistentTickerUI);
  RegisterHandler(&TickerStore::HandleRemovePersistentTicker);
}

std::optional<EventTickerData> TickerStore::GetHighestPriorityTicker(const PersistentTickers& tickers) {
  const auto first = std::ranges::min_element(tickers, {}, &PersistentTicker::EndTime);
  if (first == tickers.end()) return {};
  return EventTickerData{*first, first->eventId, first->tickerType};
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
