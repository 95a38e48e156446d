#pragma once

#include "engine/scene/Component.h"

// Makes its object bob and sway around its parent's position while the game is not paused.
class VFXBobController : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  bool RandomizeOffset = false;   // sets a random TemporalOffset each time it is enabled
  float TemporalOffset = 0;       // phase offset in seconds
  float Period = 1;               // despite the name, the speed in radians per second
  float Magnitude = 1;            // maximum distance up and down
  Vector3 RotationMultiplier{0};  // maximum angle around each axis, in degrees

  // The current offset and rotation, for code that moves an object itself.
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
  void OnDisable() override;  // resets position and rotation

 private:
  void OnUpdate() override;
};
