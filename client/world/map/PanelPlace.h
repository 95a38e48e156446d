#pragma once

#include <vector>

#include "engine/core/Math.h"

namespace engine {
class Camera;
class SceneObject;
}  // namespace engine
namespace toolkit {
class Widget;
}

// Where a panel about a place of the map has room: below the menu around that place, else above it or beside it, on the
// screen and clear of the HUD. All of it in pixels, from the lower left.
struct PanelPlace {
  // How much the menu takes around the place, in units.
  static constexpr float kMenuAbove = 216, kMenuBelow = 88, kMenuBeside = 221;

  engine::Rect screen;              // what no notch covers
  std::vector<engine::Rect> taken;  // by the HUD
  float unit = 1;                   // the pixels of one

  static std::vector<toolkit::Widget*> PartsOfHUD();  // that are shown

  // What is free on the present screen, for something in the tree of `part`, which `eye` shows.
  static PanelPlace Now(const engine::SceneObject& part, const engine::Camera& eye);
  // Whether something around a point of the screen, of a size in units, lies below the HUD.
  static bool IsUnderHUD(engine::Vector2 place, engine::Vector2 size);
  // A name that stands over something on the map fades where the HUD covers it.
  static void FadeName(engine::SceneObject& name, engine::Vector2 place);
  // `top` is the middle of its upper edge.
  bool IsFree(engine::Vector2 top, engine::Vector2 size) const;

  // The middle of its upper edge. `usual` is how far below the place that is, where there is room.
  engine::Vector2 Find(engine::Vector2 place, engine::Vector2 size, float usual) const;

  // The same for a panel on the present screen.
  static engine::Vector2 For(const engine::SceneObject& panel, const engine::Camera& eye, engine::Vector2 place,
                             float usual);

 private:
  engine::Vector2 MoveClear(engine::Vector2 top, engine::Vector2 size) const;  // to the middle of the screen
};
