/*
 * Adds the HUD button for events and fills the window behind it with cards for one of two tabs.
 * InitCards builds the cards during setup and after a change of tab, and ends with a Refresh.
 * Later changes of data only go through Refresh, which sets the badges of the tabs and lets each
 * existing card update itself. `mode` holds the selected tab and decides which challenges and
 * bundles get a card. A click on a card opens the popup with its details.
 */
#include "client/progression/events/EventCenterPopup.h"

#include "client/core/runtime/Coroutines.h"
#include "client/fx/AudioClick.h"
#include "client/progression/events/AchievementCardPopup.h"
#include "client/progression/events/AchievementCenterCard.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/events/EventCardPopup.h"
#include "client/progression/events/EventCenterCard.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestGiverActions.h"
#include "client/progression/quests/screens/QuestGiverCard.h"
#include "client/progression/quests/screens/QuestingOverviewUIPopup.h"
#include "client/progression/tours/BT_FindBuildingTour.h"
#include "client/progression/tours/BT_GiverTour.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/EventsManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/render/SceneHelper.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(EventCenterPopup, NoxPopup);

using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;

// Players on the tutorial's island have quests, but no events yet.
static void OpenFromHUD() {
  if (NUEUtils::IsNUEIslandComplete()) {
    const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
    EventCenterPopup::Open(tracker && (tracker->AtWorld() || tracker->AtAvE()));
  } else {
    QuestingOverviewUIPopup::Open();
  }
}
static const HUDScreen eventCenter({.name = "Events",
                                    .icon = "pic_events",
                                    .text = "ID_EVENTS",
                                    .order = 50,
                                    .flag = HUDVisibilityFlags::QuestsButton,
                                    .feature = FeatureKillManager::EVENT_CENTER,
                                    .element = GameElement::QUESTS,
                                    .isWanted = &NUEUtils::WantsEventsHUDButton,
                                    .badge = NotificationJewel::DisplayValue::EventNotifs,
                                    .open = &OpenFromHUD});

void EventCenterPopup::Open(bool isWorldMode) {
  // Open is public, so the switch is checked here for each caller, not just for the HUD button.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::EVENT_CENTER)) return FeatureKillManager::DisabledUI();
  Show<EventCenterPopup>(InitInfo{isWorldMode});
}

// Whether the tutorial or a tour has led the player here, and so to an active event. Ignores tours to the herald and to
// buildings, because they also start automatically.
static bool WasOpenedByTour() {
  const std::type_info* tour = TourManager::Instance().GetTourType();
  const NUEStore& tutorial = NUEStore::Instance();
  // An uninterruptible tutorial counts even while one of the two ignored tours runs. The pointer
  // is null without a tour, so it is tested before the types are compared.
  return (tutorial.GetState()->NUEActive() && !tutorial.MayBeInterrupted()) ||
         (tour && *tour != typeid(BT_GiverTour) && *tour != typeid(BT_FindBuildingTour));
}

void EventCenterPopup::SetupWindow() {
  instance = this;
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, "ID_EVENT_CENTER_TITLE");
  mode = ECMode::Active;
  // Rewards that wait on the completed tab make it the first one shown, but a tour needs the
  // active cards to be there.
  if (!WasOpenedByTour() &&
      (ChallengeManager::HasRewardsForCompletedEvent() || AchievementUtils::GetCompletedUnclaimedCount() > 0)) {
    mode = ECMode::Complete;
  }
  // The order of the tabs must match ECMode, because the index is cast to or from it here, in
  // OnTabClicked and in Refresh. The tabs must also exist before InitCards, whose Refresh sets
  // their badges.
  tabsWidget = TabsWidget::CreateTabs({{"EventCenter_0", "ID_ACTIVE"}, {"EventCenter_1", "ID_COMPLETE"}}, *TabContainer,
                                      StyleGuide::TAB_WIDTH, StyleGuide::TAB_HEIGHT, StyleGuide::TAB_SPACING,
                                      /*fontSize=*/21, TabsWidget::Alignment::Center, TabsWidget::Style::HorizontalBar);
  tabsWidget->SetSelected(static_cast<int>(mode), /*force=*/false);
  // Subscribed after the first selection, so that this can't reach OnTabClicked and build the
  // cards early.
  tabsWidget->OnClickTab += {this, &EventCenterPopup::OnTabClicked};
  NoxPopup::SetupWindow();
  SceneHelper::SetTodOverride(ToDDay, ToDNight, StyleGuide::QUICK_FADE_DURATION);
  InitCards();
  // All four handlers end in Refresh, which updates the cards in place. An event that completes
  // meanwhile therefore stays on this tab until the cards are rebuilt.
  Listen<EventsManager>(&EventsManager::DataChanged, &EventCenterPopup::Refresh);
  Listen<EventsManager>(&EventsManager::OnEventReport, &EventCenterPopup::Refresh);
  Listen<EventsManager>(&EventsManager::OnEventUpdated, &EventCenterPopup::OnEventUpdated);
  Listen<PlayerDataManager>(&PlayerDataManager::OnPlayerDataChanged, &EventCenterPopup::OnPlayerDataChanged);
}

void EventCenterPopup::WindowReEntry() {
  NoxPopup::WindowReEntry();
  // A click marks an event as seen without redrawing its card, so the highlight is brought up to
  // date here.
  Refresh();
}

void EventCenterPopup::TeardownWindow() {
  // Undoes the override from SetupWindow; otherwise the window's lighting would stay in the scene
  // after it closes.
  SceneHelper::ExitTodOverride(0);
  NoxPopup::TeardownWindow();
}

void EventCenterPopup::OnTabClicked(NoxTab* tab) {
  const auto tabMode = static_cast<ECMode>(tab->Info().index);
  // A tap on the selected tab changes nothing, so the cards and the scroll position stay.
  if (engine::SetIfChanged(mode, tabMode)) InitCards();
}

// ---- Cards

// Creates the cards of the selected tab. They stay until the player selects another tab, so that no card disappears
// under a finger.
void EventCenterPopup::InitCards() {
  constexpr int kFramesUntilPlaced = 2;
  UIHelper::DestroyChildren(Grid);
  const bool isComplete = mode == ECMode::Complete;
  const auto challenges = isComplete ? ChallengeManager::GetCompletedChallenges()
                                     : ChallengeManager::GetActiveChallenges(/*sortedByTime=*/true);
  // Inserts the bundles of goals among the challenges, by end time.
  const auto wantedState = isComplete ? AchievementState::Finished : AchievementState::Running;
  auto nextChallenge = challenges.begin();
  for (const auto& [id, log] : LocalPlayerUtils::OTALog()) {
    const AchievementBundleConfig* ota = RulesFacade::Instance().GetAchievementBundleConfig(id);
    if (!ota) engine::log::Warning("achievement does not exist: {}", id);
    // An unknown id has to be dropped before GetState, because the config is dereferenced for that
    // call. Logs marked as ended get no card on either tab.
    if (!ota || log.Ended || AchievementUtils::GetState(log, *ota) != wantedState) continue;
    // Challenges that end no later than the bundle go before it. If they end at 100, 200 and 300,
    // and a bundle starts at 50 and lasts 150, its end is 200, so its card comes third, before the
    // challenge that ends at 300. The iterator never moves back, so each challenge gets one card
    // from this merge. The bundles themselves keep the order of the log.
    while (nextChallenge != challenges.end() && (*nextChallenge)->End <= log.StartTS + ota->duration) {
      CreateEventCard(*nextChallenge);
      ++nextChallenge;
    }
    CreateAchievementCard(*ota);
  }
  for (; nextChallenge != challenges.end(); ++nextChallenge) CreateEventCard(*nextChallenge);
  for (const auto& event : isComplete ? ChallengeManager::Events() : ChallengeManager::GetPendingChallenges()) {
    CreateEventCard(event);
  }
  // Counts the cards themselves, because bundles and pending challenges can fill the tab even if
  // `challenges` is empty.
  EmptyLabel->SetActive(Grid->ChildCount() == 0);
  // The position is reset two frames later, once the grid has placed the new cards. The callback
  // holds the view instead of the window and checks it, because the window can close in between.
  Hux::Coroutines::WaitFrames(kFramesUntilPlaced, [view = ScrollView] {
    if (view) view->ResetPosition();
  });
  // Initialize leaves out the milestones and the highlight of a challenge, so new cards need this
  // to be complete.
  Refresh();
}

void EventCenterPopup::CreateEventCard(const ChallengeManager::Event& event) {
  // Both kinds of card share one template; the component added here decides what it shows.
  auto& card = UIHelper::AddChild(Grid, CardTemplate)->GetOrAdd<EventCenterCard>();
  card.OnClickEventCard = [](const ChallengeManager::Event& clicked, std::int32_t rank) {
    AudioClick::Play();
    EventCardPopup::Open(clicked, rank);
  };
  card.Initialize(event);
  const bool isOfAlliances = event->CompType == EventsEvent::CompetitionType::alliances;
  if (isOfAlliances && event->Type == "challenge") card.Owner().SetName("AllianceChallenge");
}

void EventCenterPopup::CreateAchievementCard(const AchievementBundleConfig& ota) {
  auto& card = UIHelper::AddChild(Grid, CardTemplate)->GetOrAdd<AchievementCenterCard>();
  card.OnClickCard = [](const AchievementBundleConfig& clicked) {
    AudioClick::Play();
    AchievementCardPopup::Open(clicked.id);
  };
  card.Initialize(ota);
}

void EventCenterPopup::AddQuestGiverCard() {
  const QuestData* quest = QuestUtils::GetNextActive();
  const QuestsConfig* config = quest ? QuestUtils::ConfigOf(quest->questId) : nullptr;
  if (!config) return;
  auto& card = *UIHelper::AddChild(Grid, QuestgiverCardTemplate)->Get<QuestGiverCard>();
  card.OnClickCard = {this, &EventCenterPopup::HandleClickQuestCard};
  card.Initialize(*quest, *config);
}

void EventCenterPopup::HandleClickQuestCard(const std::string& questId, const std::string& giverId) {
  const bool isWorldMode = InitData<InitInfo>().isWorldMode;
  CloseWindow();
  if (isWorldMode) {
    HomeMapController::RegionFindItem(giverId, "MeetGiver");
  } else {
    ReactiveViewLayer::Dispatcher::Dispatch(QuestGiverTapped{questId, giverId});
  }
}

// ---- Order and position

int EventCenterPopup::TimeSort(const EventsEvent& left, const EventsEvent& right) {
  return left.End < right.End ? 1 : -1;
}

int EventCenterPopup::PrizeSort(const EventsEvent& left, const EventsEvent& right) {
  const bool haveMilestones = ChallengeManager::GetEventMilestone(left) && ChallengeManager::GetEventMilestone(right);
  const bool isLeftRanked = ChallengeManager::GetEventRankReward(left);
  const bool isRightRanked = ChallengeManager::GetEventRankReward(right);
  if (haveMilestones || isLeftRanked == isRightRanked) return TimeSort(left, right);
  return isLeftRanked ? -1 : 1;
}

void EventCenterPopup::MoveToScrollOption(const engine::SceneObject& target) {
  const toolkit::Panel& panel = *ScrollView->GetPanel();
  ScrollView->MoveRelative({panel.FinalClipRegion().x - panel.Owner().ToLocal(target.Position()).x, 0});
}

// ---- Refreshing

void EventCenterPopup::Refresh() {
  // Both badges are set each time, whichever tab is open, so that a badge also disappears once its
  // last reward is claimed.
  const auto showBadge = [this](ECMode tab, bool isShown) {
    NoxTab* badged = tabsWidget->GetTab(static_cast<int>(tab));
    if (isShown) {
      badged->ShowBadge();
    } else {
      badged->HideBadge();
    }
  };
  showBadge(ECMode::Active, ChallengeManager::HasRewardsForActiveEvent());
  showBadge(ECMode::Complete, ChallengeManager::HasRewardsForCompletedEvent());
  // Each object in the grid must have a component that implements IEventCenterCard, since the
  // result is used as it is.
  for (const auto& card : Grid->Children()) card->Get<IEventCenterCard>()->Refresh();
}
