/*
 * Reports the touches on an object to listeners and tells a click from a long press. A press
 * starts a countdown that OnUpdate advances frame by frame. If it ends before the release, the
 * long press is reported and the click that follows the release is dropped.
 */
#include "client/ui/view/TouchHandlers.h"

#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "toolkit/input/Touch.h"

namespace ReactiveViewLayer {

REGISTER_CLASS(ClickEventHandler, engine::Component);
REGISTER_CLASS(PressEventHandler, engine::Component);

static void Notify(const Hux::Action<>& listeners) {
  engine::NotifyAll("a listener of ClickEventHandler or PressEventHandler", listeners);
}

void ClickEventHandler::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onPressed, onReleased, onClick, onLongPress, isPressed_);
}

void PressEventHandler::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onPressed, onReleased);
}

void ClickEventHandler::OnPress(bool isDown) {
  isPressed_ = isDown;
  if (!isDown) return Notify(onReleased);
  // Cleared only by the next press, since the click arrives after the release and must still see
  // it.
  wasLongPress_ = false;
  timer_ = longPressTime;
  touch_ = toolkit::CurrentTouch();
  Notify(onPressed);
}

void ClickEventHandler::OnClick() {
  if (!wasLongPress_) Notify(onClick);
}

void ClickEventHandler::OnUpdate() {
  // Without a listener for onLongPress the countdown stands still, so a touch of any length stays
  // a click.
  if (!isPressed_ || !onLongPress || touch_->isDragging) return;
  timer_ -= engine::time::FrameTime();
  if (timer_ > 0) return;
  isPressed_ = false;
  wasLongPress_ = true;
  toolkit::SetCurrentTouch(touch_);  // so that listeners can call CurrentTouch, as in other touch callbacks
  Notify(onLongPress);
}

void PressEventHandler::OnPress(bool isDown) { Notify(isDown ? onPressed : onReleased); }

}  // namespace ReactiveViewLayer
