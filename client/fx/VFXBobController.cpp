/*
 * Lets an object bob up and down and sway on a sine of scene time. OnUpdate() overwrites the local
 * position and rotation, so the object's place has to come from its parent, and OnDisable() sets
 * both back to zero.
 */
#include "client/fx/VFXBobController.h"

#include <cmath>

#include "client/session/TimeUtils.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(VFXBobController, engine::Component);

using engine::Vector3;

// The period is a factor, so a higher value is faster: 2 gives a full cycle in about 3.14 seconds.
static float PhaseOf(float period, float temporalOffset) { return (engine::time::Scene() + temporalOffset) * period; }

Vector3 VFXBobController::CalcOffset(float period, float magnitude, float temporalOffset) {
  return {0, std::sin(PhaseOf(period, temporalOffset)) * magnitude, 0};
}

VFXBobController::Bob VFXBobController::CalcOffsetAndRotation(float period, float magnitude,
                                                              const Vector3& rotationMultiplier, float temporalOffset) {
  const float phase = PhaseOf(period, temporalOffset);
  Bob bob{{0, std::sin(phase) * magnitude, 0}, engine::kNoRotation};
  if (rotationMultiplier == Vector3(0)) return bob;
  // The three factors differ so that the axes drift out of step and the sway looks irregular. Each
  // angle stays within its multiplier.
  const Vector3 degrees = glm::sin(phase * Vector3(0.8f, 0.9f, 1.1f)) * rotationMultiplier;
  bob.rotation = engine::AngleAxis(degrees.x, {1, 0, 0}) * engine::AngleAxis(degrees.y, {0, 1, 0}) *
                 engine::AngleAxis(degrees.z, {0, 0, 1});
  return bob;
}

void VFXBobController::OnEnable() {
  // Objects enabled together thus do not move in unison.
  if (RandomizeOffset) TemporalOffset = engine::random::Range(0.f, 10.f);
}

void VFXBobController::OnUpdate() {
  if (TimeUtils::IsPaused()) return;
  const Bob bob = CalcOffsetAndRotation(Period, Magnitude, RotationMultiplier, TemporalOffset);
  Owner().SetLocalPosition(bob.offset);
  Owner().SetLocalRotation(bob.rotation);
}

void VFXBobController::OnDisable() {
  Owner().SetLocalPosition(Vector3(0));
  Owner().SetLocalRotation(engine::kNoRotation);
}
