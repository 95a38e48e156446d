#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/anim/Animated.h"
#include "engine/anim/AnimatorController.h"
#include "engine/anim/ClipTracks.h"

namespace engine {

// Animates a character: its controller chooses the clip, depending on parameters that describe what the character does.
class Animator : public Animated {
 public:
  float speed = 1;

  const Held<AnimatorController>& Controller() const { return controller_; }
  // Replaces the controller. If the new one shares its states with the old one (see AnimatorOverrideController), the
  // current state continues.
  void SetController(const Held<AnimatorController>& controller);
  // Replaces the clip of that name for this object only. Returns false if the controller has no such clip.
  bool Override(std::string_view name, AnimationClip* clip);
  bool HasOverrides() const { return !overrides_.empty(); }
  std::vector<AnimationClip*> Clips() const;  // clips in use, ordered by the names of their states

  // Switches to a state immediately. `startFraction`: where in its clip to start, from 0 to 1.
  void Play(std::string_view state, float startFraction = 0);
  void CrossFade(std::string_view state, float seconds) { Enter(state, 0, seconds); }
  const std::string& State() const { return stateName_; }  // empty without a controller
  bool IsOver() const { return isOver_; }                  // whether the state's clip has ended

  // Parameters are 0 until they are set.
  bool Bool(AnimatorParameter parameter) const { return Float(parameter) != 0; }
  float Float(AnimatorParameter parameter) const;
  void SetBool(AnimatorParameter parameter, bool value) { SetFloat(parameter, value ? 1 : 0); }
  void SetFloat(AnimatorParameter parameter, float value);
  // Sets the parameter to true until a transition that depends on it is taken.
  void SetTrigger(AnimatorParameter parameter);
  void ResetTrigger(AnimatorParameter parameter);

  static void describe(auto& type) {
    Fields<&Animator::speed>(type);
    type.prop("controller", &Animator::Controller, &Animator::SetController).main();
  }

 protected:
  void OnEnable() override;

 private:
  // An object that some clip has moved.
  struct Moved {
    Ref<SceneObject> object;
    LocalTransform rest;           // placement before the first clip
    LocalTransform from;           // placement when the last transition began
    bool isInCurrentClip = false;  // whether the current clip moves it
  };
  struct BoundClip {
    Held<AnimationClip> clip;
    ClipTracks tracks;
    std::vector<std::size_t> movedIndices;  // indices of its joints in `moved_`
  };

  void Advance(float seconds) override;
  void TakeFirstPossibleTransition();
  bool IsPossible(const AnimatorTransition& transition) const;
  void Take(const AnimatorTransition& transition);
  void Enter(std::string_view state, float startFraction, float fade);
  AnimationClip* ClipOf(const AnimatorState& state) const;
  void UpdatePlayingClip();  // updates `playing_` after the state or its clip has changed
  BoundClip& Bind(AnimationClip& clip);
  void Pose();

  Held<AnimatorController> controller_;
  Ref<AnimatorController> states_;  // the controller that defines the states
  std::map<std::string, Held<AnimationClip>, std::less<>> overrides_;
  std::vector<std::pair<AnimatorParameter, float>> parameters_;
  std::vector<AnimatorParameter> triggers_;  // triggers that are currently set

  const AnimatorState* state_ = nullptr;
  std::string stateName_;
  std::optional<AnimatorParameter> speedParameter_;  // parameter that controls the clip's speed
  float time_ = 0;                                   // position in the clip, in seconds
  bool isOver_ = false;
  float fade_ = 0;         // length of the transition, in seconds
  float fadeElapsed_ = 0;  // seconds since the transition began

  std::map<const AnimationClip*, BoundClip> boundClips_;
  const BoundClip* playing_ = nullptr;  // an element of `boundClips_`; null for a state without a clip
  std::vector<Moved> moved_;
};

}  // namespace engine
