#pragma once

#include "engine/anim/Curve.h"
#include "engine/scene/Component.h"

// Small movements that templates give to their objects. Angles are in degrees, times in seconds.

// Rotates its object around an axis of the parent. The object's original rotation is lost.
class Rotate : public engine::Component {
 public:
  engine::Vector3 Axis{0};
  float DegreesPerSecond = 0;

  static void describe(auto& type) { Fields<&Rotate::Axis, &Rotate::DegreesPerSecond>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  float angleDegrees = 0;
  engine::Vector3 axisNormalized{0};
};

// Adds a random rotation at the start, from 0 to the given angle around each axis.
class RandomRotate : public engine::Component {
 public:
  float AxisRangeX = 0, AxisRangeY = 0, AxisRangeZ = 0;

  static void describe(auto& type) {
    Fields<&RandomRotate::AxisRangeX, &RandomRotate::AxisRangeY, &RandomRotate::AxisRangeZ>(type);
  }

 protected:
  void OnCreate() override;
};

// Goes up and down.
class MoveCycle : public engine::Component {
 public:
  float MoveAmount = 1;  // distance from the center
  float Frequency = 1;   // despite the name, a higher value is slower: the period is 2π times this, in seconds

  static void describe(auto& type) { Fields<&MoveCycle::MoveAmount, &MoveCycle::Frequency>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Vector3 LocInitial{0};
};

// Has no effect. Templates may contain it.
class MoveOscillate : public engine::Component {};

// Moves between two points relative to its start position. Repeats the curve, beginning at a random time.
class RandomMovement : public engine::Component {
 public:
  engine::Vector3 p0{0}, p1{0};
  engine::Curve Curve = engine::Curve::Linear(0, 0, 1, 0);
  float Duration = 1;

  static void describe(auto& type) {
    Fields<&RandomMovement::p0, &RandomMovement::p1, &RandomMovement::Curve, &RandomMovement::Duration>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  float elapsed = 0;
  engine::Vector3 origin{0};
};

// Moves to random points around its parent, and pauses at each.
class RandomTranslation : public engine::Component {
 public:
  engine::Vector3 RangeByAxis{1, 0, 1};
  float Speed = 1;  // units a second
  float WaitTime = 0;

  void StartWaiting();
  void SetDestination();

  static void describe(auto& type) {
    Fields<&RandomTranslation::RangeByAxis, &RandomTranslation::Speed, &RandomTranslation::WaitTime>(type);
  }

 protected:
  void OnStart() override { SetDestination(); }
  void OnUpdate() override;

 private:
  enum class State { WAIT, TRANSLATING };

  engine::Vector3 m_destination{0};
  float m_waitTimer = 0;
  State m_currentState = State::WAIT;
};

// Turns its front to the camera. `Orientation`: the axis of the world that counts as up.
class FaceCamera : public engine::Component {
 public:
  enum class OrientationAxis { X, XMinus, Y, YMinus, Z, ZMinus };
  OrientationAxis Orientation = OrientationAxis::X;

  void UpdateOrientation();

  static void describe(auto& type) { Fields<&FaceCamera::Orientation>(type); }

 protected:
  void OnStart() override { UpdateOrientation(); }
  void OnUpdate() override;

 private:
  engine::Vector3 m_forward{0};  // despite the name, the direction that counts as up
};

// Keeps the object from looking larger when the camera is closer than `Distance`. Hides it from cameras that look from
// the side, because it is made to be seen from above.
class LimitSize : public engine::Component {
 public:
  float Distance = 50;

  static void describe(auto& type) { Fields<&LimitSize::Distance>(type); }

 protected:
  void OnUpdate() override;
};

// Keeps its object at a fixed height in the world.
class SnapToFloor : public engine::Component {
 public:
  float FloorHeight = 0.2f;

  void Snap();

  static void describe(auto& type) { Fields<&SnapToFloor::FloorHeight>(type); }

 protected:
  void OnCreate() override { Snap(); }
  void OnStart() override { Snap(); }
  void OnUpdate() override { Snap(); }
};

// Always has the same rotation as the camera.
class VFXBillBoard : public engine::Component {
 protected:
  void OnUpdate() override;
};

// Turns one of its sides in the direction of movement.
class VelocityOrient : public engine::Component {
 public:
  using OrientAxis = FaceCamera::OrientationAxis;
  OrientAxis Orient = OrientAxis::X;

  static void describe(auto& type) { Fields<&VelocityOrient::Orient>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Quaternion m_rotationOffset = engine::kNoRotation;
  engine::Vector3 m_previousPosition{0};
};
