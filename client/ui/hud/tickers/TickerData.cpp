/*
 * Turns the name of a call to action into a function that dispatches the matching action with the
 * ticker's argument. Names come from ticker data, so an unknown one yields null, which callers
 * must check before calling.
 */
#include "client/ui/hud/tickers/TickerData.h"

#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"

// Each instance is a plain function with the signature of TickerData::Action, so the table can
// hold its address. The braces pass `args` to the base TickerCall.
template <class Call>
static void DispatchCall(std::int32_t args) {
  ReactiveViewLayer::Dispatcher::Dispatch(Call{args});
}

// A new screen needs an entry here and a handler for its action. The key need not resemble the
// type: "item" leads to CallToActionStoreItem.
static constexpr std::pair<std::string_view, TickerData::Action> kCallsToAction[] = {
    {"alliance", &DispatchCall<CallToActionAlliance>},
    {"alliance-shop", &DispatchCall<CallToActionAllianceShop>},
    {"boats", &DispatchCall<CallToActionBoats>},
    {"chat", &DispatchCall<CallToActionChat>},
    {"ave", &DispatchCall<CallToActionAvE>},
    {"commander", &DispatchCall<CallToActionCommander>},
    {"dailymissions", &DispatchCall<CallToActionDailymissions>},
    {"events", &DispatchCall<CallToActionEvents>},
    {"gate", &DispatchCall<CallToActionGate>},
    {"leaderboards", &DispatchCall<CallToActionLeaderboards>},
    {"log", &DispatchCall<CallToActionLog>},
    {"recovery", &DispatchCall<CallToActionRecovery>},
    {"sacredsite", &DispatchCall<CallToActionSacredsite>},
    {"store", &DispatchCall<CallToActionStore>},
    {"techtree", &DispatchCall<CallToActionTechtree>},
    {"troop", &DispatchCall<CallToActionTroop>},
    {"offer", &DispatchCall<CallToActionOffer>},
    {"challenge", &DispatchCall<CallToActionChallenge>},
    {"item", &DispatchCall<CallToActionStoreItem>},
    {"pvp", &DispatchCall<CallToActionStorePvp>},
};

TickerData::Action TickerData::GetCallToAction(std::string_view key) {
  const auto* found = engine::Find(kCallsToAction, key, [](const auto& call) { return call.first; });
  return found ? found->second : nullptr;
}

void EventTicker::OpenScreen() const {
  if (const auto open = Ticker.GetCallToAction()) open(Ticker.ClickActionArgs);
}
