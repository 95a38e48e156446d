#pragma once

#include "engine/render/Camera.h"
#include "toolkit/core/Area.h"

namespace toolkit {

// The top of a tree of widgets. It keeps the size of their space, in units, as the screen changes: the whole of the
// reference area always fits, and what the screen has beyond that is added at its sides, or above and below.
class Root : public Component {
 public:
  static constexpr float kReferenceWidth = 1334, kReferenceHeight = 750;

  int manualWidth = 0, manualHeight = 0;  // another size; 0: what fits the screen
  Ref<engine::Camera> camera;             // that sees the widgets: its height follows
  // Likewise, if there are any: what sees models among the widgets, and what sees widgets behind all others.
  Ref<engine::Camera> camera3D, cameraBG;

  int ActiveWidth() const;
  int ActiveHeight() const;
  float PixelSizeAdjustment() const;      // units per pixel of the screen
  Vector4 Sides() const;                  // around its middle

  static Root* Of(const SceneObject& object);  // the nearest on or above it
  static void FitAll();                        // before widgets take their places

  static void describe(auto& type) {
    Fields<&Root::manualWidth, &Root::manualHeight, &Root::camera, &Root::camera3D, &Root::cameraBG>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace toolkit
