#include "client/progression/events/EventsPopup.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/sdk/events/EventsManager.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/GenericTimer.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Enum.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(EventsPopup, Hux::Window);

using engine::SceneObject;
using Hux::Localizer;
using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Milestone;

Hux::WindowInfoPtr EventsPopup::Open(const InitInfo& info) {
  return Show(QueltWindowLayer::Popup(), "EventsPopup", info);
}

void EventsPopup::SetupWindow() {
  Window::SetupWindow();
  Listen<EventsManager>(&EventsManager::OnEventReport, &EventsPopup::RefreshEvents);
  Listen<EventsManager>(&EventsManager::OnEventUpdated, &EventsPopup::OnEventUpdated);
  Listen<EventsManager>(&EventsManager::DataChanged, &EventsPopup::RefreshEvents);
  RefreshEvents();
}

void EventsPopup::ClosePopup() {
  StopListening();
  if (const auto callback = InitData<InitInfo>().confirmationCallback) callback();
  CloseWindow();
}

// ---- The list

static bool IsListed(const EventsEvent& event) {
  if (event.CompType == EventsEvent::CompetitionType::alliances) return AllianceUtils::IsInAlliance();
  return event.Type != "set_redemption";
}

void EventsPopup::RefreshEvents() {
  const auto* manager = Hux::Zentro::Hub::Find<EventsManager>();
  UIHelper::DestroyChildren(eventGrid);
  claims_.clear();
  if (!manager) return;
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
  return rank < 1 ? Localizer::GetString("ID_UNRANKED") : Localizer::Substitute("ID_RANK_LABEL", "number", rank);
}

static void ShowRank(toolkit::Label& label, const EventsEvent& event) {
  label.SetText(TextOfRank(event.Report.Rank));
  if (event.Report.Rank >= 1) return;
  Hux::Zentro::Hub::Find<EventsManager>()->GetLeaderboardData(
      event.Id, 1, EventsManager::Direction::middle,
      [label = engine::Ref(&label)](const std::string&, const EventsPopup::Event& known) {
        if (label && known) label->SetText(TextOfRank(EventsPopup::GetRank(*known)));
      });
}

void EventsPopup::InitEventItem(const Event& event) {
  SceneObject& row = *UIHelper::InstantiateUIChild("UI/Popups/EventsPopupItem", eventGrid);
  const auto label = [&row](const char* name) -> toolkit::Label& { return *row.Find(name)->Get<toolkit::Label>(); };
  label("EventName").SetText(event->Description.Name);
  label("ScoreLbl").SetText(Localizer::Substitute("ID_SCORE_LABEL", "number", event->Report.Score));
  row.Find("RankLbl")->SetActive(event->IsMainEvent());
  if (event->IsMainEvent()) ShowRank(label("RankLbl"), *event);

  const bool isRunning = event->State == EventsEvent::EventState::Running;
  label("Status").SetText(isRunning ? "ID_EVENTS_RUNNING" : "ID_COMING_UP");
  label("Time").SetText(isRunning ? "ID_TIME_LEFT" : "ID_STARTS_IN");
  const double left = (isRunning ? event->End : event->Start) - Hux::Time::Now();
  row.Find("TimeLbl")->GetOrAdd<GenericTimer>().InitTimer(left, left, false);

  SceneObject* button = row.Find("MilestoneButton");
  const auto awarded =
      std::ranges::find(event->Milestones.Milestones, Milestone::MilestoneStatus::Awarded, &Milestone::Status);
  button->SetActive(awarded != event->Milestones.Milestones.end());
  if (!button->IsActive()) return;
  label("Milestone").SetText(Localizer::Substitute("ID_CLAIM_MILESTONE", "number", awarded->Points));
  claims_.push_back({button, *awarded});
  toolkit::Listener::Get(*button).onClick = {this, &EventsPopup::OnClaimMilestone};
}

std::int32_t EventsPopup::GetRank(const EventsEvent& event) {
  const bool isPaidOut =
      event.State == EventsEvent::EventState::Ended && event.EstimatedPayoutCompletion < Hux::Time::Now();
  if (isPaidOut) return event.Report.Rank;
  const auto* own = event.OwnOnPage();
  return own ? own->Rank : -1;
}

// The list is refreshed once the backend reports the events again.
void EventsPopup::OnClaimMilestone(SceneObject* button) {
  const auto claim = std::ranges::find_if(claims_, [button](const Claim& each) { return each.button == button; });
  if (claim == claims_.end()) return;
  AudioClick::Play();
  Hux::Zentro::Hub::Find<EventsManager>()->ClaimMilestone(claim->milestone, {});
}
