#pragma once

#include "engine/render/Camera.h"
#include "toolkit/core/Area.h"

namespace toolkit {

// The top of a tree of widgets. It fits the size of their space, in units, to the screen: the whole reference area is
// always visible, and any further space is added at its sides, or above and below.
class Root : public Component {
 public:
  static constexpr float kReferenceWidth = 1334, kReferenceHeight = 750;

  int manualWidth = 0, manualHeight = 0;  // fixed size in units; 0: fits the screen
  Ref<engine::Camera> camera;             // shows the widgets; its orthographic size follows ActiveHeight
  // The cameras for models among the widgets, and for widgets behind all others. Either can be null.
  Ref<engine::Camera> camera3D, cameraBG;

  int ActiveWidth() const;
  int ActiveHeight() const;
  float PixelSizeAdjustment() const;  // units per pixel of the screen
  Vector4 Sides() const;              // relative to its center

  static Root* Of(const SceneObject& object);  // the nearest root on or above the object
  static void FitAll();                        // updates the cameras of all roots

  static void describe(auto& type) {
    Fields<&Root::manualWidth, &Root::manualHeight, &Root::camera, &Root::camera3D, &Root::cameraBG>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace toolkit
