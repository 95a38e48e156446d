/*
 * Passes a component's velocities, sleep and pushes on to the Bullet body that it owns. Dynamics
 * simulates that body only between OnEnable and OnDisable. Each push first lets the body catch up
 * with its object, then wakes it, and then acts at once or during the next step, depending on the
 * mode.
 */
#include "engine/physics/Rigidbody.h"

#include "engine/physics/Dynamics.h"
#include "engine/physics/ToBullet.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(Rigidbody, Component);

Rigidbody::Rigidbody() : body_(std::make_unique<Body>()) {
  // Leads from Bullet's body back to the component and its instance id.
  body_->body.setUserPointer(this);
  body_->body.setUserIndex(InstanceId());
}

// Body is incomplete in the header, so its deletion has to be compiled here.
Rigidbody::~Rigidbody() = default;

void Rigidbody::Remember(InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(drag, angularDrag, useGravity, onCollisionEnter, onCollisionExit);
}

void Rigidbody::OnEnable() { Dynamics::Instance().Add(*this); }
void Rigidbody::OnDisable() { Dynamics::Instance().Remove(*this); }

Vector3 Rigidbody::Velocity() const { return FromBullet(body_->body.getLinearVelocity()); }
Vector3 Rigidbody::AngularVelocity() const { return FromBullet(body_->body.getAngularVelocity()); }
void Rigidbody::SetVelocity(const Vector3& velocity) { body_->body.setLinearVelocity(ToBullet(velocity)); }
void Rigidbody::SetAngularVelocity(const Vector3& velocity) { body_->body.setAngularVelocity(ToBullet(velocity)); }

bool Rigidbody::IsSleeping() const { return !body_->body.isActive(); }
// Also restarts the time that Bullet waits before it lets a still body sleep.
void Rigidbody::WakeUp() { body_->body.activate(true); }

void Rigidbody::Sleep() {
  // Without this, the old speeds would return as soon as the body wakes.
  SetVelocity(Vector3(0));
  SetAngularVelocity(Vector3(0));
  body_->body.forceActivationState(ISLAND_SLEEPING);
}

void Rigidbody::AddForce(const Vector3& force, ForceMode mode) {
  // The center of mass is read below, before AddForceAtPosition gets to do this, and must already
  // be the moved object's.
  body_->FollowObject(Owner());
  AddForceAtPosition(force, FromBullet(body_->body.getCenterOfMassPosition()), mode);
}

// Multiplies pushes that should not depend on the mass by the mass, because Bullet divides all pushes by it.
static btVector3 ScaleByMass(const Vector3& push, ForceMode mode, float mass) {
  // A velocity change of 6 at mass 2 becomes an impulse of 12, which Bullet divides by 2 to get 6
  // again.
  return ToBullet(mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange ? push * mass : push);
}

static bool IsImmediate(ForceMode mode) { return mode == ForceMode::Impulse || mode == ForceMode::VelocityChange; }

void Rigidbody::AddForceAtPosition(const Vector3& force, const Vector3& position, ForceMode mode) {
  body_->FollowObject(Owner());
  // Bullet does not wake a sleeping body when it is pushed.
  WakeUp();
  btRigidBody& body = body_->body;
  const btVector3 push = ScaleByMass(force, mode, mass);
  // Bullet expects the offset from the center of mass, along the world's axes. A zero offset
  // causes no turn.
  const btVector3 from = ToBullet(position) - body.getCenterOfMassPosition();
  if (IsImmediate(mode)) {
    body.applyImpulse(push, from);
  } else {
    body.applyForce(push, from);
  }
}

void Rigidbody::AddRelativeTorque(const Vector3& torque, ForceMode mode) {
  body_->FollowObject(Owner());
  WakeUp();
  btRigidBody& body = body_->body;
  const btVector3 turn = ScaleByMass(Owner().DirectionToWorld(torque), mode, mass);
  if (IsImmediate(mode)) {
    body.applyTorqueImpulse(turn);
  } else {
    body.applyTorque(turn);
  }
}

}  // namespace engine
