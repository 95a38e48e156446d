#pragma once

#include "client/world/input/InputListening.h"

class GroundCameraDirector;
class RegionManager;

// Handles touch input in the home base. RegionManager keeps a stack of modes, of which only the top one is active.
// Positions are in pixels from the lower left corner of the screen. By default, touches and the mouse wheel move the
// camera.
class RegionGameMode : public InputListening {
 public:
  using Vector2 = engine::Vector2;

  explicit RegionGameMode(RegionManager& regionManager) : m_regionManager(regionManager) {}
  virtual ~RegionGameMode() = default;
  RegionGameMode(const RegionGameMode&) = delete;

  virtual void Activate();
  virtual void Deactivate();
  // The player leaves the mode: `ExitMode` cancels it, `ConfirmAndExit` applies the changes.
  virtual void ExitMode() { Exit(); }
  virtual void ConfirmAndExit() {}

 protected:
  void Exit();  // pops this mode off the stack

  virtual void InputEventDispatcher_OnTap(Vector2 /*pos*/) {}
  virtual void InputEventDispatcher_OnPress(Vector2 pos);
  virtual void InputEventDispatcher_OnLongPressHint(Vector2 /*pos*/, float /*normalizedDuration*/) {}
  virtual void InputEventDispatcher_OnLongPress(Vector2 /*pos*/) {}
  virtual void InputEventDispatcher_OnRelease(Vector2 pos);
  virtual void InputEventDispatcher_OnDragStart(Vector2 startPos, Vector2 curPos);
  virtual void InputEventDispatcher_OnDrag(Vector2 prevPos, Vector2 curPos);
  virtual void InputEventDispatcher_OnDragEnd(Vector2 prevPos, Vector2 endPos);
  virtual void InputEventDispatcher_OnTwoPress(Vector2 p1, Vector2 p2);
  virtual void InputEventDispatcher_OnTwoRelease(Vector2 p1, Vector2 p2);
  virtual void InputEventDispatcher_OnMouseWheel(float delta, Vector2 pos);

  RegionManager& m_regionManager;

 private:
  GroundCameraDirector& Camera() const;
};
