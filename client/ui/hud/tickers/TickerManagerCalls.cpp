// Leads the player to the screens that tickers are about.

#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/recovery/CommanderRecoveryPopup.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/core/runtime/Debug.h"
#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"
#include "client/progression/dailies/DailyObjectivesWindow.h"
#include "client/progression/events/EventCenterPopup.h"
#include "client/progression/levelups/LogPopupControllerView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/PromptUtils.h"
#include "client/store/StoreWindow.h"
#include "client/ui/hud/tickers/TickerManager.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;

// The handlers below are free functions that ignore the contents of their action. The parameter
// type alone ties a function to its action, because RegisterTickerHandlers deduces the type to
// register from it. A handler with the wrong parameter type would still compile, but answer the
// wrong action.
static void CallToActionAllianceHandler(const CallToActionAlliance&) {
  PromptUtils::ShowAllianceInfoPopup(AllianceUtils::LocalAID());
}
static void CallToActionAllianceShopHandler(const CallToActionAllianceShop&) {
  StoreWindow::Open(/*debugMode=*/false, StoreTab::AllianceStore);
}
static void CallToActionBoatsHandler(const CallToActionBoats&) {}
static void CallToActionChatHandler(const CallToActionChat&) { ChatPopup::Open(); }
static void CallToActionAvEHandler(const CallToActionAvE&) { AvEBriefingRoomControllerView::Open(); }
static void CallToActionCommanderHandler(const CallToActionCommander&) { CommanderListPopup::Open(); }
static void CallToActionDailymissionsHandler(const CallToActionDailymissions&) { DailyObjectivesWindow::Open(); }
static void CallToActionEventsHandler(const CallToActionEvents&) { EventCenterPopup::Open(true); }
static void CallToActionGateHandler(const CallToActionGate&) {}
static void CallToActionLeaderboardsHandler(const CallToActionLeaderboards&) {
  Hux::Debug::Log("[TICKER] LeaderBoards Handler Not Implemented");
}
static void CallToActionLogHandler(const CallToActionLog&) { LogPopupControllerView::Open(); }
static void CallToActionRecoveryHandler(const CallToActionRecovery&) { CommanderRecoveryPopup::Open({}); }
static void CallToActionSacredsiteHandler(const CallToActionSacredsite&) {
  Hux::Debug::Log("[TICKER] SacredSite Handler Not Implemented");
}
static void CallToActionTechtreeHandler(const CallToActionTechtree&) {
  Hux::Debug::Log("[TICKER] TechTree Handler Not Implemented");
}
static void CallToActionTroopHandler(const CallToActionTroop&) { ArmyLoadoutUI::Open(); }
static void CallToActionOfferHandler(const CallToActionOffer&) {
  Hux::Debug::Log("[TICKER] Offer Handler Not Implemented");
}
static void CallToActionChallengeHandler(const CallToActionChallenge&) {
  Hux::Debug::Log("[TICKER] Challenge Handler Not Implemented");
}
// One body serves CallToActionStore, CallToActionStoreItem and CallToActionStorePvp, which all
// lead to the same tab. Each instantiation is a function of its own with its own parameter type,
// so it can be registered like the others.
template <class Call>
static void CallToActionStoreHandler(const Call&) {
  StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
}

// The one list of handlers, walked both to register and to unregister, so that the two cannot
// drift apart. A new handler has no effect until it has a line here. The function pointers differ
// in type, so step must be a generic callable.
static void ForEachHandler(const auto& step) {
  step(&CallToActionAllianceHandler);
  step(&CallToActionAllianceShopHandler);
  step(&CallToActionBoatsHandler);
  step(&CallToActionChatHandler);
  step(&CallToActionAvEHandler);
  step(&CallToActionCommanderHandler);
  step(&CallToActionDailymissionsHandler);
  step(&CallToActionEventsHandler);
  step(&CallToActionGateHandler);
  step(&CallToActionLeaderboardsHandler);
  step(&CallToActionLogHandler);
  step(&CallToActionRecoveryHandler);
  step(&CallToActionSacredsiteHandler);
  step(&CallToActionStoreHandler<CallToActionStore>);
  step(&CallToActionTechtreeHandler);
  step(&CallToActionTroopHandler);
  step(&CallToActionOfferHandler);
  step(&CallToActionChallengeHandler);
  step(&CallToActionStoreHandler<CallToActionStoreItem>);
  step(&CallToActionStoreHandler<CallToActionStorePvp>);
}

// The lambda gets Call from the parameter of the function pointer: &CallToActionChatHandler, for
// example, gives RegisterHandler<CallToActionChat>. The manager passes itself along, although the
// handlers do not use it, and UnregisterTickerHandlers passes the same pointer.
void TickerManager::RegisterTickerHandlers() {
  ForEachHandler(
      [this]<class Call>(void (*handler)(const Call&)) { Dispatcher::RegisterHandler<Call>(this, handler); });
}

// Repeats the registration with the same this and the same functions, so each registration has its
// counterpart.
void TickerManager::UnregisterTickerHandlers() {
  ForEachHandler(
      [this]<class Call>(void (*handler)(const Call&)) { Dispatcher::UnregisterHandler<Call>(this, handler); });
}
