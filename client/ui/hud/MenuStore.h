#pragma once

#include <optional>
#include <string>

#include "client/ui/hud/HUDFlags.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/Store.h"
#include "engine/core/Value.h"

struct SetHUDVisibilityFlags {
  HUDVisibilityFlags flags;
};
struct SetHUDCurrencyFlags {
  HUDCurrencyFlags flags;
};
// The flags that the tutorial allows.
struct SetNUEVisibilityFlags {
  HUDVisibilityFlags flags;
};
struct SetNUECurrencyFlags {
  HUDCurrencyFlags flags;
};
struct SetWindowHeaderMode {
  WindowHeaderMode mode;
  std::string title;
};
// By default, the header is empty.
struct SetHUDHeaderState {
  WindowHeaderMode mode = WindowHeaderMode::Title;
  std::string title, subtitle;
  int level = -1;  // -1: none is shown
  float alpha = 0;
  engine::Value upgradeObject;  // object whose upgrade is shown, such as a std::shared_ptr<BuildingData>
  std::optional<CTAButtonView::Properties> leftButtonProps;
  WindowHeader::Properties::RightButtonMode rightButtonMode = WindowHeader::Properties::RightButtonMode::Close;
};
struct ToggleHudAction {  // shows or hides the whole HUD
  bool bVisible;
};

struct ShowCampaignCombatMenu {};  // asks whether to leave the battle for the campaign

// The player has tapped a currency to learn more about it, or to get more of it.
struct HUDCurrencyTapped {
  HUDCurrencyType currencyType;
  std::string resourceId;
};
// For animations in which currency flies to its counter: the counters wait `delay` seconds before they show the next
// change. `force`: the wait begins now, not with the change.
struct SetHUDCurrencyAnimationDelay {
  float delay = 0;
  HUDCurrencyFlags flags = HUDCurrencyFlags::None;
  bool force = false;
};
struct SetHUDCurrencyValue {  // shows this value on the counters until the next change
  int value;
};

// Which parts of the HUD are visible, and what the header says.
struct MenuState {
  std::optional<CTAButtonView::Properties> LeftButtonProps;
  WindowHeader::Properties::RightButtonMode RightButtonMode = WindowHeader::Properties::RightButtonMode::Close;
  // Requested by the current mode or screen. The tutorial can restrict it, so use IsFlagSet to learn what is visible.
  ::HUDVisibilityFlags HUDVisibilityFlags = ::HUDVisibilityFlags::Default;
  ::HUDCurrencyFlags HUDCurrencyFlags = ::HUDCurrencyFlags::Default;
  ::HUDVisibilityFlags NUEVisibilityFlags = ::HUDVisibilityFlags::Default;  // Default: allows everything
  ::HUDCurrencyFlags NUECurrencyFlags = ::HUDCurrencyFlags::Default;
  std::string HeaderTitle, HeaderSubtitle;
  WindowHeaderMode HeaderMode = WindowHeaderMode::Title;
  int HeaderLevel = -1;
  float HeaderAlpha = 1;
  engine::Value UpgradeObject;

  // Whether the screen requests, and the tutorial allows, any of these parts.
  bool IsFlagSet(::HUDVisibilityFlags flag) const;
  bool IsFlagSet(::HUDCurrencyFlags flag) const;
};

// Screens, modes and the tutorial change this state with the actions above, and the HUD displays it. The store also
// carries out what the player chooses in menus on the map.
class MenuStore : public ReactiveViewLayer::Store<MenuStore, MenuState> {
 public:
  MenuStore();

 private:
  void OnVisibilityFlags(const SetHUDVisibilityFlags& action);
  void OnCurrencyFlags(const SetHUDCurrencyFlags& action);
  void OnAllowedVisibilityFlags(const SetNUEVisibilityFlags& action);
  void OnAllowedCurrencyFlags(const SetNUECurrencyFlags& action);
  void OnHeaderMode(const SetWindowHeaderMode& action);
  void OnHeaderState(const SetHUDHeaderState& action);
  void OnToggleHud(const ToggleHudAction& action);
  void OnCurrencyTapped(const HUDCurrencyTapped& action);
  template <auto field>
  void Change(auto value);
  void ListenToMap();
};
