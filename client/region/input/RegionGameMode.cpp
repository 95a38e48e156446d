/*
 * Connects the input events to virtual handlers while a mode is active, and gives those for
 * presses, drags and zooming a default that passes them to the camera director. A derived mode
 * overrides the handlers it cares about and calls the versions here when the camera should react
 * as well.
 */
#include "client/region/input/RegionGameMode.h"

#include "client/region/RegionManager.h"

void RegionGameMode::Activate() {
  using Input = InputEventDispatcher;
  using Mode = RegionGameMode;
  // The handlers are virtual, so these pointers reach the override of a derived mode, which need
  // not subscribe again.
  Listen(&Input::OnTap, &Mode::InputEventDispatcher_OnTap);
  Listen(&Input::OnPress, &Mode::InputEventDispatcher_OnPress);
  Listen(&Input::OnLongPressHint, &Mode::InputEventDispatcher_OnLongPressHint);
  Listen(&Input::OnLongPress, &Mode::InputEventDispatcher_OnLongPress);
  Listen(&Input::OnRelease, &Mode::InputEventDispatcher_OnRelease);
  Listen(&Input::OnDragStart, &Mode::InputEventDispatcher_OnDragStart);
  Listen(&Input::OnDrag, &Mode::InputEventDispatcher_OnDrag);
  Listen(&Input::OnDragEnd, &Mode::InputEventDispatcher_OnDragEnd);
  Listen(&Input::OnTwoPress, &Mode::InputEventDispatcher_OnTwoPress);
  Listen(&Input::OnTwoRelease, &Mode::InputEventDispatcher_OnTwoRelease);
  Listen(&Input::OnMouseWheel, &Mode::InputEventDispatcher_OnMouseWheel);
}

// Counterpart of Activate: a mode that stayed subscribed would go on reacting to input meant for
// the mode above it.
void RegionGameMode::Deactivate() { StopListening(); }

void RegionGameMode::Exit() { m_regionManager.PopGameMode(false); }

// ---- Camera control

GroundCameraDirector& RegionGameMode::Camera() const { return *m_regionManager.CameraDirector(); }

void RegionGameMode::InputEventDispatcher_OnPress(Vector2 pos) { Camera().OnPressGround(pos); }
void RegionGameMode::InputEventDispatcher_OnRelease(Vector2 pos) { Camera().OnReleaseGround(pos); }
void RegionGameMode::InputEventDispatcher_OnDragStart(Vector2 startPos, Vector2 curPos) {
  Camera().OnDragStartGround(startPos, curPos);
}
void RegionGameMode::InputEventDispatcher_OnDrag(Vector2 prevPos, Vector2 curPos) {
  Camera().OnDragGround(prevPos, curPos);
}
void RegionGameMode::InputEventDispatcher_OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  Camera().OnDragEndGround(prevPos, endPos);
}
void RegionGameMode::InputEventDispatcher_OnTwoPress(Vector2, Vector2) { Camera().StartZoomDelta(); }
void RegionGameMode::InputEventDispatcher_OnTwoRelease(Vector2, Vector2) { Camera().StopZoomDelta(); }
void RegionGameMode::InputEventDispatcher_OnMouseWheel(float delta, Vector2 pos) {
  // The sign is flipped, so a positive wheel delta gives a negative zoom delta: a factor of 0.5
  // and a delta of 2 result in -1.
  Camera().ZoomDelta(-m_regionManager.DebugMouseZoomDeltaFactor * delta, pos, /*instant=*/false,
                     /*zoomToMousePos=*/true);
}
