#include "client/ui/hud/tickers/TickerData.h"

#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"

template <class Call>
static void Follow(std::int32_t args) {
  ReactiveViewLayer::Dispatcher::Dispatch(Call{args});
}

static constexpr std::pair<std::string_view, TickerData::ClickAction> kCallsToAction[] = {
    {"alliance", &Follow<CallToActionAlliance>},
    {"alliance-shop", &Follow<CallToActionAllianceShop>},
    {"boats", &Follow<CallToActionBoats>},
    {"chat", &Follow<CallToActionChat>},
    {"ave", &Follow<CallToActionAvE>},
    {"commander", &Follow<CallToActionCommander>},
    {"dailymissions", &Follow<CallToActionDailymissions>},
    {"events", &Follow<CallToActionEvents>},
    {"gate", &Follow<CallToActionGate>},
    {"leaderboards", &Follow<CallToActionLeaderboards>},
    {"log", &Follow<CallToActionLog>},
    {"recovery", &Follow<CallToActionRecovery>},
    {"sacredsite", &Follow<CallToActionSacredsite>},
    {"store", &Follow<CallToActionStore>},
    {"techtree", &Follow<CallToActionTechtree>},
    {"troop", &Follow<CallToActionTroop>},
    {"offer", &Follow<CallToActionOffer>},
    {"challenge", &Follow<CallToActionChallenge>},
    {"item", &Follow<CallToActionStoreItem>},
    {"pvp", &Follow<CallToActionStorePvp>},
};

TickerData::ClickAction TickerData::GetCallToAction(std::string_view key) {
  const auto* found = engine::Find(kCallsToAction, key, [](const auto& call) { return call.first; });
  return found ? found->second : nullptr;
}

void EventTicker::Follow() const {
  if (const auto open = Ticker.GetCallToAction()) open(Ticker.ClickActionArgs);
}
