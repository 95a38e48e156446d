#pragma once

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

// Moves a figure: its controller says which clip is due, by parameters that tell what the figure does.
class Animator : public Animated {
 public:
  float speed = 1;

  // A controller of the same states goes on where the last one was.
  const Held<AnimatorController>& Controller() const { return controller_; }
  void SetController(const Held<AnimatorController>& controller);
  // Gives this figure another clip in place of the one of that name. False when it has none.
  bool Override(std::string_view name, AnimationClip* clip);
  bool HasOverrides() const { return !replaced_.empty(); }
  std::vector<AnimationClip*> Clips() const;  // in use, by the names of their states

  void Play(std::string_view state, float from = 0);  // from that share of its clip on
  void CrossFade(std::string_view state, float seconds) { Enter(state, 0, seconds); }
  const std::string& State() const { return stateName_; }  // empty without a controller
  bool IsOver() const { return isOver_; }                  // its clip has come to its end

  // 0 until they are set.
  bool Bool(AnimatorParameter parameter) const { return Float(parameter) != 0; }
  float Float(AnimatorParameter parameter) const;
  void SetBool(AnimatorParameter parameter, bool value) { SetFloat(parameter, value ? 1 : 0); }
  void SetFloat(AnimatorParameter parameter, float value);
  // True until a transition that asks for it is taken.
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
    Placement rest;  // before the first clip
    Placement from;  // when the last transition began
    bool isDue = false;
  };
  struct Bound {
    Held<AnimationClip> clip;
    ClipTracks tracks;
    std::vector<std::size_t> places;  // of its joints in moved_
  };

  void Move(float seconds) override;
  void TakeTransition();
  bool IsTaken(const AnimatorTransition& transition) const;
  void Take(const AnimatorTransition& transition);
  void Enter(std::string_view state, float from, float fade);
  AnimationClip* ClipOf(const AnimatorState& state) const;
  void TakeClip();  // that of the state
  Bound& Bind(AnimationClip& clip);
  void Pose();

  Held<AnimatorController> controller_;
  Ref<AnimatorController> states_;  // whose states count
  std::map<std::string, Held<AnimationClip>, std::less<>> replaced_;
  std::vector<std::pair<AnimatorParameter, float>> parameters_;
  std::vector<AnimatorParameter> triggers_;  // that are set

  const AnimatorState* state_ = nullptr;
  std::string stateName_;
  std::optional<AnimatorParameter> pace_;  // that its speed follows
  float time_ = 0;                         // in its clip
  bool isOver_ = false;
  float fade_ = 0, faded_ = 0;  // seconds: how long the transition takes, and has taken

  std::map<const AnimationClip*, Bound> bound_;
  const Bound* playing_ = nullptr;  // one of them; null for a state without a clip
  std::vector<Moved> moved_;
};

}  // namespace engine
