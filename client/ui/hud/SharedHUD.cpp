/*
 * Composes the HUD from independent views and tells each what to show, mainly from the flags in
 * MenuStore. Render() builds the whole tree, with Header() and AddIslandBars() supplying parts of
 * it. Events subscribed to in ComponentDidMount() either mark the view dirty, so that Render()
 * runs again, or act directly: UpdateBackdrop() switches the background through a camera, and
 * OnRewarded() starts an animation. Neither of these two goes through the tree. backdrop_
 * remembers the background requested last, so that unrelated menu changes do not request it again.
 */
#include "client/ui/hud/SharedHUD.h"

#include "client/army/map/ArmySidebarView.h"
#include "client/combat/hud/CombatReplaySpeedControlView.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/modes-extra/ave/hud/AvEHUDProgressView.h"
#include "client/modes-extra/ave/hud/AvEMapPreviewNavBarView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvECommanderSelectBarView.h"
#include "client/region/windows/BuildQueueDisplay.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LoginListener.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/NoxCriticalError.h"
#include "client/social/bookmarks/BookmarkWorldUI.h"
#include "client/social/chat/views/MiniChatView.h"
#include "client/social/chat/views/ModeTabView.h"
#include "client/ui/hud/PlayerCurrencyOverlay.h"
#include "client/ui/hud/PlayerInfoOverlay.h"
#include "client/ui/hud/SocialNotif.h"
#include "client/ui/hud/tickers/PersistentTickerUI.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/core/SetIfChanged.h"

using Hux::Zentro::InvitesManager;

// Shows the squad's progress at the top. At the bottom, the player chooses commanders or which squad to look at.
static void AddIslandBars(ReactiveViewLayer::ViewElement& root, bool isRendering) {
  using ReactiveViewLayer::ViewContext;
  // Read once, so that the bars of one rendering all work with the same state.
  const auto state = AvEStore::Instance().GetState();
  const AvEViewState view = state->ViewState();
  root.Add(ViewContext::Element<AvEHUDProgressView>("ProgressView", {.aveState = state, .isRendering = isRendering}));
  // While the player is joining an instance, the views for choosing a commander or a team get no
  // lower bar. OtherSquad gets its bar regardless of joining. For example, TeamSelect shows the
  // navigation bar until IsJoiningInstance becomes true, and then just the progress at the top
  // remains. Other views have no lower bar either.
  if (view == AvEViewState::CommanderSelect && !state->IsJoiningInstance) {
    root.Add(ViewContext::Element<AvECommanderSelectBarView>("AvECommanderSelectBar",
                                                             {.aveState = state, .isRendering = isRendering}));
  } else if (view == AvEViewState::OtherSquad || (view == AvEViewState::TeamSelect && !state->IsJoiningInstance)) {
    root.Add(ViewContext::Element<AvEMapPreviewNavBarView>(
        "AvEMapPreviewNavBar", {.aveState = state, .isRendering = isRendering, .instanceData = state->InstanceData}));
  }
}

// Returns the text id that the backend has sent, or the default one if there is no such text.
static std::string MaintenanceMessage() {
  // The choice yields a new string in both cases, so the result does not refer to the login
  // manager's own text.
  const std::string& message = Hux::Zentro::Hub::Instance()->LoginManager->SoftMaintenanceMsg();
  return Hux::Localizer::HasString(message) ? message : "ID_MAINTENANCE_TOASTER";
}

// Parts such as the player info, the chat and the build queue are added at each rendering and
// hidden through a property. The ticker, the bookmarks, the island bars, the maintenance message
// and the replay control are left out of the tree unless their condition holds.
ReactiveViewLayer::ElementPtr SharedHUD::Render() {
  auto root = GetComponentRoot();
  // Gets just the mode and the type of the home button, because SectorHUDButtons reads the menu
  // flags from MenuStore itself.
  root->Add(Element<SectorHUDButtons>("HUDButtons", "UI/SharedComponents/HUD/SectorHUDButtons",
                                      {.InitFromWorld = props->isWorldMode, .HomeButtonType = props->homeButtonType}));
  root->Add(Header());
  root->Add(Element<PlayerInfoOverlay>("PlayerInfoOverlay", "UI/SharedComponents/HUD/PlayerInfoOverlay",
                                       GOP().SetActive(menu_->IsFlagSet(HUDVisibilityFlags::PlayerInfo))));
  root->Add(Element<PlayerCurrencyOverlay>(
      "PlayerCurrencyOverlay",
      {.menuState = MenuStore::Instance().GetState(), .isRendering = menu_->IsFlagSet(HUDVisibilityFlags::Currency)}));
  // Stands 96 units above the lower edge: with a bottom of -375, y is -279.
  const auto chat =
      GOP().SetActive(menu_->IsFlagSet(HUDVisibilityFlags::Chat)).SetLocalPosition({0, screen->Bottom() + 96, 0});
  root->Add(Element<SocialActivity::MiniChatView>("MiniChatView", "UI/SharedComponents/Chat/MiniChat", chat));
  root->Add(Element<ArmySidebarView>("ArmyButtons",
                                     {.wantsLockedArmies = menu_->IsFlagSet(HUDVisibilityFlags::LockedArmies),
                                      .wantsArmyRentals = menu_->IsFlagSet(HUDVisibilityFlags::ArmyRentals),
                                      .wantsUnlockedSlots = menu_->IsFlagSet(HUDVisibilityFlags::UnlockedArmies),
                                      .showBattleDetails = menu_->IsFlagSet(HUDVisibilityFlags::BattleDetails)}));
  // Puts the view at the right edge of the safe area. SocialNotif slides its card relative to this
  // point and activates it itself, so no flag is passed here.
  root->Add(Element<SocialNotif>("SocialNotif", "UI/SharedComponents/HUD/SocialNotif",
                                 GOP().SetLocalPosition({screen->RightWithSafeZone(), screen->Top() - 150, 0})));
  // Two conditions apply: a ticker must be running for the view to exist, and its flag must be set
  // for the view to be active.
  if (tickers_->currentlyShowingTicker()) {
    constexpr float kTickerX = -20;  // centered between the counters of a harvest and the coins
    root->Add(Element<PersistentTickerUI>("PersistentTickerUI", "UI/SharedComponents/HUD/PersistentTickerUI",
                                          GOP()
                                              .SetActive(menu_->IsFlagSet(HUDVisibilityFlags::PersistentTickerUI))
                                              .SetLocalPosition({kTickerX, screen->Top() - 44, 0})));
  }
  if (props->isWorldMode) {
    // The backend can hide bookmarks even if the menu asks for them. They exist only on the map.
    const bool isHidden = FeatureKillManager::IsFeatureHidden(FeatureKillManager::BOOKMARKS);
    root->Add(Element<BookmarkWorldUI>("BookmarkWorld",
                                       {.visible = !isHidden && menu_->IsFlagSet(HUDVisibilityFlags::Bookmarks)}));
  }
  // Sits beside the player info, measured from the upper left corner of the safe area. With edges
  // at -500 and 375, that is (-343, 310).
  const auto builders = GOP()
                            .SetActive(menu_->IsFlagSet(HUDVisibilityFlags::BuildQueue))
                            .SetLocalPosition({screen->LeftWithSafeZone() + 157, screen->Top() - 65, 0});
  root->Add(Element<BuildQueueDisplay>("BuildQueueDisplay", "UI/SharedComponents/HUD/BuildQueueDisplay", builders));
  if (AvEUtils::IsModeActive()) AddIslandBars(*root, menu_->IsFlagSet(HUDVisibilityFlags::Other));
  // There may be no session, so the pointer is tested before SoftMaintenance() is asked.
  // OnSoftMaintenance() marks this view dirty when that state changes, which makes the message
  // come and go.
  const auto session = WylApp::NetZentroFusionCog::GetInstance();
  if (menu_->IsFlagSet(HUDVisibilityFlags::SystemMessage) && session && session->SoftMaintenance()) {
    root->Add(Prefab("SystemMessageDisplay", "UI/SharedComponents/HUD/SystemMessageDisplay",
                     GOP().SetLocalPosition({0, screen->Top() - 100, 0})))
        ->Add(Bind("Label", GOP().SetLabelText(MaintenanceMessage())));
  }
  if (menu_->IsFlagSet(HUDVisibilityFlags::ReplaySpeedButton)) {
    root->Add(Element<CombatReplaySpeedControlView>("SpeedControlView"));
  }
  return root;
}

// Fills a fresh set of properties from the menu state each time, so nothing remains from the
// previous screen. The header is added even when its bar is not wanted, and isRendering then hides
// it. The properties are moved into the element, so they must be complete before that.
ReactiveViewLayer::ElementPtr SharedHUD::Header() const {
  WindowHeader::Properties header;
  header.title = menu_->HeaderTitle;
  header.subtitle = menu_->HeaderSubtitle;
  header.alpha = menu_->HeaderAlpha;
  header.upgradeLevel = menu_->HeaderLevel;
  header.upgradeObject = menu_->UpgradeObject;
  header.leftButtonProps = menu_->LeftButtonProps;
  header.rightButtonMode = menu_->RightButtonMode;
  header.wantsNavButtons = menu_->IsFlagSet(HUDVisibilityFlags::WindowHeaderNav);
  header.wantsTitleNavButtons = menu_->IsFlagSet(HUDVisibilityFlags::TitleNavigation);
  header.isRendering = menu_->IsFlagSet(HUDVisibilityFlags::WindowHeaderBar);
  auto bar = Element<WindowHeader>("WindowHeader", "UI/SharedComponents/HUD/WindowHeader", std::move(header));
  // The tabs of the chat are a child of the header, so they are placed relative to it.
  if (menu_->HeaderMode == WindowHeaderMode::ChatModeTabs)
    bar->Add(Element<SocialActivity::ModeTabsView>("ChatModeTabs"));
  return bar;
}

void SharedHUD::ComponentDidMount() {
  // The background is not part of the rendered tree, so a new rendering would not change it. It
  // needs its own listener.
  Listen(MenuStore::Instance().onChanged, &SharedHUD::UpdateBackdrop);
  // Render() reads AvEStore directly and not through a FromStore member like menu_, so this view
  // has to ask for a new rendering itself.
  Listen(AvEStore::Instance().onChanged, &SharedHUD::MarkDirty);
  Listen(LoginListener::Instance()->onSoftMaintenance, &SharedHUD::OnSoftMaintenance);
  Listen<InvitesManager>(&InvitesManager::onAcceptRewards, &SharedHUD::OnRewarded);
  // Added by hand to an event that outlives this view, so ComponentWillUnmount() must remove the
  // same function. Otherwise it would be registered twice after the next mount.
  Hux::WindowManager::Instance()->AppWantsCloseNotification += &WylApp::NoxCriticalError::ShowQuitApp;
}

void SharedHUD::ComponentWillUnmount() {
  Hux::WindowManager::Instance()->AppWantsCloseNotification -= &WylApp::NoxCriticalError::ShowQuitApp;
}

// Lets the rewards fly from the origin of the container to the counter. This only shows them and
// does not change what the player owns, so returning early without the managers costs no more than
// the animation.
void SharedHUD::OnRewarded(const std::vector<Hux::Zentro::RedeemerItem>& rewards) {
  constexpr float kSpreadAngle = 5, kAngleOffset = 20;
  auto* doobers = DooberManager::Instance();
  if (!doobers || !FloatingTextManager::Instance()) return;
  // GetTarget() takes this pointer by reference and has to set it, because the loop dereferences
  // it.
  engine::SceneObject* container = nullptr;
  const engine::Vector3 counter = DooberManager::GetTarget(container);
  // Makes one call per entry and passes the quantity along: an entry with a quantity of 50 is one
  // call with a count of 50, not 50 calls. An empty list shows nothing.
  for (const auto& reward : rewards) {
    doobers->SpawnDoober(engine::Vector3(0), *container, {.itemId = reward.Data, .count = reward.Quantity},
                         {.target = counter, .angleRange = kSpreadAngle, .angleOffset = kAngleOffset});
  }
}

// ---- Background of screens that cover the scene

static HUDVisibilityFlags BackdropOf(const MenuState& menu) {
  // The order is the priority. If a screen sets both BlurBackground and StaticBackgroundA, the
  // blur wins.
  for (const auto flag : {HUDVisibilityFlags::BlurBackground, HUDVisibilityFlags::StaticBackgroundA,
                          HUDVisibilityFlags::StaticBackgroundAvE}) {
    if (menu.IsFlagSet(flag)) return flag;
  }
  return HUDVisibilityFlags::None;
}

void SharedHUD::UpdateBackdrop() {
  const HUDVisibilityFlags backdrop = BackdropOf(*MenuStore::Instance().GetState());
  // MenuStore also reports changes that have nothing to do with the background. Stores the new
  // value and goes on only if it differs from the last one. A change from one background to
  // another calls ShowBackground() again without hiding the first in between.
  if (!engine::SetIfChanged(backdrop_, backdrop)) return;
  const bool isWanted = backdrop != HUDVisibilityFlags::None;
  // The map has a camera of its own. Outside the map, the main camera draws the background.
  if (props->isWorldMode) {
    if (isWanted) {
      WorldCameraStore::ShowBackground(backdrop);
    } else {
      WorldCameraStore::HideBackground();
    }
  } else {
    if (isWanted) {
      MainGameCamera::ShowBackground(backdrop);
    } else {
      MainGameCamera::HideBackground();
    }
  }
}
