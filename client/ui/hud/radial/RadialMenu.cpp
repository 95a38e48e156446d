/*
 * Draws the ring of buttons around the selection and keeps it over its place in the world while
 * the camera moves. Rendering turns the entries in the props into a header icon and a fixed row of
 * button slots. Taps carry out nothing here: they leave as dispatched actions. Once mounted, the
 * menu can be reached through Instance and moves itself at each late update, apart from rendering.
 * If its place leaves the screen, it asks for the selection to be cleared.
 */
#include "client/ui/hud/radial/RadialMenu.h"

#include "client/fx/AudioClick.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/ui/hud/radial/RadialConfig.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Screen.h"
#include "toolkit/motion/Tweens.h"

using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

// Set while a menu is mounted and empty otherwise, so callers of Instance must expect null.
static engine::Ref<RadialMenu> radialMenu;

RadialMenu* RadialMenu::Instance() { return radialMenu.Get(); }

// The names count from 1: index 0 is "Button 1". Rendering and GetRadialButton share this
// function, so they agree on which object belongs to an entry.
static std::string ButtonName(std::size_t index) { return "Button " + std::to_string(index + 1); }

engine::SceneObject* RadialMenu::GetRadialButton(std::string_view actionName) const {
  for (std::size_t index = 0; index < props->menuItems.size(); ++index) {
    const MenuItemData& item = props->menuItems[index];
    // The position in menuItems is also the slot, because ButtonFor leaves a gap for an entry
    // without radialData instead of moving the others up.
    if (item.actionName == actionName && item.radialData && menu_) return menu_->Find(ButtonName(index));
  }
  return nullptr;
}

// ---- Rendering

ElementPtr RadialMenu::Render() {
  auto root = GetComponentRoot();
  const auto menu =
      root->Add(Prefab("Radial", "UI/SharedComponents/Widgets/ui_radialMenu_01_pre", {}, Flags::PooledUI));
  // Null means that the selection has no icon; the header is then switched off and takes no taps.
  const ElementPtr icon = HeaderIcon();
  const auto header = menu->Add(
      Bind("HeaderIconContainer", GOP().SetActive(icon != nullptr).SetOnClick(this, &RadialMenu::OnHeaderTapped)));
  if (icon) header->Add(icon);
  // Entries beyond the last button are not shown.
  const auto buttonCount = static_cast<std::size_t>(RadialConfig::Instance().MaxButtons);
  // Runs over all slots and not just the entries. With 5 buttons and 3 entries, slots 4 and 5 are
  // bound as inactive, or a pooled prefab could still show them from an earlier use.
  for (std::size_t index = 0; index < buttonCount; ++index) menu->Add(ButtonFor(index));
  return root;
}

ElementPtr RadialMenu::ButtonFor(std::size_t index) {
  const auto& items = props->menuItems;
  // The range check must come first, since index can lie past the end of items.
  if (index >= items.size() || !items[index].radialData) return Bind(ButtonName(index), GOP().SetActive(false));
  const MenuItemData& item = items[index];
  const engine::Color tint = item.enabled ? engine::Color(1) : engine::Color(0.5f, 0.5f, 0.5f, 1);
  const engine::Color frame = item.enabled ? engine::Color(1) : engine::Color(0.5f, 0.5f, 0.5f, 0.5f);
  // A disabled entry is drawn gray but keeps its click handler, so a tap on it is dispatched too,
  // and the receiver must look at the item's state.
  const auto button = Bind(
      ButtonName(index), GOP().SetActive(true).SetWidgetColor(frame).SetOnClick(this, &RadialMenu::OnItemTapped, item));
  button->Add(Bind("Icon", GOP().SetSpriteName(item.GetSpriteName(LocalPlayerUtils::Faction())).SetWidgetColor(tint)));
  button->Add(Bind("Label", GOP().SetLabelText(item.GetTitle())));
  return button;
}

namespace {

// The icon of an army; shows no level if none is given.
ElementPtr ArmyIcon(std::string_view texture, std::optional<int> level) {
  const auto icon =
      ViewContext::Prefab("ArmyGO", "UI/SharedComponents/Widgets/ui_armyIcon_01_pre", {}, ViewContext::Flags::PooledUI);
  // The container is bound even without a level, to switch it off in a pooled icon that may have
  // shown one before.
  const auto container =
      icon->Add(ViewContext::Bind("LevelContainer", ViewContext::GOP().SetActive(level.has_value())));
  if (level) {
    const auto indicator = container->Add(ViewContext::Prefab(
        "LevelIndicator", "UI/SharedComponents/UI01/LevelIndicator",
        ViewContext::GOP().SetLocalScale(RadialMenu::kLevelIndicatorScale), ViewContext::Flags::PooledUI));
    indicator->Add(ViewContext::Bind("Label", ViewContext::GOP().SetLabelText(std::to_string(*level))));
  }
  icon->Add(ViewContext::Bind("CommanderIcon", ViewContext::GOP().SetTexturePath(texture)));
  return icon;
}

// Has one overload for each kind of icon. std::visit needs them all, so a new kind in iconData
// does not compile until it is handled here.
struct HeaderIconBuilder {
  ElementPtr operator()(std::monostate) const { return nullptr; }
  ElementPtr operator()(const RadialCombatIcon&) const {
    return ViewContext::Prefab("CombatIcon", "UI/SharedComponents/Widgets/ui_combatIcon_01_pre", {},
                               ViewContext::Flags::PooledUI);
  }
  ElementPtr operator()(const RadialAllianceIcon& icon) const {
    return AllianceBadgeView::Element({.badgeId = icon.iconId, .width = 72});
  }
  ElementPtr operator()(const RadialUndefendedIcon&) const { return ArmyIcon("rdl_undefended_01", {}); }
  ElementPtr operator()(const RadialCommanderIcon& icon) const {
    const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(icon.commanderId);
    // An unknown commander gives an empty group and not null, so the header stays active and can
    // still be tapped.
    return commander ? ArmyIcon(commander->radialSpriteName, icon.level) : ViewContext::Group("MissingCommander");
  }
};

}  // namespace

ElementPtr RadialMenu::HeaderIcon() const { return std::visit(HeaderIconBuilder(), props->iconData); }

// ---- Opening and taps

void RadialMenu::ComponentDidMount() {
  radialMenu = this;
  CalloutUI::HidePointers();
  Listen(NoxTimeManager::Instance().OnLateUpdate, &RadialMenu::UpdatePosition);
  ShowIntro();
}

void RadialMenu::ComponentWillUnmount() {
  // A new menu may be mounted before the old one goes. The old one must then not clear the
  // reference to its successor.
  if (radialMenu.Get() == this) radialMenu = nullptr;
}

void RadialMenu::ComponentWillUpdate(const Properties& newProps) {
  // Here props still holds the old values. Only another selection replays the intro; new entries
  // for the same one just redraw the ring.
  if (newProps.selectionId != props->selectionId) ShowIntro();
}

void RadialMenu::ShowIntro() {
  constexpr float kIntroSeconds = 0.33f;
  if (!menu_) return;
  // Sets the starting values before the tweens, so an intro that is cut short by the next
  // selection begins again from 75% size and fully transparent. Both tweens take the same 0.33
  // seconds.
  menu_->SetLocalScale(Vector3(0.75f));
  menu_->GetOrAdd<toolkit::AlphaTween>().SetValue(0);
  toolkit::AlphaTween::Begin(*menu_, kIntroSeconds, 1);
  toolkit::ScaleTween::Begin(*menu_, kIntroSeconds, Vector3(1))->method = toolkit::Tween::Method::EaseOut;
}

void RadialMenu::OnHeaderTapped() {
  AudioClick::Play();
  Dispatcher::Dispatch(ShowSelectionDetails(), this);
}

// Takes the item by value, so it stays intact even if the dispatch leads to new props.
void RadialMenu::OnItemTapped(MenuItemData item) {
  AudioClick::Play();
  // The name is copied out first, so that the action gets both the name and a complete item, which
  // still has its own actionName.
  std::string name = item.actionName;
  Dispatcher::Dispatch(MenuItemTapped{{std::move(name), std::move(item)}}, this);
}

// ---- Position

static bool IsOnScreen(const Vector3& point) {
  // The edges count as outside: on a screen 1920 wide, x must lie strictly between 0 and 1920.
  return point.x > 0 && point.y > 0 && point.x < static_cast<float>(engine::screen::Width()) &&
         point.y < static_cast<float>(engine::screen::Height());
}

// While the camera moves by itself, the selection may leave the screen and is not cleared.
static bool IsCameraMovingByItself() {
  const auto* director = WorldCameraStore::Instance().CameraDirector();
  // Without a director the camera counts as not moving by itself, so leaving the screen clears the
  // selection.
  return director && (director->IsAutoMode() || director->IsFollowingTarget());
}

void RadialMenu::UpdatePosition() {
  if (!menu_ || !*worldCamera || !*uiCamera) return;
  const Vector3 worldPosition = props->getWorldPos();
  // Without a valid place the ring stays where it is, and wasOffScreen_ keeps its value.
  if (worldPosition == INVALID_POS) return;
  const Vector3 point = (*worldCamera)->WorldToScreen(worldPosition);
  const bool isOffScreen = !IsOnScreen(point) && !IsCameraMovingByItself();
  // Acts only on the step from on screen to off screen. For the frames in, out, out, in, out it
  // dispatches twice.
  if (isOffScreen && !wasOffScreen_) Dispatcher::Dispatch(ClearSelectionAction(), this);
  // Remembers this to clear the selection only once: the menu for moving the base stays open without a selection.
  wasOffScreen_ = isOffScreen;
  // menu_ is checked again because the dispatch above can close this menu. The depth from the
  // world camera is dropped, as only x and y matter for the place in the UI.
  if (menu_) menu_->SetPosition((*uiCamera)->ScreenToWorld({point.x, point.y, 0}));
}
