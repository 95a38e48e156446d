#pragma once

#include <limits>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/SceneObject.h"

// A light thing on the pile of a harvester: it falls in its own way, soon comes to rest, and lies still until something
// pushes it.
class PhysicsStickBundle : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  float velDamp = 0.01f, aVelDamp = 0.01f;  // the share of its speed that a frame near the ground takes
  float dragInc = 0.2f, aDragInc = 0.2f;    // by which its drag grows then
  engine::Ref<engine::SceneObject> RestIndicator;  // seen while it sleeps; may be left out
  Vector3 LocalGravity{0, -9.8f, 0};
  float SleepTimeThresh = 1;  // seconds
  bool RespawnIfFar = false;  // it comes back from further away than this
  float RespawnDistanceThreshold = 10;
  float MaxDrag = 100;

  bool EnableDrag = true;
  engine::Rigidbody* Rigidbody() const { return m_body.Get(); }

  // Each of these wakes it.
  void AddForce(const Vector3& force, engine::ForceMode mode);
  void AddForceAtPosition(const Vector3& force, const Vector3& position, engine::ForceMode mode);
  void AddRelativeTorque(const Vector3& torque);
  void WakeUp();
  void ResetDrag();
  void EnableColliders() { SwitchColliders(true); }
  void DisableColliders() { SwitchColliders(false); }
  // It is pushed up once, and after a while flies off faster and faster.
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
  void SwitchColliders(bool areOn);
  void Slow();
  void CountCollision() { ++m_collisionCount; }
  void EndCollision();
  engine::Routine IgniteLater(float dir, float startPower, float delay);

  engine::Ref<engine::Rigidbody> m_body;
  std::vector<engine::Ref<engine::Collider>> m_colliders;  // its own, or else those below
  int m_collisionCount = 0;                               // things that it touches
  bool m_sleeping = true;
  Vector3 HomePlace() const;

  Vector3 m_origPos{0};  // below its parent, which may be moved
  engine::Quaternion m_origRot = engine::kNoRotation;
  float m_restTimer = std::numeric_limits<float>::max();  // seconds that it has been slow
  float m_thrustPower = 0, m_thrustDir = 1;               // no power: it does not fly
};
