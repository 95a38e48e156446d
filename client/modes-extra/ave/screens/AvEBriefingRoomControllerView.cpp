/*
 * Runs the popup that shows either the panel for starting a run or, if there is a current run, its
 * leaderboard and details. Changes arrive as manager events or as a change of page in the start
 * panel. They lead to a redraw of the body with MarkDirty, to an update of the surrounding header
 * with UpdateHeader, or to both, since a redraw is followed by a header update. The current run is
 * not stored but fetched again each time.
 */
#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEBriefingRoomActivePanelView.h"
#include "client/modes-extra/ave/screens/AvELeaderboardPanelView.h"
#include "client/modes-extra/ave/screens/AvEResultsModalView.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

static AvEManager::Run CurrentRun() {
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  return runs ? runs->GetNextEndingAvEData() : nullptr;
}

void AvEBriefingRoomControllerView::Open() {
  const auto run = CurrentRun();
  if (run) AvEUtils::MarkAvEViewed(*run);
  // The titles stay empty here because UpdateHeader fills them in once the view has mounted.
  ReactPopup::Open<AvEBriefingRoomControllerView>(
      "", "", HUDVisibilityFlags::AvEKickOff, run ? HUDCurrencyFlags::AvEJoinOrContinue : HUDCurrencyFlags::AvEKickOff,
      {}, {}, GetHistoryButtonProps());
}

CTAButtonProperties AvEBriefingRoomControllerView::GetHistoryButtonProps() {
  // The action captures nothing, so one static object can serve every button and does not depend
  // on a view being alive.
  static const Hux::Action<> kShow = [] { ReactiveViewLayer::Dispatcher::Dispatch(AvE::ShowHistory()); };
  CTAButtonProperties button;
  button.label1 = "ID_AVE_HISTORY";
  button.color = CTAButton::StyleColor::Secondary;
  button.style = AvEUtils::GetResolvedAvEs().empty() ? CTAButton::Style::Disabled : CTAButton::Style::Active;
  button.showNotifBadge = AvEUtils::GetLocalUserUnclaimedAvERewardCount() > 0;
  button.useContainerBounds = true;
  button.onClick = kShow;
  return button;
}

AvEBriefingRoomControllerView::AvEBriefingRoomControllerView() {
  // A created or resolved run can change which panel has to be shown, so these events redraw the
  // body. An update of a run only refreshes the header, which contains its name and remaining
  // time.
  Listen<AvEManager>(&AvEManager::OnAvECreated, &AvEBriefingRoomControllerView::OnAvECreatedOrResolved);
  Listen<AvEManager>(&AvEManager::OnAvEResolved, &AvEBriefingRoomControllerView::OnAvECreatedOrResolved);
  Listen<AvEManager>(&AvEManager::OnAvEUpdated, &AvEBriefingRoomControllerView::OnAvEUpdated);
  Listen<AvEManager>(&AvEManager::OnInstanceUpdated, &AvEBriefingRoomControllerView::OnInstanceUpdated);
}

void AvEBriefingRoomControllerView::ComponentDidMount() {
  // Opens at most one results window each time the popup mounts.
  if (const auto ended = AvEUtils::GetMostRecentNonViewedAvEWithRewardsForLocalUser()) {
    AvEResultsModalView::Open(AvEResultsMode::EndedPrompt, ended->aveId);
  }
  UpdateHeader();
}

ElementPtr AvEBriefingRoomControllerView::Render() {
  auto root = GetComponentRoot();
  auto layout = root->Add(Prefab("Layout", "UI/SharedComponents/AvE/AvEBriefingRoomLayoutWidget"));
  const auto run = CurrentRun();
  if (!run) {
    layout->Add(Bind("StartInfoContainer"))
        ->Add(Element<AvEBriefingRoomStartPanelView>(
            "AvEBriefingRoomStartPanelView",
            {.aveType = "default",
             .onContentTypeChanged = {this, &AvEBriefingRoomControllerView::OnStartPanelContentTypeChanged}}));
    return root;
  }
  startContent_ = ContentType::StartDetails;  // for the next time the start panel is shown
  AvELeaderboardPanelProperties leaderboard;
  leaderboard.aveConfigId = run->aveConfigId;
  leaderboard.leaderboardType = AvELeaderboardType::Overall;
  leaderboard.participants = AvEUtils::GetParticipantList(*run);
  leaderboard.style = AvELeaderboardStyle::BriefingRoom;
  layout->Add(Bind("LeaderboardContainer"))
      ->Add(AvELeaderboardPanelView::Element("AvEBriefingRoomLeaderboardPanelView", std::move(leaderboard)));
  layout->Add(Bind("ActiveInfoContainer"))
      ->Add(Element<AvEBriefingRoomActivePanelView>("AvEBriefingRoomActivePanelView", {.aveData = run}));
  return root;
}

void AvEBriefingRoomControllerView::OnStartPanelContentTypeChanged(ContentType type) {
  startContent_ = type;
  UpdateHeader();
}

void AvEBriefingRoomControllerView::UpdateHeader() const {
  // The cast gives null if the surrounding window is not a ReactPopup; there is no header to
  // update then.
  auto* popup = dynamic_cast<ReactPopup*>(window->Get());
  // Another popup may lie on top of this one while events for the run still arrive. Without the
  // comparison with the front window, such an event would put this popup's title on the other one.
  if (!popup || Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup()) != popup->Info()) return;
  // While the player chooses a difficulty, the header has only the back button.
  popup->UpdateLeftButton(
      startContent_ == ContentType::StartDetails ? NoxPopup::LeftButtonProps(GetHistoryButtonProps()) : std::nullopt);
  const auto run = CurrentRun();
  if (!run) {
    return popup->UpdateTitleAndSubtitle("ID_AVE_BRIEFING_ROOM_START_TITLE", "ID_AVE_BRIEFING_ROOM_START_SUBTITLE");
  }
  // A configuration without a known difficulty gets an empty title but still shows the remaining
  // time. With endTS at 5000 and the clock at 1400, that is 3600 seconds. endTS is widened before
  // the subtraction, so the calculation is done in 64 bits.
  const auto* difficulty = AvEUtils::GetDifficultyConfig(run->aveConfigId);
  popup->UpdateTitleAndSubtitle(difficulty ? difficulty->displayName : "",
                                Localizer::GetString("ID_TIMEREMAINING") + " " +
                                    TimeUtils::GameFormatSeconds(std::int64_t{run->endTS} - Hux::Time::Now()));
}
