#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/AnimationClip.h"
#include "engine/core/FieldType.h"

namespace engine {

// A numeric parameter of an animator, which describes what the character does. Its name is looked up once:
//
//   static const AnimatorParameter kMove = "Move";
//   animator->SetBool(kMove, true);
class AnimatorParameter {
 public:
  AnimatorParameter(std::string_view name);
  AnimatorParameter(const std::string& name) : AnimatorParameter(std::string_view(name)) {}
  AnimatorParameter(const char* name) : AnimatorParameter(std::string_view(name)) {}
  bool operator==(const AnimatorParameter&) const = default;
  const std::string& Name() const;

 private:
  int id_;
};

// A condition of a transition, written as "Move", "!Move", "AttackState=2", "Health<0.5" or "Speed>1".
struct AnimatorCondition {
  AnimatorParameter parameter = "";
  char relation = '!';  // one of =!<>
  float value = 0;

  bool IsTrueFor(float now) const;
};

template <>
struct FieldTypeFor<AnimatorCondition> final : MemberType<AnimatorCondition> {
  Json Write(const void* member) const override;
  bool Read(void* member, const Json& data, RefResolver* refs) const override;
};

struct AnimatorTransition {
  std::string to;
  std::vector<AnimatorCondition> when;  // all of them must hold
  bool atEnd = false;                   // waits until the clip is over
  float fade = 0;                       // seconds of blending into the new state

  static void describe(auto& type) {
    Fields<&AnimatorTransition::to, &AnimatorTransition::when, &AnimatorTransition::atEnd, &AnimatorTransition::fade>(
        type);
  }
};

struct AnimatorState {
  Held<AnimationClip> clip;
  std::string speed;   // name of the parameter that controls the speed; optional
  std::string offset;  // name of the parameter that says where in the clip to start, from 0 to 1; optional
  std::vector<AnimatorTransition> transitions;

  static void describe(auto& type) {
    Fields<&AnimatorState::clip, &AnimatorState::speed, &AnimatorState::offset, &AnimatorState::transitions>(type);
  }
};

// The animation states of a character, and the transitions between them.
class AnimatorController : public Asset {
 public:
  std::string start;                        // name of the first state
  std::map<std::string, float> parameters;  // initial values; others start at 0
  std::map<std::string, AnimatorState> states;
  std::vector<AnimatorTransition> fromAny;  // possible in any other state; checked before that state's own transitions

  static void describe(auto& type) {
    Fields<&AnimatorController::start, &AnimatorController::parameters, &AnimatorController::states,
           &AnimatorController::fromAny>(type);
  }
};

// The same states with different clips, so that similar characters can share a controller and still move differently.
class AnimatorOverrideController : public AnimatorController {
 public:
  Held<AnimatorController> controller;               // may also be an override controller
  std::map<std::string, Held<AnimationClip>> clips;  // replacements, by the name of the original clip

  static void describe(auto& type) {
    Fields<&AnimatorOverrideController::controller, &AnimatorOverrideController::clips>(type);
  }
};

}  // namespace engine
