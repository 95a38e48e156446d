/*
 * Once at the start, varies the durations of spins and fades and the rotation and scale of the
 * spin groups, within limits read from CurveManager.
 */
#include "client/economy/crafting/CraftAnimationRandomizer.h"

#include "client/fx/CurveManager.h"
#include "engine/core/Random.h"

REGISTER_CLASS(CraftAnimationRandomizer, engine::Component);

void CraftAnimationRandomizer::OnStart() {
  using engine::random::Range;
  const CurveManager& curves = CurveManager::Instance();
  float index = 0;
  for (const auto& tween : RotationTweens) {
    const engine::Vector2 variance = curves.cr_SpinDurationVariance;
    // The first tween gets exactly the minimum, as its index is 0. With a minimum of 2, 0.5 per
    // index and a variance of 0.8 to 1.2, the third lasts 2.8 to 3.2.
    tween->duration =
        curves.cr_MinSpinDuration + curves.cr_SpinDurationPerIndex * index++ * Range(variance.x, variance.y);
  }
  index = 0;
  for (const auto& tween : AlphaTweens) {
    const engine::Vector2 variance = curves.cr_AlphaDurationVariance;
    tween->duration =
        curves.cr_MinAlphaDuration + curves.cr_AlphaDurationPerIndex * index++ * Range(variance.x, variance.y);
    // Keeps fades out of step even where their durations are equal.
    tween->delay = Range(0.0f, 2.0f);
  }
  const float turn = curves.cr_SpinGroupRotationVariance, size = curves.cr_SpinGroupScaleVariance;
  for (const auto& group : SpinGroups) {
    engine::Vector3 angles = engine::ToEuler(group->LocalRotation());
    for (int axis = 0; axis < 3; ++axis) angles[axis] += Range(-turn, turn);
    group->SetLocalRotation(engine::FromEuler(angles));
    // One factor serves all axes, which keeps the proportions; a variance of 0.1 gives 0.9 to 1.1
    // times the base.
    group->SetLocalScale(engine::Vector3(curves.cr_SpinGroupScaleBase * (1 + Range(-size, size))));
  }
}
