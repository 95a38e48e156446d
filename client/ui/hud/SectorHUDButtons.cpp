/*
 * Connects the entries of HUDScreen::All() to buttons in the HUD prefab, and decides where the
 * buttons stand and which are visible. Render() creates the tabs of the left column under the
 * names of their entries. ComponentDidMount() can then look them up with Button(), attach taps and
 * jewels, and place everything for the first time. Later updates repeat just the placement and
 * visibility in UpdateFromProps(), which reads the flags in MenuStore afresh. Taps end in
 * OpenScreen() or, for the home button, in OnBaseToggle().
 */
#include "client/ui/hud/SectorHUDButtons.h"

#include <algorithm>

#include "client/combat/hud/CombatUIWindow.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/SectorHUDConfig.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/StyleGuideConfig.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

using engine::SceneObject;
using WylGameplay::GameModeCog;

namespace {

// A screen without an isWanted function has no extra condition. With isWorld false, a screen
// placed in World is hidden, while Base and Anywhere pass the check of the place.
bool IsShown(const HUDScreen& screen, bool isWorld) {
  using Place = HUDButton::Place;
  return MenuStore::Instance().GetState()->IsFlagSet(screen.flag) &&
         !FeatureKillManager::IsFeatureHidden(screen.feature) &&
         (screen.place == Place::Anywhere || screen.place == (isWorld ? Place::World : Place::Base)) &&
         (!screen.isWanted || screen.isWanted());
}

// A feature can be inactive without being hidden. IsShown() then still shows its button, and the
// tap ends in DisabledUI(). The two checks before that drop the tap silently, so a blocked element
// gives no message even if its feature is inactive too.
void OpenScreen(const HUDScreen& screen) {
  if (screen.element && FeatureBlockerManager::Instance().IsElementDisabled(*screen.element)) return;
  if (screen.waitsForSurfaces && UISurfaceQueueManager::IsRegionUIBlocked()) return;
  if (FeatureKillManager::IsFeatureActive(screen.feature)) {
    screen.open();
  } else {
    FeatureKillManager::DisabledUI();
  }
}

// Checks the flags one by one. A combined check would also succeed if the screen requests one of them and the tutorial
// allows another.
bool IsAnySet(const MenuState& menu, auto... flags) { return (menu.IsFlagSet(flags) || ...); }

struct HomeButton {
  const char* icon;
  std::string_view mode = {};  // game mode that a tap opens, if any
};

// Campaign leaves the mode empty, so OnBaseToggle() has to handle that type before it uses the
// mode. Region has no case of its own and takes the values after the switch, where the icon
// depends on the player's side.
HomeButton HomeButtonOf(HomeButtonType type) {
  switch (type) {
    case HomeButtonType::World: return {"ui_01_icn_world", GameModeCog::MODE_WORLD};
    case HomeButtonType::AvE: return {"ui_01_icn_ave", GameModeCog::MODE_AVE};
    case HomeButtonType::Campaign: return {.icon = "icn_tl_buildCampaign_01"};
    default: break;
  }
  return {BySide("ui_01_icn_region", "ui_01_icn_kovant_region"), GameModeCog::MODE_REGION};
}

void AddColumnTabs(ReactiveViewLayer::ViewElement& column) {
  using ReactiveViewLayer::ViewContext;
  for (const HUDScreen* screen : HUDScreen::All()) {
    // Screens without a text get no tab here. Their buttons must already be in the prefab, because
    // ComponentDidMount() looks up a button for each screen and uses it without a null check.
    if (screen->text.empty()) continue;
    // The tab carries the name of the screen, which is how Button() finds it later.
    auto tab = column.Add(ViewContext::Prefab(std::string(screen->name), "UI/SharedComponents/HUD/SectorTab"));
    tab->Add(ViewContext::Bind("Face/Icon", ViewContext::GOP().SetSpriteName(screen->icon)));
    tab->Add(ViewContext::Bind("Face/Label", ViewContext::GOP().SetLabelText(screen->text)));
  }
}

// Set at each mount, so the view mounted last is the one that Instance() returns.
engine::Ref<SectorHUDButtons> sectorButtons;

}  // namespace

SectorHUDButtons* SectorHUDButtons::Instance() { return sectorButtons.Get(); }

static constexpr const char* kAnchors[] = {"TopRightAnchor", "LeftAnchor/Column", "BottomLeftAnchor",
                                           "BottomRightAnchor"};

// Searches the anchors in the order of kAnchors and returns the first match, so a name should not
// occur under two of them. The anchors themselves are not checked for null and must exist in the
// prefab.
SceneObject* SectorHUDButtons::Button(std::string_view name) const {
  for (const char* anchor : kAnchors) {
    if (SceneObject* button = Find(anchor)->Find(name)) return button;
  }
  return nullptr;
}

// ---- Rendering

// Renders the column of buttons, the badge of the player's alliance, and a hint if the player can join a raid.
ReactiveViewLayer::ElementPtr SectorHUDButtons::Render() {
  constexpr int kBadgeWidth = 62;
  const std::int64_t aid = AllianceUtils::LocalAID();
  auto root = GetComponentRoot();
  AddColumnTabs(*root->Add(Bind("LeftAnchor/Column")));
  auto face = root->Add(Bind("BottomRightAnchor/AllianceInfoButton/Face"));
  // An alliance id of 0 means that the player has no alliance. The faction icon set in
  // ComponentDidMount() then shows in place of the badge.
  face->Add(Bind("Icon", GOP().SetIsRendering(aid == 0)));
  if (aid != 0) face->Add(AllianceBadgeView::Element({.aid = aid, .width = kBadgeWidth}));

  const bool isUnlocked = AvEUtils::IsFeatureUnlocked();
  const StyleGuideConfig* style = StyleGuideConfig::Instance();
  const bool wantsHint =
      AvEUtils::ShouldShowJoinHint() && !MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::WindowHeader);
  auto islandsButton = root->Add(Bind("BottomRightAnchor/AvEButton"));
  auto icon = GOP();
  // Without a style guide the shader is left unset, and the lock sprite alone tells that the
  // islands are locked.
  if (style) icon.SetSpriteShader(isUnlocked ? style->BlendColored : style->BlendColoredGreyscale);
  islandsButton->Add(Bind("Face/Icon", std::move(icon)));
  islandsButton->Add(Bind("LockSprite", GOP().SetIsRendering(!isUnlocked)));
  // The hint has a button of its own, so it is deactivated instead of merely not rendered. Its tap
  // runs the same checks as a tap on the islands button, which requires an entry named "AvEButton"
  // among the screens.
  islandsButton->Add(Bind("JoinHint", GOP().SetActive(wantsHint)))->Add(Bind("Button", GOP().SetOnClick([] {
    AudioClick::Play();
    OpenScreen(*HUDScreen::Find("AvEButton"));
  })));
  return root;
}

void SectorHUDButtons::ComponentDidMount() {
  sectorButtons = this;
  Listen(AllianceStore::Instance().onChanged, &SectorHUDButtons::OnAllianceChanged);
  for (const HUDScreen* screen : HUDScreen::All()) {
    SceneObject* button = Button(screen->name);
    // The handler keeps the pointer to the screen, so the entries of HUDScreen::All() must live at
    // least as long as the buttons.
    toolkit::Listener::Get(*button).onClick += AudioClick::Add([screen](SceneObject*) { OpenScreen(*screen); });
    if (screen->name != "DailyObjectives") StyleGuide::AddButtonOffset(button, button->Find("Face"));
  }
  AttachJewels();
  const auto corner = Find("BottomRightAnchor");
  corner->Find("AllianceInfoButton/Face/Icon")->Get<toolkit::Sprite>()->SetSpriteName(StyleGuide::GetFactionSprite());
  corner->Find("RalliesButton/Face/Icon")->Get<toolkit::Sprite>()->SetSpriteName(StyleGuide::GetFactionRallySprite());

  SceneObject* homeButton = corner->Find("ViewBase");
  homeButton->Find("ModeSprite")->Get<toolkit::Sprite>()->SetSpriteName(HomeButtonOf(props->HomeButtonType).icon);
  StyleGuide::AddButtonOffset(homeButton, homeButton->Find("ModeSprite"));
  // Placed once, because the home button keeps its corner while its neighbours move in
  // UpdateFromProps().
  homeButton->SetLocalPosition(SectorHUDConfig::Instance().Slot0);
  toolkit::Listener::Get(*homeButton).onClick += AudioClick::Add({this, &SectorHUDButtons::OnBaseToggle});
  UpdateFromProps();
}

void SectorHUDButtons::AttachJewels() const {
  for (const HUDScreen* screen : HUDScreen::All()) {
    if (!screen->badge) continue;
    // Buttons without a text get a jewel of 28 units, the labelled tabs of the column one of 30.
    const int size = screen->text.empty() ? 28 : 30;
    NotificationJewel::CreateAndAttachTo(*Button(screen->name), *screen->badge, screen->badgeDepth, screen->badgeX,
                                         screen->badgeY, size);
  }
  // The home button announces claimable quests just while the player is on the map.
  if (!props->InitFromWorld) return;
  NotificationJewel::CreateAndAttachTo(*Button("ViewBase"), NotificationJewel::DisplayValue::QuestClaimable,
                                       /*depthOffset=*/1, /*x=*/45, /*y=*/35, /*size=*/30);
}

// Measures the outer anchors from the edges of the screen. With a left edge of -500 and a bottom
// of -375, the lower left anchor lands at (-436, -322). The column is a child of LeftAnchor, so
// its offset adds to the 94 there: 94 + 106 = 200 normally, 94 - 6 = 88 on islands.
void SectorHUDButtons::PlaceAnchors() {
  // Below the player's portrait and builders, with room for seven buttons; on islands, below the panel with the bosses.
  const float columnTop = AvEUtils::IsModeActive() ? -6 : 106;
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const float left = screen.LeftWithSafeZone();
  const float right = screen.RightWithSafeZone();
  Find("BottomLeftAnchor")->SetLocalPosition({left + 64, screen.Bottom() + 53, 0});
  Find("LeftAnchor")->SetLocalPosition({left + 122, 94, 0});
  Find("LeftAnchor/Column")->SetLocalPosition({0, columnTop, 0});
  Find("BottomRightAnchor")->SetLocalPosition({right - 2, screen.Bottom() + 102, 0});
  Find("TopRightAnchor")->SetLocalPosition({right, screen.Top(), 0});
}

// Positions all parts, and shows or hides them. Hidden ones are deactivated, because they would still take taps.
void SectorHUDButtons::UpdateFromProps() {
  PlaceAnchors();
  for (const HUDScreen* screen : HUDScreen::All()) {
    Button(screen->name)->SetActive(IsShown(*screen, props->InitFromWorld));
  }

  const SectorHUDConfig& slots = SectorHUDConfig::Instance();
  // The loop above must have run already, because the slots depend on whether the islands button
  // is active. If it is, the islands, alliance and rallies buttons take slots 1, 2 and 3. If not,
  // alliance and rallies move up to slots 1 and 2, at x -165 and -275, and leave no gap next to
  // the home button.
  SceneObject* islandsButton = Button("AvEButton");
  islandsButton->SetLocalPosition(slots.Slot1);
  Button("AllianceInfoButton")->SetLocalPosition(islandsButton->IsActive() ? slots.Slot2 : slots.Slot1);
  Button("RalliesButton")->SetLocalPosition(islandsButton->IsActive() ? slots.Slot3 : slots.Slot2);
  const MenuState& menu = *MenuStore::Instance().GetState();
  using Part = HUDVisibilityFlags;
  const bool showsHome = menu.IsFlagSet(Part::ViewBaseOrWorld);
  Find("BottomRightAnchor/ViewBase")->SetActive(showsHome);
  Find("BottomBarBackground")->SetActive(showsHome && NUEUtils::IsNUEOnRails() && menu.IsFlagSet(Part::NUEBaseWorldBG));
  // The bar appears as soon as one of these flags is set. BuildUI counts only in the base.
  Find("LeftBarBackground")
      ->SetActive(IsAnySet(menu, Part::Store, Part::QuestsButton, Part::CommandersButton, Part::AvEOverviewButton,
                           Part::AvEBuffsButton, Part::AvEDeckButton, Part::LogButton) ||
                  (!props->InitFromWorld && menu.IsFlagSet(Part::BuildUI)));
  using Currency = HUDCurrencyFlags;
  const bool showsCurrency = IsAnySet(menu, Currency::HC, Currency::PvP, Currency::SC, Currency::PvE, Part::Settings);
  // The Currency flag alone is not enough: at least one counter or the settings must be visible
  // too, or the background would stand there empty.
  Find("PlayerCurrencyBackground")->SetActive(menu.IsFlagSet(Part::Currency) && showsCurrency);
}

void SectorHUDButtons::OnBaseToggle(SceneObject*) {
  // The tutorial blocks the two directions separately, so the element follows from where the
  // player is now.
  const GameElement element = props->InitFromWorld ? GameElement::TO_REGION : GameElement::TO_WORLD;
  if (FeatureBlockerManager::Instance().IsElementDisabled(element)) return;
  if (props->HomeButtonType == HomeButtonType::Campaign) {
    return ReactiveViewLayer::Dispatcher::Dispatch(ShowCampaignCombatMenu());
  }
  // Copies the mode instead of capturing this, so the callback does not depend on the view still
  // existing when it runs. The mode is a view of one of the MODE_ constants.
  const auto onLeave = [mode = HomeButtonOf(props->HomeButtonType).mode] {
    GameModeCog::GetInstance()->TransitionTo(mode);
  };
  CombatUIWindow::ConfirmLeaving(onLeave, CombatUIWindow::Destination::Home);
}
