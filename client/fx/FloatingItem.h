#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
}
namespace toolkit {
class Label;
class Sprite;
}  // namespace toolkit

// A text or a panel that FloatingTextManager shows. Texts are pooled, panels are destroyed at the end.
class FloatingItem {
 public:
  using Vector3 = engine::Vector3;
  static constexpr int STANDARD_BUFFER = 16, STANDARD_WIDTH = 660;
  static constexpr float LABEL_BACKING_FULL_OPACITY = 0.9f, EDGE_BUFFER = 30;

  enum class Kind { Text, Prefab };
  FloatingItem(engine::SceneObject& object, Kind kind);

  const engine::Ref<engine::SceneObject> object;
  const Kind kind;

  void SetText(const std::string& text, const engine::Color& color, int fontSize);
  // Places the item, still invisible, over a point on the screen or in the world. `width`: the maximum width.
  void Initialize2D(const Vector3& screenPos, int width) { Begin(screenPos, /*isScreenSpace=*/true, width); }
  void Initialize(const Vector3& worldPos, int width) { Begin(worldPos, /*isScreenSpace=*/false, width); }
  void KeepOnScreen();  // moves it inside the left and right edges of the screen
  void SetAlpha(float alpha);

  // Finds the item's position on the screen, in pixels. Returns false if no camera shows the world.
  bool FindScreenPosition(Vector3& screenPoint) const;

 private:
  void Begin(const Vector3& position, bool isScreenSpace, int width);

  std::vector<engine::Ref<toolkit::Sprite>> sprites;
  std::vector<engine::Ref<toolkit::Label>> labels;
  Vector3 initialPos{0};
  bool isScreenSpace = true;
  int width = STANDARD_WIDTH;
};
