#pragma once

#include <string>
#include <variant>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// Moves what the player has won to where it is counted: it pops out, falls, lies still, flies to its target and says so.
// Distances are units of the space in which its object is placed; angles go from straight up to the left.
class CollectMotionController : public engine::Component {
 public:
  using Vector3 = engine::Vector3;
  using SceneObject = engine::SceneObject;

  // An object, which is followed, or a point of the space in which the pickup is placed.
  using Target = std::variant<SceneObject*, Vector3>;

  struct Motion {
    float FreeFallDuration = 0;  // seconds; so are all durations
    float MinSpeed = 0, MaxSpeed = 0;  // in a second
    float MaxHomingSpeed = 0;
    float LerpSpeed = 0.5f;  // the share of the rest that it makes in a frame, near the target
    float VelocityFadeRate = 0;
    float AngleRange = 0;
    float LerpDistance = 150, CaptureDistance = 50;  // where it is near, and where it has arrived
    Vector3 Gravity{0};
    float SitDuration = 0;
    float AngleOffset = 0;
  };

  enum class Phase { PreInit, Fly, TargetReached, Hold, MotionFinalized, EndEventDispatched };

  // Begins a flight from where the object is, also while another is on its way or has just ended. Throws without a
  // target.
  void Initialize(const Target& target, const Motion& motion);

  // Set after Initialize, which sets the first two to 0.
  float HoldDelay = 0;        // so long it lingers at the target, and shrinks
  float FreeFallDampen = 0;   // from 0 to 1
  Vector3 TargetOffset{0};

  // Under which of them its object goes back to a pool, if it came from one.
  std::string ItemId, SpriteId;
  bool UsePool = false;

  Hux::Action<CollectMotionController*> OnMotionStart;
  Hux::Action<CollectMotionController*> OnDestinationReached;  // each listener hears one arrival
  void DispatchEndEvent();  // now, unless this flight has had it

 protected:
  void OnUpdate() override;

 private:
  void Fly(float seconds);
  void FreeFall(float seconds, Vector3& place);
  void Home(float seconds, Vector3& place);
  void Approach(Vector3& place);
  void Hold();
  void FindTarget();

  Motion m_motion;
  engine::Ref<SceneObject> m_lerpTarget;
  Vector3 m_lerpTargetPos{0};  // when it follows nobody
  bool m_isFollowing = false;
  Vector3 target{0};  // in this frame
  Phase m_phase = Phase::PreInit;
  bool m_motionStarted = false, m_endEventDispatched = false, homing = false;
  float m_holdExpireTime = 0;
  float momentum = 1;
  Vector3 velocity{0};
};
