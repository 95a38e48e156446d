#pragma once

#include <memory>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

inline constexpr float kPhysicsStepSeconds = 0.02f;

// Impulses and velocity changes act immediately, the others during the next physics step.
enum class ForceMode { Force, Acceleration, Impulse, VelocityChange };

// Lets its object fall, tumble and come to rest. Its shape consists of the colliders on the object and its descendants.
// It collides with other bodies, and with the scene's other colliders, which it cannot push away. While all bodies
// sleep, nothing is computed.
class Rigidbody : public Component {
 public:
  float mass = 1;                   // set it before the body is enabled
  float drag = 0, angularDrag = 0;  // fraction of its speed that it loses per second
  bool useGravity = true;
  Action<> onCollisionEnter;  // called for each body or collider that it starts touching
  Action<> onCollisionExit;   // called for each that it stops touching

  Rigidbody();
  ~Rigidbody() override;

  Vector3 Velocity() const;
  Vector3 AngularVelocity() const;  // along the axis of rotation; its length is in radians per second
  void SetVelocity(const Vector3& velocity);
  void SetAngularVelocity(const Vector3& velocity);

  // Pushes the body at its center of mass. This wakes it, as do all forces.
  void AddForce(const Vector3& force, ForceMode mode = ForceMode::Force);
  void AddForceAtPosition(const Vector3& force, const Vector3& position, ForceMode mode = ForceMode::Force);
  void AddRelativeTorque(const Vector3& torque, ForceMode mode = ForceMode::Force);  // about its own axes

  bool IsSleeping() const;
  void Sleep();  // stops it until it is pushed
  void WakeUp();

  void Remember(InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&Rigidbody::mass, &Rigidbody::drag, &Rigidbody::angularDrag, &Rigidbody::useGravity>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Dynamics;
  struct Body;
  std::unique_ptr<Body> body_;
};

}  // namespace engine
