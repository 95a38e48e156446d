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
// What the tutorial allows of them.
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
// The default is a header without anything in it.
struct SetHUDHeaderState {
  WindowHeaderMode mode = WindowHeaderMode::Title;
  std::string title, subtitle;
  int level = -1;  // -1: none is shown
  float alpha = 0;
  engine::Value upgradeObject;  // what is upgraded there, such as a std::shared_ptr<BuildingData>
  std::optional<CTAButtonView::Properties> leftButtonProps;
  WindowHeader::Properties::RightButtonMode rightButtonMode = WindowHeader::Properties::RightButtonMode::Close;
};
struct ToggleHudAction {  // all of it, or nothing
  bool bVisible;
};

// The player wants to know more of a currency, or to have more of it.
struct HUDCurrencyTapped {
  HUDCurrencyType currencyType;
  std::string resourceId;
};
// For who sends the currency flying to its counter: the counters wait so many seconds before they show the next change,
// or, with `force`, begin now.
struct SetHUDCurrencyAnimationDelay {
  float delay = 0;
  HUDCurrencyFlags flags = HUDCurrencyFlags::None;
  bool force = false;
};
struct SetHUDCurrencyValue {  // what the counters show until the next change
  int value;
};

// Which parts of the HUD show, and what the header says.
struct MenuState {
  std::optional<CTAButtonView::Properties> LeftButtonProps;
  WindowHeader::Properties::RightButtonMode RightButtonMode = WindowHeader::Properties::RightButtonMode::Close;
  // As the mode or screen wants it. What shows also depends on the tutorial: ask IsFlagSet.
  ::HUDVisibilityFlags HUDVisibilityFlags = ::HUDVisibilityFlags::Default;
  ::HUDCurrencyFlags HUDCurrencyFlags = ::HUDCurrencyFlags::Default;
  ::HUDVisibilityFlags NUEVisibilityFlags = ::HUDVisibilityFlags::Default;  // Default: all is allowed
  ::HUDCurrencyFlags NUECurrencyFlags = ::HUDCurrencyFlags::Default;
  std::string HeaderTitle, HeaderSubtitle;
  WindowHeaderMode HeaderMode = WindowHeaderMode::Title;
  int HeaderLevel = -1;
  float HeaderAlpha = 1;
  engine::Value UpgradeObject;

  // Whether any of these parts shows now.
  bool IsFlagSet(::HUDVisibilityFlags flag) const;
  bool IsFlagSet(::HUDCurrencyFlags flag) const;
};

// Screens, modes and the tutorial change it by the actions above; the HUD shows it. It also does what the player taps in
// menus on the map.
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
