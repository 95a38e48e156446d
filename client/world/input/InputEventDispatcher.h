#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/core/NotifyAll.h"

// Notifies listeners of the player's gestures in the scene, in the order in which the listeners were added. Positions
// are in pixels of the screen. Main thread only.
//
//   InputManager::Instance()->EventDispatcher().OnTap += {this, &Picker::OnTap};
class InputEventDispatcher {
 public:
  using Vector2 = engine::Vector2;
  using OneFinger = engine::Action<Vector2>;
  using TwoFingers = engine::Action<Vector2, Vector2>;
  using TwoDrags = engine::Action<Vector2, Vector2, Vector2, Vector2>;

  struct SetInputActive {  // an action that turns all events on or off, even those that end a gesture
    bool Active = true;
  };

  InputEventDispatcher();
  ~InputEventDispatcher();
  InputEventDispatcher(const InputEventDispatcher&) = delete;
  InputEventDispatcher& operator=(const InputEventDispatcher&) = delete;

  // ---- One finger
  OneFinger OnPressUnfiltered;  // also raised if a widget takes the touch
  OneFinger OnPress;
  engine::Action<Vector2, float> OnLongPressHint;  // each frame after a short delay, with the progress up to 1
  OneFinger OnLongPress;
  OneFinger OnRelease;
  OneFinger OnTap;
  engine::Action<Vector2, Vector2> OnDragStart, OnDrag, OnDragEnd;  // previous and current position

  // ---- Two fingers, or the wheel
  TwoFingers OnTwoPress, OnTwoRelease;               // begin and end each zoom; a last OnMouseWheel may follow
  engine::Action<float, Vector2> OnMouseWheel;       // amount (above 0: zoom in) and position; also raised for pinches
  TwoFingers OnTwoTap;                               // never raised by InputManager
  TwoDrags OnTwoDragStart, OnTwoDrag, OnTwoDragEnd;  // two positions for each finger; never raised by InputManager

  // ---- Raising events, unless the input is off
  void PressUnfiltered(Vector2 pos) { Raise(OnPressUnfiltered, pos); }
  void Press(Vector2 pos) { Raise(OnPress, pos); }
  void LongPressHint(Vector2 pos, float normalizedDuration) { Raise(OnLongPressHint, pos, normalizedDuration); }
  void LongPress(Vector2 pos) { Raise(OnLongPress, pos); }
  void Release(Vector2 pos) { Raise(OnRelease, pos); }
  void Tap(Vector2 pos) { Raise(OnTap, pos); }
  void DragStart(Vector2 startPos, Vector2 curPos) { Raise(OnDragStart, startPos, curPos); }
  void Drag(Vector2 prevPos, Vector2 curPos) { Raise(OnDrag, prevPos, curPos); }
  void DragEnd(Vector2 prevPos, Vector2 endPos) { Raise(OnDragEnd, prevPos, endPos); }
  void TwoPress(Vector2 p1, Vector2 p2) { Raise(OnTwoPress, p1, p2); }
  void TwoRelease(Vector2 p1, Vector2 p2) { Raise(OnTwoRelease, p1, p2); }
  void MouseWheel(float delta, Vector2 pos) { Raise(OnMouseWheel, delta, pos); }
  void TwoTap(Vector2 p1, Vector2 p2) { Raise(OnTwoTap, p1, p2); }
  void TwoDragStart(Vector2 startP1, Vector2 curP1, Vector2 startP2, Vector2 curP2) {
    Raise(OnTwoDragStart, startP1, curP1, startP2, curP2);
  }
  void TwoDrag(Vector2 prevP1, Vector2 curP1, Vector2 prevP2, Vector2 curP2) {
    Raise(OnTwoDrag, prevP1, curP1, prevP2, curP2);
  }
  void TwoDragEnd(Vector2 prevP1, Vector2 endP1, Vector2 prevP2, Vector2 endP2) {
    Raise(OnTwoDragEnd, prevP1, endP1, prevP2, endP2);
  }

 private:
  template <class Event, class... Args>
  void Raise(const Event& event, Args... args) {
    if (m_inputActive) engine::NotifyAll("a listener of InputEventDispatcher", event, args...);
  }
  void OnSetInputActive(const SetInputActive& action) { m_inputActive = action.Active; }

  bool m_inputActive = true;
};
