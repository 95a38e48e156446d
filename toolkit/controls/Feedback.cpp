#include "toolkit/controls/Feedback.h"

namespace toolkit {

REGISTER_CLASS(Feedback, Component);

Feedback::State Feedback::StateAtRest() const {
  if (!IsEnabled()) return State::Disabled;
  return isHovered_ ? State::Hover : State::Normal;
}

void Feedback::SetState(State state, bool immediate) {
  if (state == state_) return;
  state_ = state;
  if (isReady_) Show(state, immediate ? 0 : duration);
}

void Feedback::ShowAgain() {
  if (isReady_) Show(state_, 0);
}

void Feedback::SetEnabled(bool enabled) {
  Component::SetEnabled(enabled);
  SetState(StateAtRest(), true);
}

// The target itself remembers how it looks.
void Feedback::Remember(engine::InitialState& initialState) {
  initialState.Keep(state_, isHovered_);
  Component::Remember(initialState);
}

void Feedback::OnCreate() {
  isReady_ = true;
  state_ = StateAtRest();
  Show(state_, 0);
}

void Feedback::OnDisable() {
  isHovered_ = false;
  SetState(StateAtRest(), true);
}

void Feedback::OnPress(bool isDown) {
  if (IsEnabled()) SetState(isDown ? State::Pressed : StateAtRest(), isDown);
}

void Feedback::OnHover(bool isOver) {
  isHovered_ = isOver;
  if (state_ != State::Pressed) SetState(StateAtRest(), false);
}

void Feedback::OnDragStart() { SetState(StateAtRest(), false); }

}  // namespace toolkit
