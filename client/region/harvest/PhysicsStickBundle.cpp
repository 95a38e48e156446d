/*
 * Moves a bundle through a cycle of sleep, push and rest. A push goes through WakeUp, which clears
 * the drag and the rest timer; OnUpdate then applies the bundle's own gravity, damps it near the
 * ground, and puts it back to sleep once it has been slow for long enough. The collision events
 * keep a count of touching objects, which OnUpdate uses to decide about the damping.
 */
#include "client/region/harvest/PhysicsStickBundle.h"

#include <utility>

#include "engine/core/Time.h"

REGISTER_CLASS(PhysicsStickBundle, engine::Component);

using engine::ForceMode;
using engine::Vector3;

// Scales the forces of each frame so that they act the same at any frame rate.
static float FrameRateFactor() {
  // The factor is 1 at 30 frames per second and 0.5 at 60, where it is applied twice as often.
  constexpr float kFullStrengthFrameRate = 30;
  return engine::time::FrameTime() * kFullStrengthFrameRate;
}

void PhysicsStickBundle::OnCreate() {
  m_body = &Owner().GetOrAdd<engine::Rigidbody>();
  std::vector<engine::Collider*> found;
  Owner().AppendAll(found);
  if (found.empty()) Owner().GetAllInChildren(found, engine::Inactive::Included);
  m_colliders.assign(found.begin(), found.end());
  // OnUpdate applies LocalGravity instead; with both, the bundle would fall too fast.
  m_body->useGravity = false;
  m_body->drag = m_body->angularDrag = MaxDrag;
  m_body->Sleep();
  m_body->onCollisionEnter += {this, &PhysicsStickBundle::CountCollision};
  m_body->onCollisionExit += {this, &PhysicsStickBundle::EndCollision};
}

void PhysicsStickBundle::OnStart() {
  m_origPos = Owner().LocalPosition();
  m_origRot = Owner().LocalRotation();
}

Vector3 PhysicsStickBundle::HomePosition() const {
  const engine::SceneObject* parent = Owner().Parent();
  return parent ? parent->ToWorld(m_origPos) : m_origPos;
}

void PhysicsStickBundle::SetCollidersEnabled(bool areEnabled) {
  for (const auto& collider : m_colliders) {
    if (collider) collider->SetEnabled(areEnabled);
  }
}

// ---- Pushes

void PhysicsStickBundle::ResetDrag() { m_body->drag = m_body->angularDrag = 0; }

void PhysicsStickBundle::WakeUp() {
  ResetDrag();
  // Without this, a push too weak to reach the rest speed would leave the old time standing, and
  // the next OnUpdate would put the bundle back to sleep.
  m_restTimer = 0;
  m_body->WakeUp();
}

void PhysicsStickBundle::AddForce(const Vector3& force, ForceMode mode) {
  WakeUp();
  m_body->AddForce(force, mode);
}

void PhysicsStickBundle::AddForceAtPosition(const Vector3& force, const Vector3& position, ForceMode mode) {
  WakeUp();
  m_body->AddForceAtPosition(force, position, mode);
}

void PhysicsStickBundle::AddRelativeTorque(const Vector3& torque) {
  WakeUp();
  m_body->AddRelativeTorque(torque);
}

void PhysicsStickBundle::Ignite(float dir, float startPower, float knockupPower, float forwardOffset,
                                float igniteDelay) {
  m_body->AddForceAtPosition({0, knockupPower, 0}, Owner().Position() + Owner().Forward() * forwardOffset,
                             ForceMode::Impulse);
  StartRoutine(IgniteLater(dir, startPower, igniteDelay));
}

engine::Routine PhysicsStickBundle::IgniteLater(float dir, float startPower, float delay) {
  co_await engine::Seconds(delay);
  // OnUpdate starts to push as soon as the power is not 0, so the direction is set first.
  m_thrustDir = dir;
  m_thrustPower = startPower;
}

// ---- Coming to rest

void PhysicsStickBundle::EndCollision() {
  // With nothing touching it, the bundle falls without drag.
  if (--m_collisionCount <= 0) ResetDrag();
}

void PhysicsStickBundle::ApplyDamping() {
  // Acts once per frame: at 0.01, about 55% of the speed is left after 60 frames.
  m_body->SetVelocity(m_body->Velocity() * (1 - velDamp));
  m_body->SetAngularVelocity(m_body->AngularVelocity() * (1 - aVelDamp));
  m_body->drag *= 1 + dragInc;
  m_body->angularDrag *= 1 + aDragInc;
}

void PhysicsStickBundle::OnUpdate() {
  constexpr float kRestSpeedSquared = 0.25f, kThrustGrowth = 1.05f, kNearGround = 2;
  const auto lengthSquared = [](const Vector3& vector) { return glm::dot(vector, vector); };
  // The limit is a squared speed, so rest means slower than 0.5 units per second. The timer starts
  // at the largest float, which keeps a new bundle asleep until WakeUp sets it to 0.
  m_restTimer = lengthSquared(m_body->Velocity()) < kRestSpeedSquared ? m_restTimer + engine::time::FrameTime() : 0;
  if (RespawnIfFar &&
      lengthSquared(Owner().Position() - HomePosition()) > RespawnDistanceThreshold * RespawnDistanceThreshold) {
    ResetDrag();
    m_body->SetVelocity(Vector3(0));
    m_body->SetAngularVelocity(Vector3(0));
    Owner().SetPosition(HomePosition() + Vector3(0, 1, 0));
    Owner().SetLocalRotation(m_origRot);
  }
  if (m_thrustPower != 0) {
    // Grows by 5% per frame before it is used: 10 becomes 10.5, then about 11.03.
    m_thrustPower *= kThrustGrowth;
    m_body->AddForce(Owner().Forward() * m_thrustPower * m_thrustDir * FrameRateFactor(), ForceMode::Acceleration);
  }
  if (m_restTimer < SleepTimeThresh) {
    m_body->AddForce(LocalGravity * FrameRateFactor(), ForceMode::Acceleration);
  } else {
    m_body->Sleep();
  }

  const bool isAsleep = m_body->IsSleeping();
  const bool wasAsleep = std::exchange(m_sleeping, isAsleep);
  const bool isNearSomething = Owner().Position().y < kNearGround || m_collisionCount > 1;
  if (!isAsleep && EnableDrag && isNearSomething && m_body->drag < MaxDrag) ApplyDamping();
  // Runs only in the frame in which the bundle falls asleep.
  if (!wasAsleep && isAsleep) ResetDrag();
  if (RestIndicator) RestIndicator->SetActive(isAsleep);
}
