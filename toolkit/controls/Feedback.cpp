/*
 * Tracks the state of a control and passes each change to `Show` of the subclass. Presses,
 * hovering, drags and enabling all go through `SetState`, which ignores a state that is already
 * set.
 */
#include "toolkit/controls/Feedback.h"

namespace toolkit {

REGISTER_CLASS(Feedback, Component);

Feedback::State Feedback::UnpressedState() const {
  if (!IsEnabled()) return State::Disabled;
  return isHovered_ ? State::Hover : State::Normal;
}

void Feedback::SetState(State state, bool immediate) {
  if (state == state_) return;
  state_ = state;
  // Before `OnCreate`, only the state is stored.
  if (isReady_) Show(state, immediate ? 0 : duration);
}

void Feedback::RefreshAppearance() {
  if (isReady_) Show(state_, 0);
}

void Feedback::SetEnabled(bool enabled) {
  Component::SetEnabled(enabled);
  SetState(UnpressedState(), /*immediate=*/true);
}

// Leaves out the target's appearance, because the target remembers it itself.
void Feedback::Remember(engine::InitialState& initialState) {
  initialState.Keep(state_, isHovered_);
  Component::Remember(initialState);
}

void Feedback::OnCreate() {
  isReady_ = true;
  state_ = UnpressedState();
  Show(state_, 0);
}

void Feedback::OnDisable() {
  // An object that is switched off while the mouse is over it must not come back hovered.
  isHovered_ = false;
  SetState(UnpressedState(), /*immediate=*/true);
}

void Feedback::OnPress(bool isDown) {
  // Presses show at once, releases take `duration`.
  if (IsEnabled()) SetState(isDown ? State::Pressed : UnpressedState(), isDown);
}

void Feedback::OnHover(bool isOver) {
  isHovered_ = isOver;
  // While pressed, hovering is only noted. The release then chooses between hover and normal.
  if (state_ != State::Pressed) SetState(UnpressedState(), /*immediate=*/false);
}

void Feedback::OnDragStart() { SetState(UnpressedState(), /*immediate=*/false); }

}  // namespace toolkit
