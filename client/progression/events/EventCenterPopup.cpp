#include "client/progression/events/EventCenterPopup.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/progression/events/AchievementCardPopup.h"
#include "client/progression/events/AchievementCenterCard.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/events/EventCardPopup.h"
#include "client/progression/events/EventCenterCard.h"
#include "client/progression/quests/screens/QuestingOverviewUIPopup.h"
#include "client/progression/tours/BT_FindBuildingTour.h"
#include "client/progression/tours/BT_GiverTour.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/life/VendorZoom.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/EventsManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/world/render/SceneHelper.h"

REGISTER_CLASS(EventCenterPopup, NoxPopup);

using Hux::Zentro::EventsManager;

// Players on the tutorial's island have quests, but no events yet.
static void OpenFromHUD() {
  if (NUEUtils::IsNUEIslandComplete()) {
    EventCenterPopup::Open();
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
                                    .canFold = &HUDScreen::Always,
                                    .badge = NotificationJewel::DisplayValue::EventNotifs,
                                    .open = &OpenFromHUD});

void EventCenterPopup::Open(bool /*isWorldMode*/) {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::EVENT_CENTER)) return FeatureKillManager::DisabledUI();
  Show<EventCenterPopup>();
}

// Shows the event character in the town in its close-up pose while this window is open.
static void ShowHerald(bool isListening) {
  const char* id = BySide("ChallengeHub_Tehlani", "ChallengeHub_Kovant");
  auto* herald = Hux::Util::FindComponent<VendorZoom>(RegionGameObjectStore::Instance().Get(id));
  if (!herald) return;
  if (isListening) {
    herald->ShowStateZoomedIn();
  } else {
    herald->ShowStateZoomedOut();
  }
}

// Whether the player has been led here for something that can still be done. Tours to the herald and to buildings don't
// count, since they also begin by themselves.
static bool IsLedHere() {
  const std::type_info* tour = TourManager::Instance().GetTourType();
  return NUEStore::Instance().GetState()->NUEActive() ||
         (tour && *tour != typeid(BT_GiverTour) && *tour != typeid(BT_FindBuildingTour));
}

void EventCenterPopup::SetupWindow() {
  constexpr float kTabWidth = 184;  // leaves room for the badge
  instance = this;
  ShowHerald(true);
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, "ID_EVENT_CENTER_TITLE");
  mode = !IsLedHere() &&
                 (ChallengeManager::HasRewardsForCompletedEvent() || AchievementUtils::GetCompletedUnclaimedCount() > 0)
             ? ECMode::Complete
             : ECMode::Active;
  tabsWidget = TabsWidget::CreateTabs({{"EventCenter_0", "ID_EVENTS_RUNNING"}, {"EventCenter_1", "ID_COMPLETE"}},
                                      *TabContainer, kTabWidth, StyleGuide::TAB_HEIGHT, StyleGuide::TAB_SPACING, 21,
                                      TabsWidget::Alignment::Center, TabsWidget::Style::HorizontalBar);
  tabsWidget->SetSelected(static_cast<int>(mode), false);
  tabsWidget->OnClickTab += {this, &EventCenterPopup::OnTabClicked};
  NoxPopup::SetupWindow();
  SceneHelper::SetTodOverride(ToDDay, ToDNight, StyleGuide::QUICK_FADE_DURATION);
  InitCards();
  Listen<EventsManager>(&EventsManager::DataChanged, &EventCenterPopup::Refresh);
  Listen<EventsManager>(&EventsManager::OnEventReport, &EventCenterPopup::Refresh);
  Listen<EventsManager>(&EventsManager::OnEventUpdated, &EventCenterPopup::OnEventUpdated);
  Listen<PlayerDataManager>(&PlayerDataManager::OnPlayerDataChanged, &EventCenterPopup::OnPlayerDataChanged);
}

void EventCenterPopup::WindowReEntry() {
  NoxPopup::WindowReEntry();
  Refresh();
}

void EventCenterPopup::TeardownWindow() {
  ShowHerald(false);
  SceneHelper::ExitTodOverride(0);
  NoxPopup::TeardownWindow();
}

void EventCenterPopup::OnTabClicked(NoxTab* tab) {
  const auto chosen = static_cast<ECMode>(tab->Info().index);
  if (std::exchange(mode, chosen) != chosen) InitCards();
}

// ---- Cards. They stay until the player selects another tab, so that none disappears under a finger

void EventCenterPopup::InitCards() {
  constexpr int kFramesUntilPlaced = 2;
  UIHelper::DestroyChildren(Grid);
  const bool isComplete = mode == ECMode::Complete;
  const auto first =
      isComplete ? ChallengeManager::GetCompletedChallenges() : ChallengeManager::GetActiveChallenges(true);
  // Inserts the bundles of goals among the challenges, by end time.
  const auto wantedState = isComplete ? AchievementState::Finished : AchievementState::Running;
  auto next = first.begin();
  for (const auto& [id, log] : LocalPlayerUtils::OTALog()) {
    const AchievementBundleConfig* ota = RulesFacade::Instance().GetAchievementBundleConfig(id);
    if (!ota) engine::log::Warning("achievement does not exist: {}", id);
    if (!ota || log.Ended || AchievementUtils::GetState(log, *ota) != wantedState) continue;
    while (next != first.end() && (*next)->End <= log.StartTS + ota->duration) CreateEventCard(*next++);
    CreateAchievementCard(*ota);
  }
  for (; next != first.end(); ++next) CreateEventCard(*next);
  for (const auto& event : isComplete ? ChallengeManager::Events() : ChallengeManager::GetPendingChallenges()) {
    CreateEventCard(event);
  }
  EmptyLabel->SetActive(Grid->ChildCount() == 0);
  Hux::Coroutines::WaitFrames(kFramesUntilPlaced, [view = ScrollView] {
    if (view) view->ResetPosition();
  });
  Refresh();
}

void EventCenterPopup::CreateEventCard(const ChallengeManager::Event& event) {
  auto& card = UIHelper::AddChild(Grid, CardTemplate)->GetOrAdd<EventCenterCard>();
  card.OnClickEventCard = [](const ChallengeManager::Event& clicked, std::int32_t rank) {
    AudioClick::Play();
    EventCardPopup::Open(clicked, rank);
  };
  card.Initialize(event);
}

void EventCenterPopup::CreateAchievementCard(const AchievementBundleConfig& ota) {
  auto& card = UIHelper::AddChild(Grid, CardTemplate)->GetOrAdd<AchievementCenterCard>();
  card.OnClickCard = [](const AchievementBundleConfig& clicked) {
    AudioClick::Play();
    AchievementCardPopup::Open(clicked.id);
  };
  card.Initialize(ota);
}

void EventCenterPopup::Refresh() {
  const auto show = [this](ECMode tab, bool isShown) {
    NoxTab* badged = tabsWidget->GetTab(static_cast<int>(tab));
    if (isShown) {
      badged->ShowBadge();
    } else {
      badged->HideBadge();
    }
  };
  show(ECMode::Active, ChallengeManager::HasRewardsForActiveEvent());
  show(ECMode::Complete, ChallengeManager::HasRewardsForCompletedEvent());
  for (const auto& card : Grid->Children()) card->Get<IEventCenterCard>()->Refresh();
}
