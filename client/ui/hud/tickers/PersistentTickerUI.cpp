/*
 * Renders the countdown that the TickerStore selects, with its text, the time left and its two
 * buttons. Ticks of the NoxTimeManager mark the view dirty, which keeps the time current; changes
 * of the selection or of a base move do the same, so that the panel's place behind the selection
 * is set again. Taps do not edit the list here: accepting runs the ticker's action, and ignoring
 * dispatches a removal.
 */
#include "client/ui/hud/tickers/PersistentTickerUI.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/EventsManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/BehindSelection.h"
#include "client/world/map/SelectionStore.h"
#include "toolkit/core/Panel.h"

ReactiveViewLayer::ElementPtr PersistentTickerUI::Render() {
  auto root = GetComponentRoot();
  const PersistentTicker* ticker = tickers_->shownTicker();
  if (!ticker) return root;  // the line is removed in this frame
  const std::string& message = ticker->Ticker.Message;
  // A message from the ticker itself wins over the standard text for its type.
  root->Add(Bind("NameLabel", GOP().SetLabelText(message.empty() ? GetTickerLocalization(*ticker) : message)));
  root->Add(Bind("TimeLabel", GOP().SetLabelText(TimeLeft(*ticker))));
  root->Add(Bind("AcceptButton", GOP()
                                     .SetActive(ticker->Ticker.GetCallToAction() != nullptr)
                                     .SetOnClick(this, &PersistentTickerUI::OnClickAccept)));
  root->Add(Bind("IgnoreButton", GOP().SetOnClick(this, &PersistentTickerUI::OnClickIgnore)));
  return root;
}

void PersistentTickerUI::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &PersistentTickerUI::MarkDirty);
  Listen(SelectionStore::Instance().onChanged, &PersistentTickerUI::MarkDirty);
  Listen(BaseMoveStore::Instance().onChanged, &PersistentTickerUI::MarkDirty);
  // Places the panel right after mounting, without waiting for the first update.
  ComponentDidUpdate();
}

void PersistentTickerUI::ComponentDidUpdate() {
  if (auto* panel = refGameObject ? refGameObject->Get<toolkit::Panel>() : nullptr) PutBehindSelection(*panel);
}

// Returns an empty text for types other than the two countdowns. If the event's name can't be
// found, the sentence is still built, with an empty name.
std::string PersistentTickerUI::GetTickerLocalization(const PersistentTicker& ticker) {
  for (const auto& [type, text] :
       {std::pair("CountdownToStart", "ID_EVENT_STARTS_IN"), std::pair("CountdownToEnd", "ID_EVENT_ENDS_IN")}) {
    if (ticker.tickerType == type) return Hux::Localizer::Substitute(text, "eventName", GetEventName(ticker.eventId));
  }
  return "";
}

std::string PersistentTickerUI::GetEventName(const std::string& eventId) {
  const auto* events = Hux::Zentro::Hub::Find<Hux::Zentro::EventsManager>();
  // The lookup asks for a ChallengeEvent because the name comes from the challenge's
  // configuration, which is found by challenge id and event id together.
  const auto event = events ? events->GetEventById<Hux::Zentro::ChallengeEvent>(eventId) : nullptr;
  if (!event) return "";
  if (event->challengeId.empty()) {
    engine::log::Error("No challengeId found for evtId= {}", eventId);
    return "";
  }
  const ChallengesConfig* challenge = RulesFacade::Instance().GetChallengeConfig(event->challengeId, eventId);
  return challenge ? challenge->Name() : "";
}

std::string PersistentTickerUI::TimeLeft(const PersistentTicker& ticker) {
  // Widened to 64 bits before subtracting. With an EndTime of 1000, 990 gives 10 seconds, and 1001
  // gives -1, which is shown as 0.
  const std::int64_t seconds = std::int64_t{ticker.EndTime} - Hux::Time::Now();
  return TimeUtils::CombatFormatSeconds(std::max<std::int64_t>(seconds, 0));  // the line outlives its event by a frame
}

void PersistentTickerUI::OnClickAccept() {
  AudioClick::Play();
  const PersistentTicker* shown = tickers_->shownTicker();
  if (!shown) return;
  const PersistentTicker ticker = *shown;  // the screen may change the list
  ticker.OpenScreen();
}

void PersistentTickerUI::OnClickIgnore() {
  AudioClick::Play();
  if (const auto& ticker = tickers_->highestPriorityTicker) {
    // Source and type together identify a ticker, since one event can have a countdown to its
    // start and one to its end.
    ReactiveViewLayer::Dispatcher::Dispatch(RemovePersistentTicker{ticker->eventId, ticker->tickerType}, this);
  }
}
