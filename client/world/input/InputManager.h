#pragma once

#include <span>
#include <vector>

#include "client/world/input/InputEventDispatcher.h"
#include "client/world/input/PinchEvent.h"
#include "engine/input/Input.h"
#include "engine/scene/Component.h"

// Makes presses, taps, long presses, drags and zooms of what the fingers and the mouse do, and tells of them through
// its dispatcher. One stands in the first scene and outlives it.
//
// A touch that begins on a widget is the widget's, and never reaches the scene behind. A widget that wants its drags to
// move the scene all the same calls ClearFilter.
class InputManager : public engine::Component {
 public:
  using Vector2 = engine::Vector2;
  using Touch = engine::input::Touch;
  using GlobalTouchFilterDelegate = engine::Function<bool, int, Vector2>;  // finger, place: whether it is the scene's

  float ScrollWheelZoomScale = 1;
  float TapSqrThreshold = 1;   // squared distances, in pixels: a tap stays below its own,
  float DragSqrThreshold = 1;  // and the others begin beyond theirs
  float PinchDragSqrThreshold = 0.001f;

  static InputManager* Instance();  // the one that came last; null without any
  InputEventDispatcher& EventDispatcher() { return m_dispatcher; }

  static void ConfigureFromConfig();  // how long a long press takes; before that there are none

  void ClearFilter() { clearFilterForDragOnly = true; }  // the present touch may drag the scene, and no more
  void RemoveActivePress() { press_.isActive = false; }  // neither release nor tap will come of the present touch

  // None: every touch is the scene's. Who sets another one puts back what was there before.
  static GlobalTouchFilterDelegate GlobalTouchFilter();
  static void SetGlobalTouchFilter(GlobalTouchFilterDelegate filter);
  bool ShouldProcessTouch(int fingerIndex, Vector2 position) const;

  bool IsFilteredOut() const { return filteredOut; }
  bool IsSingleTouchActive() const { return singleTouchActive; }
  bool IsClearFilterForDragOnly() const { return clearFilterForDragOnly; }

  static void describe(auto& type) {
    Fields<&InputManager::ScrollWheelZoomScale, &InputManager::TapSqrThreshold, &InputManager::DragSqrThreshold,
           &InputManager::PinchDragSqrThreshold>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override { CheckInput(); }
  void OnLateUpdate() override { CheckWheel(); }

 private:
  struct Gesture {
    Vector2 position{0};
    bool isActive = false;
  };

  void CheckInput();
  void FollowFinger(const Touch& touch);
  bool BeganOnWidget(const Touch& touch);
  bool IsKeptOut(const Touch& touch);
  void FollowDrag(const Touch& touch);
  void FollowLongPress(const Touch& touch);
  void Lift(const Touch& touch);
  void EndSingleTouch();
  void FollowPair(std::span<const Touch> touches);
  void EndPair();
  void EndGestures();
  void CheckWheel();
  void EndWheel(Vector2 pointer);

  InputEventDispatcher m_dispatcher;
  GlobalTouchFilterDelegate globalTouchFilterFunc;
  Gesture press_, m_drag;
  PinchEvent m_pinch;
  std::vector<int> m_widgetFingers;  // those on the screen that began on a widget
  Vector2 m_widgetTap{0};            // where the last of them did, and when
  float m_widgetTapTime = -1;
  bool m_isLongPress = false;
  float m_longPressDuration = 0;  // how long the finger has rested, in seconds
  float m_longPressHintThreshold = -1, m_longPressThreshold = -1;
  bool filteredOut = false;  // the present touch is a widget's
  bool singleTouchActive = false;
  bool clearFilterForDragOnly = false;
  Vector2 firstTouchPos{0};
  bool m_isWheelZoom = false;
  float m_wheelRest = 0;  // the seconds until that counts as over
};

// Beside an input manager: widgets keep the touches that begin on them.
class InputManagerFilterAllGui : public engine::Component {
 protected:
  void OnStart() override;
};

// The same for scenes with widgets of other kinds: only those on the layers "UI" and "GUI" keep their touches ...
class InputManagerFilterUiLayers : public engine::Component {
 protected:
  void OnStart() override;
};

// ... or all of them, whatever else goes on.
class InputManagerFilterUiEvents : public engine::Component {
 protected:
  void OnStart() override;
};
