#include "client/ui/hud/SectorHUDButtons.h"

#include <algorithm>
#include <array>

#include "client/combat/hud/CombatUIWindow.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/hud/SectorHUDConfig.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/StyleGuideConfig.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

using engine::SceneObject;
using Switches = FeatureKillManager;
using WylGameplay::GameModeCog;

namespace {

// A button that opens the screen which its feature's family has entered; until then there is none.
struct ScreenButton {
  enum class Place { Anywhere, Base, World };

  const char* path;
  HUDVisibilityFlags flag;
  std::string_view feature;
  GameElement element;
  Place place = Place::Anywhere;
  bool (*isWanted)() = nullptr;
  bool waitsForSurfaces = true;  // it does nothing while a celebration is on its way
};

bool IsOffIsland() { return NUEUtils::IsNUEIslandComplete(); }

bool LeadsToIslands() {
  using ReactiveViewLayer::ViewStateTracker;
  const auto* tracker = ViewStateTracker::Instance();
  const bool isInBattle = tracker && tracker->CurrentState().GMode == ViewStateTracker::GameMode::Combat;
  return IsOffIsland() && !AvEUtils::IsModeActive() && !isInBattle;
}

constexpr auto kScreenButtons = std::to_array<ScreenButton>({
    {"LeftAnchor/BuildButton", HUDVisibilityFlags::BuildUI, Switches::BUILD_MENU, GameElement::BUILD_UI,
     ScreenButton::Place::Base},
    {"LeftAnchor/Bookmarks", HUDVisibilityFlags::Bookmarks, Switches::BOOKMARKS, GameElement::BOOKMARKS,
     ScreenButton::Place::World},
    {"LeftAnchor/CommanderStore", HUDVisibilityFlags::Store, Switches::STORE, GameElement::MAIN_STORE},
    {"LeftAnchor/Commanders", HUDVisibilityFlags::CommandersButton, Switches::COMMANDERS, GameElement::COMMANDER},
    {"LeftAnchor/Events", HUDVisibilityFlags::QuestsButton, Switches::EVENT_CENTER, GameElement::QUESTS,
     ScreenButton::Place::Anywhere, NUEUtils::WantsEventsHUDButton},
    {"LeftAnchor/OrderBoard", HUDVisibilityFlags::LogButton, Switches::LOG, GameElement::LOG_UI,
     ScreenButton::Place::Anywhere, nullptr, false},
    {"TopRightAnchor/Settings", HUDVisibilityFlags::Settings, Switches::SETTINGS_MENU, GameElement::SETTINGS,
     ScreenButton::Place::Anywhere, nullptr, false},
    {"BottomLeftAnchor/DailyObjectives", HUDVisibilityFlags::DailiesButton, Switches::DAILIES,
     GameElement::DAILY_OBJECTIVES},
    {"BottomRightAnchor/AllianceInfoButton", HUDVisibilityFlags::AllianceButton, Switches::ALLIANCE_MANAGEMENT,
     GameElement::ALLIANCE_INFO},
    {"BottomRightAnchor/RalliesButton", HUDVisibilityFlags::RalliesButton, Switches::PENDING_RALLIES,
     GameElement::PENDING_RALLIES, ScreenButton::Place::Anywhere, IsOffIsland},
    {"BottomRightAnchor/AvEButton", HUDVisibilityFlags::AvEButton, Switches::AVE, GameElement::AVE,
     ScreenButton::Place::Anywhere, LeadsToIslands},
});
const ScreenButton& kIslandsButton = kScreenButtons.back();

bool IsShown(const ScreenButton& button, bool isWorld) {
  using Place = ScreenButton::Place;
  return HUDScreen::Find(button.feature) && MenuStore::Instance().GetState()->IsFlagSet(button.flag) &&
         !Switches::IsFeatureHidden(button.feature) &&
         (button.place == Place::Anywhere || button.place == (isWorld ? Place::World : Place::Base)) &&
         (!button.isWanted || button.isWanted());
}

void OpenScreen(const ScreenButton& button) {
  if (FeatureBlockerManager::Instance().IsElementDisabled(button.element)) return;
  if (button.waitsForSurfaces && UISurfaceQueueManager::IsRegionUIBlocked()) return;
  Switches::IsFeatureActive(button.feature) ? HUDScreen::Find(button.feature)->open() : Switches::DisabledUI();
}

void ShowOverview(SceneObject*) {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  if (instance) ReactiveViewLayer::Dispatcher::Dispatch(AvE::ShowOverview{instance->aveId});
}

void EditDeck(SceneObject*) { ReactiveViewLayer::Dispatcher::Dispatch(AvE::EditDeck()); }

// One by one, for the tutorial may allow others than the screen wants.
bool IsAnySet(const MenuState& menu, auto... flags) { return (menu.IsFlagSet(flags) || ...); }

struct HomeButton {
  const char* icon;
  std::string_view mode;
};

HomeButton HomeButtonOf(HomeButtonType type) {
  switch (type) {
    case HomeButtonType::World: return {"ui_01_icn_world", GameModeCog::MODE_WORLD};
    case HomeButtonType::AvE: return {"ui_01_icn_ave", GameModeCog::MODE_AVE};
    case HomeButtonType::Campaign: return {"icn_tl_buildCampaign_01", GameModeCog::MODE_CAMPAIGN};
    default: break;
  }
  return {LocalPlayerUtils::IsKovant() ? "ui_01_icn_kovant_region" : "ui_01_icn_region", GameModeCog::MODE_REGION};
}

engine::Ref<SectorHUDButtons> sectorButtons;

}  // namespace

SectorHUDButtons* SectorHUDButtons::Instance() { return sectorButtons.Get(); }

SceneObject* SectorHUDButtons::Button(std::string_view name) const {
  for (const ScreenButton& button : kScreenButtons) {
    if (std::string_view(button.path).ends_with(name)) return Find(button.path).Get();
  }
  return name == "ViewBase" ? Find("BottomRightAnchor/ViewBase").Get() : nullptr;
}

std::vector<toolkit::Widget*> SectorHUDButtons::ShownParts() const {
  std::vector<toolkit::Widget*> parts;
  for (const char* anchor : {"TopRightAnchor", "LeftAnchor", "BottomLeftAnchor", "BottomRightAnchor"}) {
    for (const auto& part : Find(anchor)->Children()) {
      auto* widget = part->Get<toolkit::Widget>();
      if (widget && part->IsActiveInHierarchy()) parts.push_back(widget);
    }
  }
  return parts;
}

// Who is in an alliance sees its badge. A run that he can join is pointed out to him.
ReactiveViewLayer::ElementPtr SectorHUDButtons::Render() {
  constexpr int kBadgeWidth = 62;
  const std::int64_t aid = AllianceUtils::LocalAID();
  auto root = GetComponentRoot();
  auto face = root->Add(Bind("BottomRightAnchor/AllianceInfoButton/Face"));
  face->Add(Bind("Icon", GOP().SetIsRendering(aid == 0)));
  if (aid != 0) face->Add(AllianceBadgeView::Element({.aid = aid, .width = kBadgeWidth}));

  const bool isUnlocked = AvEUtils::IsFeatureUnlocked();
  const StyleGuideConfig* style = StyleGuideConfig::Instance();
  const bool wantsHint =
      AvEUtils::ShouldShowJoinHint() && !MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::WindowHeader);
  auto islands = root->Add(Bind("BottomRightAnchor/AvEButton"));
  auto icon = GOP();
  if (style) icon.SetSpriteShader(isUnlocked ? style->BlendColored : style->BlendColoredGreyscale);
  islands->Add(Bind("Face/Icon", std::move(icon)));
  islands->Add(Bind("LockSprite", GOP().SetIsRendering(!isUnlocked)));
  islands->Add(Bind("JoinHint", GOP().SetActive(wantsHint)))
      ->Add(Bind("Button", GOP().SetOnClick([] {
        AudioClick::Play();
        OpenScreen(kIslandsButton);
      })));
  return root;
}

void SectorHUDButtons::ComponentDidMount() {
  sectorButtons = this;
  Listen(AllianceStore::Instance().onChanged, &SectorHUDButtons::OnAllianceChanged);
  for (const ScreenButton& button : kScreenButtons) {
    toolkit::Listener::Get(*Find(button.path)).onClick +=
        AudioClick::Add([&button](SceneObject*) { OpenScreen(button); });
  }
  Find("BottomRightAnchor/AllianceInfoButton/Face/Icon")->Get<toolkit::Sprite>()->SetSpriteName(StyleGuide::GetFactionSprite());
  Find("BottomRightAnchor/RalliesButton/Face/Icon")->Get<toolkit::Sprite>()->SetSpriteName(StyleGuide::GetFactionRallySprite());

  const auto home = Find("BottomRightAnchor/ViewBase");
  home->Find("ModeSprite")->Get<toolkit::Sprite>()->SetSpriteName(HomeButtonOf(props->HomeButtonType).icon);
  const SectorHUDConfig& slots = SectorHUDConfig::Instance();
  home->SetLocalPosition(slots.Slot0);
  Find("BottomRightAnchor/AvEButton")->SetLocalPosition(slots.Slot1);
  AttachJewels();
  toolkit::Listener::Get(*Find("LeftAnchor/AvEOverview")).onClick += AudioClick::Add(&ShowOverview);
  toolkit::Listener::Get(*Find("LeftAnchor/AvEDeck")).onClick += AudioClick::Add(&EditDeck);
  toolkit::Listener::Get(*home).onClick += AudioClick::Add({this, &SectorHUDButtons::OnBaseToggle});
  UpdateFromProps();
}

void SectorHUDButtons::AttachJewels() const {
  using enum NotificationJewel::DisplayValue;
  constexpr std::pair<const char*, NotificationJewel::DisplayValue> kTabs[] = {
      {"BuildButton", BuildOptions},
      {"CommanderStore", AnyStoreItemReady},
      {"Commanders", CommanderUnlocksOrUpgrade},
      {"Events", EventNotifs},
      {"OrderBoard", Claimable}};
  for (const auto& [name, value] : kTabs) {
    NotificationJewel::CreateAndAttachTo(*Find("LeftAnchor")->Find(name), value, 1, 87, 35, 30);
  }
  NotificationJewel::CreateAndAttachTo(*Find("BottomLeftAnchor/DailyObjectives"), DailyClaimable, 5, 32, 32, 28);
  NotificationJewel::CreateAndAttachTo(*Find("BottomRightAnchor/RalliesButton"), Rallies, 5, 32, 32, 28);
  NotificationJewel::CreateAndAttachTo(*Find("BottomRightAnchor/AvEButton"), AvE, 5, 32, 32, 28);
  if (!props->InitFromWorld) return;
  NotificationJewel::CreateAndAttachTo(*Find("BottomRightAnchor/ViewBase"), QuestClaimable, 1, 45, 35, 30);
}

void SectorHUDButtons::PlaceAnchors() {
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const float left = screen.LeftWithSafeZone(), right = screen.RightWithSafeZone();
  Find("BottomLeftAnchor")->SetLocalPosition({left + 64, screen.Bottom() + 53, 0});
  Find("LeftAnchor")->SetLocalPosition({left + 122, 94, 0});
  Find("BottomRightAnchor")->SetLocalPosition({right - 2, screen.Bottom() + 102, 0});
  Find("TopRightAnchor")->SetLocalPosition({right, screen.Top(), 0});
}

// Hidden widgets would still take taps, so buttons are switched off.
void SectorHUDButtons::UpdateFromProps() {
  PlaceAnchors();
  for (const ScreenButton& button : kScreenButtons) Find(button.path)->SetActive(IsShown(button, props->InitFromWorld));
  const MenuState& menu = *MenuStore::Instance().GetState();
  Find("LeftAnchor/AvEOverview")->SetActive(menu.IsFlagSet(HUDVisibilityFlags::AvEOverviewButton));
  Find("LeftAnchor/AvEDeck")->SetActive(menu.IsFlagSet(HUDVisibilityFlags::AvEDeckButton));
  const SectorHUDConfig& slots = SectorHUDConfig::Instance();
  const bool showsIslands = IsShown(kIslandsButton, props->InitFromWorld);
  Find("BottomRightAnchor/AllianceInfoButton")->SetLocalPosition(showsIslands ? slots.Slot2 : slots.Slot1);
  Find("BottomRightAnchor/RalliesButton")->SetLocalPosition(showsIslands ? slots.Slot3 : slots.Slot2);
  const bool showsHome = menu.IsFlagSet(HUDVisibilityFlags::ViewBaseOrWorld);
  Find("BottomRightAnchor/ViewBase")->SetActive(showsHome);
  Find("BottomBarBackground")->SetActive(showsHome && NUEUtils::IsNUEOnRails() &&
                                         menu.IsFlagSet(HUDVisibilityFlags::NUEBaseWorldBG));
  using Currency = HUDCurrencyFlags;
  const bool showsCurrency =
      IsAnySet(menu, Currency::HC, Currency::PvP, Currency::SC, Currency::PvE, HUDVisibilityFlags::Settings);
  Find("PlayerCurrencyBackground")->SetActive(menu.IsFlagSet(HUDVisibilityFlags::Currency) && showsCurrency);
}

void SectorHUDButtons::OnBaseToggle(SceneObject*) {
  const GameElement way = props->InitFromWorld ? GameElement::TO_REGION : GameElement::TO_WORLD;
  if (FeatureBlockerManager::Instance().IsElementDisabled(way)) return;
  CombatUIWindow::AskToLeave([mode = HomeButtonOf(props->HomeButtonType).mode] {
    mode == GameModeCog::MODE_CAMPAIGN ? CampaignManager::OpenCampaign() : GameModeCog::GetInstance()->TransitionTo(mode);
  });
}
