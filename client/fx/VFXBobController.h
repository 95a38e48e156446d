#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// Lets its object bob and sway about its place, while the game is not paused.
class VFXBobController : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  bool RandomizeOffset = false;   // each time that it is switched on
  float TemporalOffset = 0;       // seconds by which it is ahead of others
  float Period = 1;               // radians a second
  float Magnitude = 1;            // up and down
  Vector3 RotationMultiplier{0};  // degrees to each side, about each axis

  // Where such an object is now, for who moves it by himself.
  struct Bob {
    Vector3 offset;
    engine::Quaternion rotation;
  };
  static Vector3 CalcOffset(float period, float magnitude, float temporalOffset);
  static Bob CalcOffsetAndRotation(float period, float magnitude, const Vector3& rotationMultiplier,
                                   float temporalOffset);

  static void describe(auto& type) {
    Fields<&VFXBobController::RandomizeOffset, &VFXBobController::TemporalOffset, &VFXBobController::Period,
           &VFXBobController::Magnitude, &VFXBobController::RotationMultiplier>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;  // it lies at its place again

 private:
  void OnUpdate() override;
};
