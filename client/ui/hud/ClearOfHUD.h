#pragma once

#include "toolkit/core/Layout.h"
#include "toolkit/core/Root.h"

// Keeps buttons and descriptions that follow something on the map inside the area that the HUD leaves free, for as long
// as what they follow is in the window. Something else has to set the position of its object in every late update.
class ClearOfHUD : public toolkit::Layout {
 public:
  enum class Kind {
    Menu,         // the buttons around what is selected
    Description,  // below the menu, or above it where there is no room below
    Placement,    // the buttons over a building that is being placed: always in the window while the tutorial speaks
  };
  Kind kind = Kind::Menu;

  // Returns the left, bottom, right and top side of the free area.
  static engine::Vector4 FreeArea(const toolkit::Root& screen);

  void Remember(engine::InitialState& initialState) override;
  static void describe(auto& type) { type.field("kind", &ClearOfHUD::kind).main(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void LayOut() override;

 private:
  static ClearOfHUD* Find(Kind kind);  // null if none is shown
  bool IsInUse() const;
  engine::Vector4 SidesOn(const toolkit::Root& screen) const;  // as if it had not been moved
  void MoveBy(engine::Vector2 offset);                         // from its original position

  bool isInPlace_ = true;           // false after LayOut has moved it
  engine::Vector2 childOffset_{0};  // how far its children have been moved
};
