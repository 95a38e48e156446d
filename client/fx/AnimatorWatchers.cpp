/*
 * Two of these components poll the Animator on their object each frame and write parameters back
 * to it. One turns a list of booleans into a float that moves gradually to its target, and the
 * other compares the current state with the remembered one and acts only when they differ.
 */
#include "client/fx/AnimatorWatchers.h"

#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(CalcBlendParameter, engine::Component);
REGISTER_CLASS(StateMachineCooldownGate, engine::Component);
REGISTER_CLASS(AnimatorLayerWeight, engine::Component);

using engine::Animator;

void CalcBlendParameter::OnUpdate() {
  auto* animator = Owner().Get<Animator>();
  if (!animator) return;
  float value = 0;
  // There is no early exit, so a later true input overrides an earlier one. Empty names are
  // skipped but still count in the size.
  for (std::size_t i = 0; i < InputParameters.size(); ++i) {
    const bool isTrue = !InputParameters[i].empty() && animator->Bool(InputParameters[i]);
    if (isTrue) value = static_cast<float>(i + 1) / static_cast<float>(InputParameters.size());
  }
  const float current = animator->Float(TargetFloatParameterName);
  const float seconds = engine::time::FrameTime();
  // The time restarts only when the target changes, not while the value is on its way.
  if (engine::SetIfChanged(TargetValue, value)) InterpTimeRemaining = InterpTime;
  if (current == value) return;
  // The fraction refers to the gap that is left, which makes the movement linear: with 0.5 seconds
  // left and a frame of 0.1, it is 0.2, and in the next frame 0.1 / 0.4 = 0.25. The last frame
  // uses 1 and lands exactly on the target, as does an InterpTime of 0.
  const float fraction = InterpTimeRemaining > seconds ? seconds / InterpTimeRemaining : 1;
  InterpTimeRemaining -= seconds;
  animator->SetFloat(TargetFloatParameterName, engine::Lerp(current, value, fraction));
}

void AnimatorLayerWeight::OnCreate() { TargetAnimator = Owner().Get<Animator>(); }

void StateMachineCooldownGate::OnUpdate() {
  auto* animator = Owner().Get<Animator>();
  if (!animator || animator->State() == state_) return;
  // Here `state_` is still the state that has just ended, so this must come before the assignment
  // below.
  if (state_ == ReopenStateName && animator->Bool(CooldownFlagName)) SetCooldownFlag(*animator, /*isSet=*/false);
  state_ = animator->State();
  if (state_ == GatedStateName) {
    SetCooldownFlag(*animator, /*isSet=*/true);
    LastGateTime = engine::time::Game();
  }
  // On entering the gated state the elapsed time is 0, so a positive CoolDownTime keeps the flag
  // that was just set.
  const bool isOver = engine::time::Game() - LastGateTime >= CoolDownTime;
  if (isOver && animator->Bool(CooldownFlagName)) SetCooldownFlag(*animator, /*isSet=*/false);
}

void StateMachineCooldownGate::SetCooldownFlag(Animator& animator, bool isSet) const {
  switch (CooldownFlagType) {
    case ParameterType::Float:
    case ParameterType::Int: return animator.SetFloat(CooldownFlagName, isSet ? 1 : 0);
    case ParameterType::Bool: return animator.SetBool(CooldownFlagName, isSet);
    case ParameterType::Trigger:
      return isSet ? animator.SetTrigger(CooldownFlagName) : animator.ResetTrigger(CooldownFlagName);
  }
}
