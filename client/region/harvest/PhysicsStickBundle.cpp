#include "client/region/harvest/PhysicsStickBundle.h"

#include <utility>

#include "engine/core/Time.h"

REGISTER_CLASS(PhysicsStickBundle, engine::Component);

using engine::ForceMode;
using engine::Vector3;

// Pushes of each frame are so strong that they count the same at any frame rate.
static float FrameStrength() { return engine::time::FrameTime() * 30; }

void PhysicsStickBundle::OnCreate() {
  body_ = &Owner().GetOrAdd<engine::Rigidbody>();
  std::vector<engine::Collider*> found;
  Owner().AppendAll(found);
  if (found.empty()) Owner().GetAllInChildren(found, true);
  colliders_.assign(found.begin(), found.end());
  body_->useGravity = false;
  body_->drag = body_->angularDrag = MaxDrag;
  body_->Sleep();
  body_->onCollisionEnter += {this, &PhysicsStickBundle::CountCollision};
  body_->onCollisionExit += {this, &PhysicsStickBundle::EndCollision};
}

void PhysicsStickBundle::OnStart() {
  m_origPos = Owner().LocalPosition();
  m_origRot = Owner().LocalRotation();
}

Vector3 PhysicsStickBundle::HomePlace() const {
  const engine::SceneObject* parent = Owner().Parent();
  return parent ? parent->ToWorld(m_origPos) : m_origPos;
}

void PhysicsStickBundle::SwitchColliders(bool areOn) {
  for (const auto& collider : colliders_) {
    if (collider) collider->SetEnabled(areOn);
  }
}

// ---- Pushes

void PhysicsStickBundle::ResetDrag() { body_->drag = body_->angularDrag = 0; }

void PhysicsStickBundle::WakeUp() {
  ResetDrag();
  m_restTimer = 0;
  body_->WakeUp();
}

void PhysicsStickBundle::AddForce(const Vector3& force, ForceMode mode) {
  WakeUp();
  body_->AddForce(force, mode);
}

void PhysicsStickBundle::AddForceAtPosition(const Vector3& force, const Vector3& position, ForceMode mode) {
  WakeUp();
  body_->AddForceAtPosition(force, position, mode);
}

void PhysicsStickBundle::AddRelativeTorque(const Vector3& torque) {
  WakeUp();
  body_->AddRelativeTorque(torque);
}

void PhysicsStickBundle::Ignite(float dir, float startPower, float knockupPower, float forwardOffset,
                                float igniteDelay) {
  body_->AddForceAtPosition({0, knockupPower, 0}, Owner().Position() + Owner().Forward() * forwardOffset,
                            ForceMode::Impulse);
  StartRoutine(IgniteLater(dir, startPower, igniteDelay));
}

engine::Routine PhysicsStickBundle::IgniteLater(float dir, float startPower, float delay) {
  co_await engine::Seconds(delay);
  m_thrustDir = dir;
  m_thrustPower = startPower;
}

// ---- How it comes to rest

void PhysicsStickBundle::EndCollision() {
  if (--m_collisionCount <= 0) ResetDrag();
}

void PhysicsStickBundle::Slow() {
  body_->SetVelocity(body_->Velocity() * (1 - velDamp));
  body_->SetAngularVelocity(body_->AngularVelocity() * (1 - aVelDamp));
  body_->drag *= 1 + dragInc;
  body_->angularDrag *= 1 + aDragInc;
}

void PhysicsStickBundle::OnUpdate() {
  constexpr float kSlow = 0.25f, kFaster = 1.05f, kNearGround = 2;  // the first is a square
  const auto square = [](const Vector3& length) { return glm::dot(length, length); };
  m_restTimer = square(body_->Velocity()) < kSlow ? m_restTimer + engine::time::FrameTime() : 0;
  if (RespawnIfFar &&
      square(Owner().Position() - HomePlace()) > RespawnDistanceThreshold * RespawnDistanceThreshold) {
    ResetDrag();
    body_->SetVelocity(Vector3(0));
    body_->SetAngularVelocity(Vector3(0));
    Owner().SetPosition(HomePlace() + Vector3(0, 1, 0));
    Owner().SetLocalRotation(m_origRot);
  }
  if (m_thrustPower != 0) {
    m_thrustPower *= kFaster;
    body_->AddForce(Owner().Forward() * m_thrustPower * m_thrustDir * FrameStrength(), ForceMode::Acceleration);
  }
  if (m_restTimer < SleepTimeThresh) {
    body_->AddForce(LocalGravity * FrameStrength(), ForceMode::Acceleration);
  } else {
    body_->Sleep();
  }

  const bool isAsleep = body_->IsSleeping(), wasAsleep = std::exchange(m_sleeping, isAsleep);
  const bool isNearSomething = Owner().Position().y < kNearGround || m_collisionCount > 1;
  if (!isAsleep && EnableDrag && isNearSomething && body_->drag < MaxDrag) Slow();
  if (!wasAsleep && isAsleep) ResetDrag();
  if (RestIndicator) RestIndicator->SetActive(isAsleep);
}
