/*
 * Moves, turns and scales objects with small independent components, each of which changes only
 * its own object. Most of them take their starting state in OnStart and write a new transform in
 * each update. Some work in local space and so follow their parent, while others set world values
 * and override the parent's movement. Those that depend on the main camera look it up each frame
 * and have a fallback for when there is none.
 */
#include "client/fx/Motions.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using engine::Vector3;
using engine::random::Range;

REGISTER_CLASS(Rotate, engine::Component);
REGISTER_CLASS(RandomRotate, engine::Component);
REGISTER_CLASS(MoveCycle, engine::Component);
REGISTER_CLASS(MoveOscillate, engine::Component);
REGISTER_CLASS(RandomMovement, engine::Component);
REGISTER_CLASS(RandomTranslation, engine::Component);
REGISTER_CLASS(FaceCamera, engine::Component);
REGISTER_CLASS(LimitSize, engine::Component);
REGISTER_CLASS(SnapToFloor, engine::Component);
REGISTER_CLASS(VFXBillBoard, engine::Component);
REGISTER_CLASS(VelocityOrient, engine::Component);

void Rotate::OnStart() {
  // A zero vector has no direction and can't be normalized, so the component turns itself off
  // before its first update.
  if (Axis == Vector3(0)) return SetEnabled(false);
  axisNormalized = glm::normalize(Axis);
}

void Rotate::OnUpdate() {
  angleDegrees += DegreesPerSecond * engine::time::FrameTime();
  Owner().SetLocalRotation(engine::AngleAxis(angleDegrees, axisNormalized));
}

void RandomRotate::OnCreate() {
  const float x = Range(0.0f, AxisRangeX);
  const float y = Range(0.0f, AxisRangeY);
  const float z = Range(0.0f, AxisRangeZ);
  Owner().SetLocalRotation(Owner().LocalRotation() * engine::FromEuler({x, y, z}));
}

void MoveCycle::OnStart() { LocInitial = Owner().Position(); }

void MoveCycle::OnUpdate() {
  // The phase comes from the game clock, not from the object's start, so objects with the same
  // Frequency move in step.
  const float height = std::cos(engine::time::Game() / Frequency) * MoveAmount;
  Owner().SetPosition(LocInitial + Vector3(0, height, 0));
}

void RandomMovement::OnStart() {
  origin = Owner().LocalPosition();
  // A random start keeps copies of the same template from moving in unison.
  elapsed = Range(0.0f, 100.0f);
}

void RandomMovement::OnUpdate() {
  // The remainder also brings the random start into range: 63.5 with a Duration of 2 becomes 1.5,
  // which reads the curve at 0.75.
  elapsed = std::fmod(elapsed + engine::time::FrameTime(), Duration);
  Owner().SetLocalPosition(origin + engine::Lerp(p0, p1, Curve.At(elapsed / Duration)));
}

void RandomTranslation::StartWaiting() {
  m_waitTimer = WaitTime;
  m_currentState = State::WAIT;
}

void RandomTranslation::SetDestination() {
  const auto randomOffset = [](float range) { return Range(-range, range); };
  m_destination.x = randomOffset(RangeByAxis.x);
  m_destination.y = randomOffset(RangeByAxis.y);
  m_destination.z = randomOffset(RangeByAxis.z);
  m_currentState = State::TRANSLATING;
}

void RandomTranslation::OnUpdate() {
  const float seconds = engine::time::FrameTime();
  if (m_currentState == State::WAIT) {
    m_waitTimer -= seconds;
    // With a WaitTime of 0 this is true on the next update, so the object still rests for one
    // frame.
    if (m_waitTimer <= 0) SetDestination();
    return;
  }
  const Vector3 position = Owner().LocalPosition();
  const Vector3 toDestination = m_destination - position;
  const float step = seconds * Speed;
  const float distance = glm::length(toDestination);
  // Arrival is tested first, so the division below never sees a distance of 0, even if the random
  // point is the current position.
  if (step >= distance) {
    Owner().SetLocalPosition(m_destination);
    StartWaiting();
  } else {
    Owner().SetLocalPosition(position + toDestination * (step / distance));
  }
}

void FaceCamera::UpdateOrientation() {
  const auto axis = static_cast<int>(Orientation);
  m_forward = Vector3(0);
  // The enum lists each axis as a plus and minus pair. YMinus is 3: 3 / 2 selects y, and the odd
  // value makes it -1.
  m_forward[axis / 2] = axis % 2 == 0 ? 1.0f : -1.0f;
}

void FaceCamera::OnUpdate() {
  const engine::Camera* camera = engine::Camera::Main();
  const Vector3 direction = camera ? camera->Owner().Position() - Owner().Position() : Owner().Forward();
  Owner().SetRotation(engine::LookRotation(direction, m_forward));
}

void LimitSize::OnUpdate() {
  constexpr float kSideViewThreshold = -0.35f;  // Forward().y above which the camera looks from the side
  constexpr float kHiddenScale = 0.001f;        // at a scale of 0, text would lose its position
  const engine::Camera* camera = engine::Camera::Main();
  // Without a camera the ratio below becomes 1, which gives full size.
  const float distance = camera ? glm::distance(camera->Owner().Position(), Owner().Position()) : Distance;
  // Straight down is -1 and level is 0, so the limit is a view about 20 degrees below the horizon.
  const bool isFromSide = camera && camera->Owner().Forward().y > kSideViewThreshold;
  // At a distance of 25 with a limit of 50 the scale is 0.5, which looks as large as full size at
  // 50. Farther away it stays 1.
  const Vector3 scale(isFromSide ? kHiddenScale : std::min(distance / Distance, 1.0f));
  if (scale != Owner().LocalScale()) Owner().SetLocalScale(scale);
}

void SnapToFloor::Snap() {
  Vector3 position = Owner().Position();
  position.y = FloorHeight;
  Owner().SetPosition(position);
}

void VFXBillBoard::OnUpdate() {
  if (const auto* camera = engine::Camera::Main()) Owner().SetRotation(camera->Owner().Rotation());
}

// The rotations that turn each side to the front, in the order of OrientAxis.
static const Vector3 kRotationsToFront[] = {{0, -90, 0}, {0, 90, 0}, {90, 0, 0}, {-90, 0, 0}, {0, 0, 0}, {0, 180, 0}};

void VelocityOrient::OnStart() {
  m_previousPosition = Owner().Position();
  m_rotationOffset = engine::FromEuler(kRotationsToFront[static_cast<std::size_t>(Orient)]);
}

void VelocityOrient::OnUpdate() {
  const Vector3 position = Owner().Position();
  // Without movement there is no direction to face, so the last rotation stays.
  if (position == m_previousPosition) return;
  // The offset is on the right and so applies first: it brings the chosen side to the front, then
  // the front is turned along the path.
  Owner().SetRotation(engine::LookRotation(position - m_previousPosition) * m_rotationOffset);
  m_previousPosition = position;
}
