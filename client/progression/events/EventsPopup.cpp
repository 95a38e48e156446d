/*
 * Lists running and pending events with their sub-events, and lets the player claim a milestone
 * from a row. Each report, update or data change from EventsManager makes RefreshEvents destroy
 * the rows and build them anew. InitEventItem fills a row and records its object and event in
 * rows_. A tap handler receives just the button, so EventOf finds the event through the button's
 * parent in rows_. Both the row objects and rows_ must therefore be rebuilt together.
 */
#include "client/progression/events/EventsPopup.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/events/ChallengeManager.h"
#include "client/sdk/events/EventsManager.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/GenericTimer.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/window/MakeClosingData.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(EventsPopup, Hux::Window);

using engine::SceneObject;
using Hux::Localizer;
using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;

Hux::WindowInfoPtr EventsPopup::Open(const InitInfo& info) {
  return Show(QueltWindowLayer::Popup(), "EventsPopup", info);
}

void EventsPopup::SetupWindow() {
  Window::SetupWindow();
  // Without init data the default InitInfo stays, and ClosePopup then has no callback to call.
  if (const auto* info = FindInitData<InitInfo>()) initInfo = *info;
  Listen<EventsManager>(&EventsManager::OnEventReport, &EventsPopup::RefreshEvents);
  Listen<EventsManager>(&EventsManager::OnEventUpdated, &EventsPopup::OnEventUpdated);
  Listen<EventsManager>(&EventsManager::DataChanged, &EventsPopup::RefreshEvents);
  // The listeners report later changes, so the data that is already there needs this first call.
  RefreshEvents();
}

void EventsPopup::ClosePopup() {
  // Comes first, so that events raised by the callback or during closing no longer rebuild the
  // list.
  StopListening();
  if (initInfo.confirmationCallback) initInfo.confirmationCallback();
  CloseWindow(Hux::MakeClosingData(true));
}

// ---- The list

static bool IsListed(const EventsEvent& event) {
  // For alliance events membership alone decides. The type is checked just for the other ones.
  if (event.CompType == EventsEvent::CompetitionType::alliances) return AllianceUtils::IsInAlliance();
  return event.Type != "set_redemption";
}

void EventsPopup::RefreshEvents() {
  const auto* manager = Hux::Zentro::Hub::Find<EventsManager>();
  // Clears the list before looking at the manager, so no outdated rows remain if there is none.
  UIHelper::DestroyChildren(eventGrid);
  rows_.clear();
  if (!manager) return;
  // The order of the states is the order on screen: running events come before pending ones.
  // Sub-events directly follow their event and are not filtered by IsListed or by their own state.
  for (const auto state : {EventsEvent::EventState::Running, EventsEvent::EventState::Pending}) {
    for (const Event& event : manager->GetEvents(state)) {
      if (!IsListed(*event)) continue;
      InitEventItem(event);
      for (const Event& part : event->SubEvents) InitEventItem(part);
    }
  }
  eventScroll->ResetPosition();
}

static std::string TextOfRank(std::int32_t rank) {
  return Localizer::Substitute("ID_RANK_LABEL", "number", rank < 1 ? "NR" : std::to_string(rank));
}

// Shows the reported rank at once. If there is none, the label reads "NR" until the leaderboard
// answers. The manager needs no null check, because RefreshEvents makes no rows without one.
static void ShowRank(toolkit::Label& label, const EventsEvent& event) {
  label.SetText(TextOfRank(event.Report.Rank));
  if (event.Report.Rank >= 1) return;
  Hux::Zentro::Hub::Find<EventsManager>()->GetLeaderboardData(
      event.Id, /*rank=*/1, EventsManager::Direction::middle,
      [label = engine::Ref(&label)](const std::string&, const EventsPopup::Event& rankedEvent) {
        // The list may have been rebuilt before the answer arrives, which destroys the label.
        // GetRank can still return -1, which TextOfRank turns into "NR" again.
        if (label && rankedEvent) label->SetText(TextOfRank(EventsPopup::GetRank(*rankedEvent)));
      });
}

void EventsPopup::InitEventItem(const Event& event) {
  SceneObject& row = *UIHelper::InstantiateUIChild("UI/Popups/EventsPopupItem", eventGrid);
  const auto label = [&row](const char* name) -> toolkit::Label& { return *row.Find(name)->Get<toolkit::Label>(); };
  label("EventName").SetText(event->Description.Name);
  row.Find("EventStats")->SetActive(event->State != EventsEvent::EventState::Pending);
  label("EventStats/ScoreLbl").SetText(Localizer::Substitute("ID_SCORE_LABEL", "number", event->Report.Score));
  row.Find("EventStats/RankLbl")->SetActive(event->IsMainEvent());
  if (event->IsMainEvent()) ShowRank(label("EventStats/RankLbl"), *event);
  label("Status").SetText(engine::EnumName(event->State));

  const bool isRunning = event->State == EventsEvent::EventState::Running;
  // A sub-event can be in a state other than running or pending. It then gets no time caption, and
  // its timer starts at 0.
  const bool hasTimer = isRunning || event->State == EventsEvent::EventState::Pending;
  if (hasTimer) label("Time").SetText(isRunning ? "ID_TIME_LEFT" : "ID_STARTS_IN");
  // Counts to the end of a running event and to the start of a pending one. An end at 1090 with
  // the clock at 1000 leaves 90 seconds.
  const double secondsLeft = hasTimer ? (isRunning ? event->End : event->Start) - Hux::Time::Now() : 0;
  row.Find("TimeLbl")->GetOrAdd<GenericTimer>().InitTimer(secondsLeft, secondsLeft, /*bWantsBar=*/false);

  // The shared pointer keeps the event alive for as long as the row can be tapped.
  rows_.push_back({&row, event});
  SceneObject* button = row.Find("MilestoneButton");
  const Hux::Zentro::Milestone* awarded = ChallengeManager::GetEventMilestone(*event);
  button->SetActive(awarded != nullptr);
  if (!awarded) return;
  label("Milestone").SetText(Localizer::Substitute("ID_CLAIM_MILESTONE", "number", awarded->Points));
  toolkit::Listener::Get(*button).onClick = {this, &EventsPopup::OnClaimMilestone};
}

std::int32_t EventsPopup::GetRank(const EventsEvent& event) {
  // The report's rank counts as final once the event has ended and the estimated payout time has
  // passed. Until then the rank comes from the player's or alliance's entry among the contenders.
  const bool isPaidOut =
      event.State == EventsEvent::EventState::Ended && event.EstimatedPayoutCompletion < Hux::Time::Now();
  if (isPaidOut) return event.Report.Rank;
  if (const auto* contender = event.OwnContender()) return contender->Rank;
  engine::log::Info("Didn't find local player among contenders");
  return -1;
}

// ---- Claims

const EventsPopup::Event* EventsPopup::EventOf(const SceneObject& button) const {
  // Compares with the direct parent, so a button must be an immediate child of its row. The
  // returned pointer leads into rows_ and is invalid after the next RefreshEvents.
  const Row* row = engine::FindIf(rows_, [&button](const Row& each) { return each.object == button.Parent(); });
  return row ? &row->event : nullptr;
}

void EventsPopup::OnClaimMilestone(SceneObject* button) {
  const Event* event = EventOf(*button);
  // Looks the milestone up again instead of keeping the one from when the row was built, as the
  // event's data may have changed since. If nothing can be claimed now, the tap has no effect and
  // makes no sound.
  const auto* milestone = event ? ChallengeManager::GetEventMilestone(**event) : nullptr;
  if (!milestone) return;
  AudioClick::Play();
  Hux::Zentro::Hub::Find<EventsManager>()->ClaimMilestone(*milestone, {});
}

void EventsPopup::OnClaimRankReward(SceneObject* button) {
  const Event* event = EventOf(*button);
  if (!event || (*event)->RankedRanges.RankedRanges.empty()) return;
  AudioClick::Play();
  Hux::Zentro::Hub::Find<EventsManager>()->ClaimRanked((*event)->RankedRanges.RankedRanges.front(), {});
}
