#pragma once

#include <limits>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/SceneObject.h"

// A light bundle on a harvester's pile: it falls with its own gravity, soon comes to rest, and stays still until
// something pushes it.
class PhysicsStickBundle : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  float velDamp = 0.01f, aVelDamp = 0.01f;         // fraction of its speed that it loses per frame near the ground
  float dragInc = 0.2f, aDragInc = 0.2f;           // fraction by which its drag grows per frame near the ground
  engine::Ref<engine::SceneObject> RestIndicator;  // shown while it sleeps; may be null
  Vector3 LocalGravity{0, -9.8f, 0};
  float SleepTimeThresh = 1;            // seconds of rest after which it sleeps
  bool RespawnIfFar = false;            // whether it returns to its start from far away
  float RespawnDistanceThreshold = 10;  // distance from its start that counts as far
  float MaxDrag = 100;

  bool EnableDrag = true;
  engine::Rigidbody* Rigidbody() const { return m_body.Get(); }
  const auto& Colliders() const { return m_colliders; }

  // Forces and torques also wake the bundle.
  void AddForce(const Vector3& force, engine::ForceMode mode);
  void AddForceAtPosition(const Vector3& force, const Vector3& position, engine::ForceMode mode);
  void AddRelativeTorque(const Vector3& torque);
  void AddRelativeTorque(float x, float y, float z) { AddRelativeTorque(Vector3(x, y, z)); }
  void WakeUp();
  void ResetDrag();
  void EnableColliders() { SetCollidersEnabled(true); }
  void DisableColliders() { SetCollidersEnabled(false); }
  // Pushes it up once, and after `igniteDelay` seconds makes it fly off, faster and faster.
  void Ignite(float dir, float startPower, float knockupPower, float forwardOffset, float igniteDelay);

  static void describe(auto& type) {
    Fields<&PhysicsStickBundle::velDamp, &PhysicsStickBundle::aVelDamp, &PhysicsStickBundle::dragInc,
           &PhysicsStickBundle::aDragInc, &PhysicsStickBundle::RestIndicator, &PhysicsStickBundle::LocalGravity,
           &PhysicsStickBundle::SleepTimeThresh, &PhysicsStickBundle::RespawnIfFar,
           &PhysicsStickBundle::RespawnDistanceThreshold, &PhysicsStickBundle::MaxDrag>(type);
  }

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  Vector3 HomePosition() const;
  void SetCollidersEnabled(bool areEnabled);
  void ApplyDamping();
  void CountCollision() { ++m_collisionCount; }
  void EndCollision();
  engine::Routine IgniteLater(float dir, float startPower, float delay);

  engine::Ref<engine::Rigidbody> m_body;
  std::vector<engine::Ref<engine::Collider>> m_colliders;  // its own; if none, its children's
  int m_collisionCount = 0;                                // number of objects that touch it
  bool m_sleeping = true;

  Vector3 m_origPos{0};  // relative to its parent, which may move
  engine::Quaternion m_origRot = engine::kNoRotation;
  float m_restTimer = std::numeric_limits<float>::max();  // seconds since it slowed down
  float m_thrustPower = 0, m_thrustDir = 1;               // power 0: not flying
};
