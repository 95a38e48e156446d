#pragma once

#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

namespace toolkit {

// Changes the appearance of an object while it is pressed, while the mouse is over it, and while it is disabled. A
// press shows in the same frame as the touch, until the finger is lifted or starts to drag.
class Feedback : public Component {
 public:
  enum class State { Normal, Hover, Pressed, Disabled };

  Ref<SceneObject> tweenTarget;  // the object that changes; by default the component's own
  float duration = 0.15f;        // seconds for a change of state; presses show immediately

  State GetState() const { return state_; }
  void SetState(State state, bool immediate);  // the state lasts until the player's next action
  void SetEnabled(bool enabled) override;

  void Remember(engine::InitialState& initialState) override;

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
  void RefreshAppearance();                  // call this when the appearance of a state has changed
  bool IsReady() const { return isReady_; }  // whether it has ever been active; before that it shows no states
  SceneObject& Target() const { return tweenTarget ? *tweenTarget : Owner(); }
  // Returns the destination of the target's running tween of this kind; if there is none, `now`.
  template <class Kind, class V>
  V Destination(const V& now) const {
    const auto* tween = Target().template Get<Kind>();
    return tween && tween->IsEnabled() ? tween->to : now;
  }

 private:
  State UnpressedState() const;

  State state_ = State::Normal;
  bool isReady_ = false;
  bool isHovered_ = false;
};

}  // namespace toolkit
