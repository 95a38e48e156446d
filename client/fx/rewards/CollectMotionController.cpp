/*
 * Moves an object frame by frame through the phases of a flight and reports its start and end.
 * Initialize() picks a random launch velocity and enters Fly, where the object falls, lies still,
 * is pulled towards the target, and finally closes in by a fraction of the distance per frame. On
 * arrival it snaps to the target, shrinks there if HoldDelay is set, and then notifies its
 * listeners. The phase changes at most one step per frame, and Initialize() may restart it at any
 * time.
 */
#include "client/fx/rewards/CollectMotionController.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "client/fx/rewards/Easing.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

REGISTER_CLASS(CollectMotionController, engine::Component);

void CollectMotionController::Initialize(const Target& newTarget, const Motion& motion) {
  constexpr float kUp = 90;
  SceneObject* const* followed = std::get_if<SceneObject*>(&newTarget);
  // Thrown before any field changes, so a flight in progress is not disturbed by a null target.
  if (followed && !*followed) throw std::invalid_argument("Error, null target object specified!");
  m_lerpTarget = followed ? *followed : nullptr;
  m_isFollowing = followed != nullptr;
  if (!m_isFollowing) m_lerpTargetPos = std::get<Vector3>(newTarget);
  m_motion = motion;
  HoldDelay = m_holdExpireTime = FreeFallDampen = 0;

  const float speed = engine::random::Range(motion.MinSpeed, motion.MaxSpeed);
  // Angles count from the x axis, hence the 90 for up. An AngleOffset of 90 gives 180 degrees,
  // which is left, and an AngleRange of 60 spreads by up to 30 to either side.
  const float angle = glm::radians(motion.AngleOffset + kUp + (engine::random::Value() - 0.5f) * motion.AngleRange);
  velocity = speed * Vector3(std::cos(angle), std::sin(angle), 0);
  momentum = 1;
  homing = true;
  m_phase = Phase::Fly;
  m_motionStarted = m_endEventDispatched = false;
}

void CollectMotionController::OnUpdate() {
  switch (m_phase) {
    case Phase::Fly: return Fly(engine::time::FrameTime());
    case Phase::TargetReached:
      Owner().SetLocalPosition(target);
      m_holdExpireTime = engine::time::Game() + HoldDelay;
      m_phase = HoldDelay > 0 ? Phase::Hold : Phase::MotionFinalized;
      return;
    case Phase::Hold: return Hold();
    case Phase::MotionFinalized: return DispatchEndEvent();
    default: return;
  }
}

void CollectMotionController::Fly(float seconds) {
  // Sent in the first frame of the flight and not by Initialize(), so listeners added right after
  // Initialize() still hear it.
  if (!std::exchange(m_motionStarted, true))
    engine::NotifyAll("CollectMotionController.OnMotionStart", OnMotionStart, this);
  UpdateTarget();
  Vector3 position = Owner().LocalPosition();
  // With >=, a duration of 0 still takes one frame. The remaining time turns negative, which hands
  // over to the next stage.
  if (m_motion.FreeFallDuration >= 0) {
    FreeFall(seconds, position);
  } else if (m_motion.SitDuration >= 0) {
    m_motion.SitDuration -= seconds;
  } else if (homing) {
    HomeIn(seconds, position);
  } else {
    Approach(position);
  }
  Owner().SetLocalPosition(position);
}

// If the target has been destroyed, its last position is used.
void CollectMotionController::UpdateTarget() {
  if (!m_isFollowing) target = m_lerpTargetPos + TargetOffset;
  if (!m_lerpTarget) return;
  // The target may have another parent than the reward, so its position is converted into the
  // space of the reward's parent. This is repeated each frame because either may move.
  target =
      UIHelper::LocalToLocal(m_lerpTarget->LocalPosition() + TargetOffset, *m_lerpTarget->Parent(), *Owner().Parent());
}

void CollectMotionController::FreeFall(float seconds, Vector3& position) {
  m_motion.FreeFallDuration -= seconds;
  velocity += m_motion.Gravity * seconds;
  if (FreeFallDampen > 0) {
    // With FreeFallDampen = 0.5 the factor is 0.98 per millisecond, so a frame of 16 ms keeps
    // 0.98^16, about 72% of the velocity. Gravity shrinks equally, or it would soon restore the
    // speed.
    const float dampingFactorPerMillisecond = 0.96f + 0.04f * engine::Clamp01(1 - FreeFallDampen);
    const float dampingFactor = std::pow(dampingFactorPerMillisecond, std::nearbyint(std::min(seconds, 1.f) * 1000));
    velocity *= dampingFactor;
    m_motion.Gravity *= dampingFactor;
  }
  position += velocity * seconds;
}

// The initial velocity fades out while the pull of the target grows.
void CollectMotionController::HomeIn(float seconds, Vector3& position) {
  momentum = engine::Clamp01(momentum - seconds * m_motion.VelocityFadeRate);
  const Vector3 offset = target - position;
  const float distance = glm::length(offset);
  const Vector3 pull = distance > 0 ? offset / distance * (1 - momentum) * m_motion.MaxHomingSpeed : Vector3(0);
  const Vector3 step = (velocity * momentum + pull) * seconds;
  // A step longer than the distance would overshoot and swing around the target. Once the initial
  // velocity has faded, the object lands on the target instead, and Approach() detects the arrival
  // in the next frame.
  if (momentum <= 0.01f && glm::length(step) > distance) {
    position = target;
    homing = false;
    return;
  }
  position += step;
  const float distanceLeft = glm::distance(target, position);
  if (distanceLeft < m_motion.LerpDistance) homing = false;
  if (distanceLeft >= m_motion.CaptureDistance) return;
  position = target;
  m_phase = Phase::TargetReached;
}

void CollectMotionController::Approach(Vector3& position) {
  // With the defaults, a distance of 120 becomes 60 and then 30, which is below CaptureDistance =
  // 50. The fraction is per frame, whatever the frame rate.
  position += (target - position) * m_motion.LerpSpeed;
  if (glm::distance(target, position) < m_motion.CaptureDistance) m_phase = Phase::TargetReached;
}

void CollectMotionController::Hold() {
  constexpr float kMinScale = 0.25f;
  const float secondsLeft = m_holdExpireTime - engine::time::Game();
  Owner().SetLocalScale(Vector3(Easing::CubicEaseOut(secondsLeft / HoldDelay, kMinScale, 1, 1)));
  if (secondsLeft <= 0) m_phase = Phase::MotionFinalized;
}

// Clears the listeners first, because one of them may start another flight and listen for its end.
void CollectMotionController::DispatchEndEvent() {
  // Set before the listeners run: if one of them calls Initialize(), its Fly phase must not be
  // overwritten afterwards.
  m_phase = Phase::EndEventDispatched;
  if (std::exchange(m_endEventDispatched, true)) return;
  const auto listeners = std::exchange(OnDestinationReached, {});
  engine::NotifyAll("CollectMotionController.OnDestinationReached", listeners, this);
}
