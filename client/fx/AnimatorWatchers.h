#pragma once

#include <string>
#include <vector>

#include "engine/anim/Animator.h"

// Components that set the parameters of the Animator on the same object, depending on its state.

// Sets a float parameter by the last boolean parameter that is true: of three, the first gives 1/3 and the third 1; 0
// if none is true. A change takes InterpTime seconds.
class CalcBlendParameter : public engine::Component {
 public:
  float InterpTime = 0;
  std::string TargetFloatParameterName;
  std::vector<std::string> InputParameters;

  static void describe(auto& type) {
    Fields<&CalcBlendParameter::InterpTime, &CalcBlendParameter::TargetFloatParameterName,
           &CalcBlendParameter::InputParameters>(type);
  }

 private:
  void OnUpdate() override;

  float TargetValue = 0, InterpTimeRemaining = 0;
};

// Sets a flag for transitions when the animator enters GatedStateName. Clears it at the first state change after
// CoolDownTime seconds, or when ReopenStateName ends.
class StateMachineCooldownGate : public engine::Component {
 public:
  // A Trigger is cleared by the transition that uses it.
  enum class ParameterType { Float = 1, Int = 3, Bool = 4, Trigger = 9 };

  std::string CooldownFlagName, GatedStateName, ReopenStateName;
  ParameterType CooldownFlagType = ParameterType::Trigger;
  float CoolDownTime = 1;

  static void describe(auto& type) {
    Fields<&StateMachineCooldownGate::CooldownFlagName, &StateMachineCooldownGate::GatedStateName,
           &StateMachineCooldownGate::ReopenStateName, &StateMachineCooldownGate::CooldownFlagType,
           &StateMachineCooldownGate::CoolDownTime>(type);
  }

 private:
  void OnUpdate() override;
  void SetCooldownFlag(engine::Animator& animator, bool isSet) const;

  std::string state_;  // the animator's state in the last frame
  float LastGateTime = 0;
};

// Has no effect, because animators have a single layer. It only lets templates keep these settings.
class AnimatorLayerWeight : public engine::Component {
 public:
  std::string LayerName;
  float DesiredWeight = 0;

  engine::Ref<engine::Animator> TargetAnimator;  // the object's own by default
  int LayerIndex = 0;

  static void describe(auto& type) {
    Fields<&AnimatorLayerWeight::LayerName, &AnimatorLayerWeight::DesiredWeight>(type);
  }

 private:
  void OnCreate() override;
};
