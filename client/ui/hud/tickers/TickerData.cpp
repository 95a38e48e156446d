#include "client/ui/hud/tickers/TickerData.h"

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
#include "engine/core/Find.h"

static void OpenOffers() { StoreWindow::Open(false, StoreTab::Offers); }
static void OpenNothing() {}

static constexpr std::pair<std::string_view, TickerData::ClickAction> kCallsToAction[] = {
    {"alliance", [] { PromptUtils::ShowAllianceInfoPopup(AllianceUtils::LocalAID()); }},
    {"alliance-shop", [] { StoreWindow::Open(false, StoreTab::AllianceStore); }},
    {"boats", OpenNothing},
    {"chat", [] { ChatPopup::Open(); }},
    {"ave", [] { AvEBriefingRoomControllerView::Open(); }},
    {"commander", [] { CommanderListPopup::Open(); }},
    {"dailymissions", [] { DailyObjectivesWindow::Open(); }},
    {"events", [] { EventCenterPopup::Open(true); }},
    {"gate", OpenNothing},
    {"leaderboards", [] { Hux::Debug::Log("[TICKER] LeaderBoards Handler Not Implemented"); }},
    {"log", [] { LogPopupControllerView::Open(); }},
    {"recovery", [] { CommanderRecoveryPopup::Open({}); }},
    {"sacredsite", [] { Hux::Debug::Log("[TICKER] SacredSite Handler Not Implemented"); }},
    {"store", OpenOffers},
    {"techtree", [] { Hux::Debug::Log("[TICKER] TechTree Handler Not Implemented"); }},
    {"troop", [] { ArmyLoadoutUI::Open(); }},
    {"offer", [] { Hux::Debug::Log("[TICKER] Offer Handler Not Implemented"); }},
    {"challenge", [] { Hux::Debug::Log("[TICKER] Challenge Handler Not Implemented"); }},
    {"item", OpenOffers},
    {"pvp", OpenOffers},
};

TickerData::ClickAction TickerData::GetCallToAction(std::string_view key) {
  const auto* found = engine::Find(kCallsToAction, key, [](const auto& call) { return call.first; });
  return found ? found->second : nullptr;
}

void EventTicker::Follow() const {
  if (const auto open = Ticker.GetCallToAction()) open();
}
