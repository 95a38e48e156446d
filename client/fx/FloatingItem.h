#pragma once

#include <vector>

#include "engine/anim/Curve.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
}
namespace toolkit {
class Label;
class Sprite;
}  // namespace toolkit

// Something that floats over the screen: a text of a pool, or a panel that ends with it.
class FloatingItem {
 public:
  using Vector3 = engine::Vector3;
  static constexpr int STANDARD_BUFFER = 16, STANDARD_WIDTH = 660;
  static constexpr float LABEL_BACKING_FULL_OPACITY = 1, EDGE_BUFFER = 30;

  enum class Kind { Text, Prefab };
  FloatingItem(engine::SceneObject& object, Kind kind);

  const engine::Ref<engine::SceneObject> object;
  const Kind kind;

  void SetText(const std::string& text, const engine::Color& color, int fontSize);
  // Begins unseen, over a point of the screen or of the world; so wide.
  void Initialize2D(const Vector3& screenPos, int width) { Begin(screenPos, true, width); }
  void Initialize(const Vector3& worldPos, int width) { Begin(worldPos, false, width); }
  void KeepOnScreen();  // not beyond its left or right edge
  void KeepClear(float seconds);  // of other notices, and of what one may want to tap, while it is there
  void StandBeside(const Vector3& tip);  // of an arrow, in pixels: it would hide what that points at
  void SetAlpha(float alpha);

  // Where it is over, in pixels; false when nobody sees the world.
  bool FindPlace(Vector3& screenPoint) const;
  bool CoversOnScreen(const FloatingItem& other) const {  // both at the same place of the screen, not of the world
    return isScreenSpace && other.isScreenSpace && initialPos == other.initialPos;
  }

  bool isReplaced = false;  // another has taken its place: it ends at once

 private:
  void Begin(const Vector3& place, bool isScreenSpace, int width);

  std::vector<engine::Ref<toolkit::Sprite>> sprites;
  std::vector<engine::Ref<toolkit::Label>> labels;
  Vector3 initialPos{0}, aside{0};
  bool isScreenSpace = true;
  int width = STANDARD_WIDTH;
};
