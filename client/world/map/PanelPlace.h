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

// Finds room for a panel about a position on the map: below the menu around that position, or else above or beside it,
// on the screen and clear of the HUD. Unless noted otherwise, values are in pixels, with the origin at the lower left.
struct PanelPlace {
  // The space that the menu takes around the position, in UI units.
  static constexpr float kMenuAbove = 216, kMenuBelow = 88, kMenuBeside = 221;

  engine::Rect screen;              // usable area, without notches
  std::vector<engine::Rect> taken;  // parts of the HUD
  float unit = 1;                   // pixels per UI unit

  static std::vector<toolkit::Widget*> PartsOfHUD();  // only visible ones

  // Returns the free space on the current screen. `part` is any object in the tree of the widgets, `eye` their camera.
  static PanelPlace Now(const engine::SceneObject& part, const engine::Camera& eye);
  // Whether the HUD covers something of this size, in UI units, around a point of the screen.
  static bool IsUnderHUD(engine::Vector2 point, engine::Vector2 size);
  // Fades out a name on the map while the HUD covers it, and fades it in again afterwards. Call it every frame.
  static void FadeName(engine::SceneObject& name, engine::Vector2 point);
  // `top` is the center of the panel's top edge.
  bool IsFree(engine::Vector2 top, engine::Vector2 size) const;

  // Returns the center of the panel's top edge. `usual` is its preferred distance below the position.
  engine::Vector2 Find(engine::Vector2 position, engine::Vector2 size, float usual) const;

  // Does the same for a panel on the current screen.
  static engine::Vector2 For(const engine::SceneObject& panel, const engine::Camera& eye, engine::Vector2 position,
                             float usual);

 private:
  // Moves the panel sideways, towards the center of the screen, until the HUD no longer covers it.
  engine::Vector2 MoveClear(engine::Vector2 top, engine::Vector2 size) const;
};
