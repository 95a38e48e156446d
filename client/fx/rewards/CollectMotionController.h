#pragma once

#include <string>
#include <variant>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// Moves a reward to its counter: it pops out, falls, lies still, flies to its target, and notifies its listeners.
// Distances are in local space of the object's parent, angles in degrees.
class CollectMotionController : public engine::Component {
 public:
  using Vector3 = engine::Vector3;
  using SceneObject = engine::SceneObject;

  // An object to follow, or a point in local space of the reward's parent.
  using Target = std::variant<SceneObject*, Vector3>;

  struct Motion {
    float FreeFallDuration = 0;        // all durations are in seconds
    float MinSpeed = 0, MaxSpeed = 0;  // units per second
    float MaxHomingSpeed = 0;
    float LerpSpeed = 0.5f;  // near the target: the fraction of the remaining distance that it covers per frame
    float VelocityFadeRate = 0;
    float AngleRange = 0;        // width of the random spread around the initial direction
    float LerpDistance = 150;    // distance from the target that counts as near
    float CaptureDistance = 50;  // distance from the target that counts as arrival
    Vector3 Gravity{0};
    float SitDuration = 0;
    float AngleOffset = 0;  // initial direction; 0: straight up, 90: to the left
  };

  enum class Phase { PreInit, Fly, TargetReached, Hold, MotionFinalized, EndEventDispatched };

  // Starts a flight at the current position, even during another flight or right after it. Throws without a target.
  void Initialize(const Target& target, const Motion& motion);

  // Set these after Initialize(), which resets HoldDelay and FreeFallDampen to 0.
  float HoldDelay = 0;       // seconds for which it stays at the target and shrinks
  float FreeFallDampen = 0;  // how strongly its fall is slowed down, from 0 to 1
  Vector3 TargetOffset{0};

  // A pooled object returns to the pool of its ItemId, or of its SpriteId if ItemId is empty.
  std::string ItemId, SpriteId;
  bool UsePool = false;

  Hux::Action<CollectMotionController*> OnMotionStart;
  Hux::Action<CollectMotionController*> OnDestinationReached;  // cleared before each call: a listener is notified once
  void DispatchEndEvent();                                     // notifies the listeners now, unless already done

 protected:
  void OnUpdate() override;

 private:
  void Fly(float seconds);
  void FreeFall(float seconds, Vector3& position);
  void HomeIn(float seconds, Vector3& position);
  void Approach(Vector3& position);
  void Hold();
  void UpdateTarget();

  Motion m_motion;
  engine::Ref<SceneObject> m_lerpTarget;
  Vector3 m_lerpTargetPos{0};  // used without a target object
  bool m_isFollowing = false;
  Vector3 target{0};  // the target's position in this frame
  Phase m_phase = Phase::PreInit;
  bool m_motionStarted = false, m_endEventDispatched = false, homing = false;
  float m_holdExpireTime = 0;
  float momentum = 1;
  Vector3 velocity{0};
};
