#pragma once

#include <memory>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

inline constexpr float kPhysicsStep = 0.02f;  // seconds from one physics notice to the next

enum class ForceMode { Force, Acceleration, Impulse, VelocityChange };  // the latter two at once, not over a step

// Lets its object fall, tumble and come to rest, as a light thing does. It has the form of the colliders on the object
// and below it, and bumps into other bodies and into the colliders of the scene, which do not give way. While all
// bodies sleep, nothing is worked out.
class Rigidbody : public Component {
 public:
  float mass = 1;                   // as it is when the body is switched on
  float drag = 0, angularDrag = 0;  // the share of its speed that it loses in a second
  bool useGravity = true;
  Action<> onCollisionEnter, onCollisionExit;  // for each thing that it touches, when that begins and ends

  Rigidbody();
  ~Rigidbody() override;

  // Turns are in radians a second, about an axis as long.
  Vector3 Velocity() const;
  Vector3 AngularVelocity() const;
  void SetVelocity(const Vector3& velocity);
  void SetAngularVelocity(const Vector3& velocity);

  // What pushes it wakes it.
  void AddForce(const Vector3& force, ForceMode mode = ForceMode::Force);
  void AddForceAtPosition(const Vector3& force, const Vector3& position, ForceMode mode = ForceMode::Force);
  void AddRelativeTorque(const Vector3& torque, ForceMode mode = ForceMode::Force);  // about its own axes

  bool IsSleeping() const;
  void Sleep();  // it stands still until it is pushed
  void WakeUp();

  void Remember(MadeState& made) override;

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
