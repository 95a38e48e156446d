#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "client/ui/hud/HUDFlags.h"
#include "client/ui/hud/NotificationJewel.h"

enum class GameElement;

// A button of the HUD, and the screen that it opens. The family of the screen enters it, and that is all that it needs:
//
//   const HUDScreen log({.name = "OrderBoard", .icon = "pic_log", .text = "ID_LOG_TITLE", .order = 60,
//                        .open = &LogPopupControllerView::Open});
//
// It stands in the column at the left edge. Only the round buttons in the corners have a place of their own, in the
// template of the SectorHUDButtons.
struct HUDButton {
  enum class Place { Anywhere, Base, World };

  std::string_view name{};          // of its object
  std::string_view icon{}, text{};  // in the column; the round ones have none here
  int order = 0;                    // in the column, from above
  // The part of the HUD that it is, or with which it comes and goes.
  HUDVisibilityFlags flag = HUDVisibilityFlags::Other;
  std::string_view feature{};            // which the backend can switch off, if any
  std::optional<GameElement> element{};  // which the tutorial can
  Place place = Place::Anywhere;
  bool (*isWanted)() = nullptr;  // null: always
  bool (*canWait)() = nullptr;   // whether a small town folds it away behind "More"; null: never
  bool waitsForSurfaces = true;  // it does nothing while a celebration is on its way
  std::optional<NotificationJewel::DisplayValue> badge{};
  void (*open)() = nullptr;
};

struct HUDScreen : HUDButton {
  using List = std::vector<const HUDScreen*>;

  explicit HUDScreen(const HUDButton& button);
  ~HUDScreen();
  HUDScreen(const HUDScreen&) = delete;
  HUDScreen& operator=(const HUDScreen&) = delete;

  static const List& All();                             // in their order
  static const HUDScreen* Find(std::string_view name);  // null when nobody has entered it
  static bool Always() { return true; }                 // for canWait
};
