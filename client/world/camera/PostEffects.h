#pragma once

#include <vector>

#include "engine/core/Math.h"

// Shakes a camera. Shakes add up, and each fades out during its LifeTime.
class PostEffects {
 public:
  struct Shake {
    engine::Vector3 Axis{0};  // relative speed of the swing around each axis; only y has an effect
    float Frequency = 0;
    float Amplitude = 0;          // in degrees
    float LifeTime = 0;           // seconds in total
    float Timeout = 0;            // seconds left
    engine::Vector3 m_angles{0};  // phase of the swing in radians
  };

  void addShake(const engine::Vector3& axis, float frequency, float amplitude, float seconds) {
    m_shakes.push_back({axis, frequency, amplitude, seconds, seconds});
  }
  // Returns the camera's rotation by all shakes in this frame, as Euler angles.
  engine::Vector3 update(float frameTime);

 private:
  std::vector<Shake> m_shakes;
};
