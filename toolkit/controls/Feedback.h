#pragma once

#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

namespace toolkit {

// Something that looks different while its object is touched, while the mouse points at it, and while it is switched off.
// A press shows in the frame of the touch, and until the finger is lifted or begins to drag.
class Feedback : public Component {
 public:
  enum class State { Normal, Hover, Pressed, Disabled };

  Ref<SceneObject> tweenTarget;  // what changes its looks; its own object unless given
  float duration = 0.15f;        // of the way back, in seconds

  State GetState() const { return state_; }
  void SetState(State state, bool immediate);  // until the player's next move
  void SetEnabled(bool enabled) override;

  void Remember(engine::MadeState& made) override;

  void OnPress(bool isDown);
  void OnHover(bool isOver);
  void OnDragStart();

  static void describe(auto& type) {
    Fields<&Feedback::tweenTarget, &Feedback::duration>(type);
    type.method("OnPress", &Feedback::OnPress);
    type.method("OnHover", &Feedback::OnHover);
    type.method("OnDragStart", &Feedback::OnDragStart);
  }

 protected:
  void OnCreate() override;
  void OnDisable() override;
  virtual void Show(State state, float duration) = 0;
  void ShowAgain();  // what a state looks like has changed
  bool IsReady() const { return isReady_; }  // it has been active, and so shows its state
  SceneObject& Target() const { return tweenTarget ? *tweenTarget : Owner(); }
  // What a tween of this kind is taking the target to, or else what it is `now`.
  template <class Kind, class V>
  V Destination(const V& now) const {
    const auto* tween = Target().template Get<Kind>();
    return tween && tween->IsEnabled() ? tween->to : now;
  }

 private:
  State StateAtRest() const;

  State state_ = State::Normal;
  bool isReady_ = false;
  bool isHovered_ = false;
};

}  // namespace toolkit
