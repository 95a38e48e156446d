#pragma once

#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

// Shows that a control point helps its sacred site: its objects fade in and out, and so does a light on the Kovant
// side.
class vfx_ss_buffController : public engine::Component {
 public:
  bool IsBuffing = false;
  float TransitionSpeed = 1;  // fraction of the fade per second
  std::vector<engine::Ref<engine::SceneObject>> BuffObject;
  bool IsKovant = false;  // fades the objects from one end to the other
  float KovantLightFadeTime = 1;
  engine::Ref<engine::SceneObject> KovantLights;

  void SetGarrisonState(bool isBuffing, bool isInstant);

  static void describe(auto& type) {
    Fields<&vfx_ss_buffController::IsBuffing, &vfx_ss_buffController::TransitionSpeed,
           &vfx_ss_buffController::BuffObject, &vfx_ss_buffController::IsKovant,
           &vfx_ss_buffController::KovantLightFadeTime, &vfx_ss_buffController::KovantLights>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void ShowObjects(float fraction);
  void ShowLight(float fraction);  // `fraction`: progress of the light's current fade

  static constexpr float kNotFading = -1;

  std::vector<engine::Held<engine::Material>> materials_;  // materials of `BuffObject`
  engine::Held<engine::Material> light_;
  engine::Color lightTint_;
  float visibleFraction_ = 0;        // visible fraction of the objects
  float lightSeconds_ = kNotFading;  // seconds since the light began to change, or kNotFading
  bool wasBuffing_ = false, isReady_ = false;
};
