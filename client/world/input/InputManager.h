#pragma once

#include <span>

#include "client/world/input/InputEventDispatcher.h"
#include "client/world/input/PinchEvent.h"
#include "engine/input/Input.h"
#include "engine/scene/Component.h"

// Turns touches and mouse input into presses, taps, long presses, drags and zooms, and reports them through its
// dispatcher. The instance in the first scene is kept across scenes.
//
// A touch that begins on a widget belongs to that widget, and never reaches the scene behind it. A widget whose drags
// should move the scene anyway calls ClearFilter. Two fingers zoom the scene, unless both land on widgets at the same
// time.
class InputManager : public engine::Component {
 public:
  using Vector2 = engine::Vector2;
  using Touch = engine::input::Touch;
  using GlobalTouchFilterDelegate = engine::Function<bool, int, Vector2>;  // whether the scene gets a finger's touch

  float ScrollWheelZoomScale = 1;
  float TapSqrThreshold = 1;             // squared pixels; a tap moves less than this
  float DragSqrThreshold = 1;            // squared pixels; a drag moves more than this
  float PinchDragSqrThreshold = 0.001f;  // squared pixels; a pinch zooms while a finger moves more than this per frame

  static InputManager* Instance();  // the latest instance; null if there is none
  InputEventDispatcher& EventDispatcher() { return m_dispatcher; }

  void CheckInput();                        // handles the touches of this frame; called in each frame
  static bool UseMouse() { return false; }  // always false, because the mouse already counts as a finger

  static void ConfigureFromConfig();  // sets the duration of long presses; before this call there are none

  void ClearFilter() { clearFilterForDragOnly = true; }  // lets the current touch drag the scene, but not press or tap
  void RemoveActivePress() { press_.isActive = false; }  // the current touch causes neither a release nor a tap

  // Without a filter, the scene gets every touch. Code that sets another filter must restore the previous one.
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

  void UpdateSingleTouch(const Touch& touch);
  bool BelongsToWidget(const Touch& touch);
  void UpdateDrag(const Touch& touch);
  void UpdateLongPress(const Touch& touch);
  void OnFingerLifted(const Touch& touch);
  void EndSingleTouch();
  void UpdatePinch(std::span<const Touch> touches);
  void EndPinch();
  void CheckWheel();
  void EndWheel(Vector2 pointer);

  InputEventDispatcher m_dispatcher;
  GlobalTouchFilterDelegate globalTouchFilterFunc;
  Gesture press_, m_drag;
  PinchEvent m_pinch;
  bool m_isLongPress = false;
  float m_longPressDuration = 0;  // how long the finger has rested, in seconds
  float m_longPressHintThreshold = -1, m_longPressThreshold = -1;
  bool filteredOut = false;  // the current touch belongs to a widget
  bool singleTouchActive = false;
  bool clearFilterForDragOnly = false;
  Vector2 firstTouchPos{0};
  bool m_isWheelZoom = false;
  float m_wheelSecondsLeft = 0;  // seconds until the zoom ends
};

// Sets a touch filter: widgets keep the touches that begin on them, but labels and buttons let the mouse wheel through
// to the scene.
class InputManagerFilterAllGui : public engine::Component {
 protected:
  void OnStart() override;
};

// Sets a touch filter: only widgets on the layers "UI" and "GUI" keep the touches that begin on them.
class InputManagerFilterUiLayers : public engine::Component {
 protected:
  void OnStart() override;
};

// Sets a touch filter: all widgets keep the touches that begin on them, and the mouse wheel.
class InputManagerFilterUiEvents : public engine::Component {
 protected:
  void OnStart() override;
};
