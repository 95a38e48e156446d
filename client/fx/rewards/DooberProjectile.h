#pragma once

#include "engine/scene/SceneObject.h"

// Throws its object, which comes to rest on level ground. Everything is in local space of its parent.
class DooberProjectile : public engine::Component {
 public:
  static constexpr float kDefaultGravity = -9.8f;

  void SetGround(float groundLevel) { m_ground = groundLevel; }
  void Fling(const engine::Vector3& velocity, float gravity = kDefaultGravity);  // works in mid-flight, too

  void PlayHitVFX() {}    // does nothing: the object brings its own effects
  void TurnOnTrail() {}   // does nothing: the object brings its own effects
  void TurnOffTrail() {}  // does nothing: the object brings its own effects

 private:
  engine::Routine Fly();

  engine::Vector3 m_velocity{0};
  float m_ground = 0, m_gravity = kDefaultGravity;
  engine::RoutineHandle m_flight;
};
