#include "client/ui/hud/tickers/TickerData.h"

#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/recovery/CommanderRecoveryPopup.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"
#include "client/progression/dailies/DailyObjectivesWindow.h"
#include "client/progression/events/EventCardPopup.h"
#include "client/progression/events/EventCenterPopup.h"
#include "client/progression/levelups/LogPopupControllerView.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/PromptUtils.h"
#include "client/store/StoreWindow.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

static void OpenOffers() { StoreWindow::Open(false, StoreTab::Offers); }
static void OpenNothing() { engine::log::Info("A ticker leads to a screen that the game does not have"); }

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
    {"leaderboards", OpenNothing},
    {"log", [] { LogPopupControllerView::Open(); }},
    {"recovery", [] { CommanderRecoveryPopup::Open({}); }},
    {"sacredsite", OpenNothing},
    {"store", OpenOffers},
    {"techtree", OpenNothing},
    {"troop", [] { ArmyLoadoutUI::Open(); }},
    {"offer", OpenNothing},
    {"challenge", OpenNothing},
    {"item", [] { StoreWindow::Open(false, StoreTab::Items); }},
    {"pvp", [] { StoreWindow::Open(false, StoreTab::HonorStore); }},
};

TickerData::ClickAction TickerData::GetCallToAction(std::string_view key) {
  const auto* found = engine::Find(kCallsToAction, key, [](const auto& call) { return call.first; });
  return found ? found->second : nullptr;
}

void EventTicker::Follow() const {
  using namespace Hux::Zentro;
  const auto open = Ticker.GetCallToAction();
  if (!open) return;
  open();
  const auto* events = Hub::Find<EventsManager>();
  const bool isInCenter = Ticker.CallToAction == "events" && events &&
                          FeatureKillManager::IsFeatureActive(FeatureKillManager::EVENT_CENTER);
  const auto event = isInCenter ? events->GetEventById<ChallengeEvent>(eventId) : nullptr;
  const bool hasBegun = event && event->State != EventsEvent::EventState::Pending;
  if (hasBegun && ChallengeManager::IsValidType(*event)) EventCardPopup::Open(event, event->Report.Rank);
}
