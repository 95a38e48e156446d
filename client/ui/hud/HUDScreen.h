#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "client/ui/hud/HUDFlags.h"
#include "client/ui/hud/NotificationJewel.h"

enum class GameElement;

// A button of the HUD, and the screen that it opens. To add one, define it in the file of the screen:
//
//   const HUDScreen log({.name = "OrderBoard", .icon = "pic_log", .text = "ID_LOG_TITLE", .order = 60,
//                        .open = &LogPopupControllerView::Open});
//
// It appears in the column at the left edge. Only the round buttons in the corners have positions of their own, in the
// template of the SectorHUDButtons.
struct HUDButton {
  enum class Place { Anywhere, Base, World };

  std::string_view name{};          // name of the button's object
  std::string_view icon{}, text{};  // shown in the column; empty for round buttons
  int order = 0;                    // sort key in the column; the lowest is at the top
  // The part of the HUD with which the button is shown and hidden.
  HUDVisibilityFlags flag = HUDVisibilityFlags::Other;
  std::string_view feature{};            // feature that the backend can switch off; may be empty
  std::optional<GameElement> element{};  // element that the tutorial can block
  Place place = Place::Anywhere;
  bool (*isWanted)() = nullptr;  // null: always
  bool waitsForSurfaces = true;  // ignores taps while a celebration is about to appear
  std::optional<NotificationJewel::DisplayValue> badge{};
  int badgeX = 87, badgeY = 35;  // from the button's center
  int badgeDepth = 1;            // depth relative to the button
  void (*open)() = nullptr;
};

struct HUDScreen : HUDButton {
  using List = std::vector<const HUDScreen*>;

  explicit HUDScreen(const HUDButton& button);
  ~HUDScreen();
  HUDScreen(const HUDScreen&) = delete;
  HUDScreen& operator=(const HUDScreen&) = delete;

  static const List& All();                             // sorted by `order`
  static const HUDScreen* Find(std::string_view name);  // null if there is none
};
