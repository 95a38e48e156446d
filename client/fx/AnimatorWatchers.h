#pragma once

#include <string>
#include <vector>

#include "engine/anim/Animator.h"

// Stand beside an Animator, and set its parameters by what it does.

// Makes one number of several truths: with three, 1/3 while the first is true, 1 while the last is. It is on its way
// there for so many seconds.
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

// Raises a flag when the animator comes to a state, for transitions that ask for it. It is taken back in the first
// state that begins so many seconds later, and when another given state ends.
class StateMachineCooldownGate : public engine::Component {
 public:
  std::string CooldownFlagName, GatedStateName, ReopenStateName;
  bool isTrigger = true;  // else the flag stays however many transitions ask for it
  float CoolDownTime = 1;

  static void describe(auto& type) {
    Fields<&StateMachineCooldownGate::CooldownFlagName, &StateMachineCooldownGate::GatedStateName,
           &StateMachineCooldownGate::ReopenStateName, &StateMachineCooldownGate::isTrigger,
           &StateMachineCooldownGate::CoolDownTime>(type);
  }

 private:
  void OnUpdate() override;
  void Raise(engine::Animator& animator, bool isUp) const;

  std::string state_;  // that the animator was last seen in
  float LastGateTime = 0;
};

// For animators with several layers: there is one only, so that it says no more than which would count.
class AnimatorLayerWeight : public engine::Component {
 public:
  std::string LayerName;
  float DesiredWeight = 0;

  static void describe(auto& type) {
    Fields<&AnimatorLayerWeight::LayerName, &AnimatorLayerWeight::DesiredWeight>(type);
  }
};
