#include "client/region/input/RegionGameMode.h"

#include "client/region/RegionManager.h"
#include "client/world/input/InputManager.h"

void RegionGameMode::Activate() {
  Listen([](auto& event, const auto& handler) { event += handler; });
}

void RegionGameMode::Deactivate() {
  Listen([](auto& event, const auto& handler) { event -= handler; });
}

template <class Change>
void RegionGameMode::Listen(const Change& change) {
  InputManager* input = InputManager::Instance();
  if (!input) return;
  using Mode = RegionGameMode;
  InputEventDispatcher& events = input->EventDispatcher();
  const auto each = [&]<class Event>(Event& event, auto method) { change(event, Event(this, method)); };
  each(events.OnTap, &Mode::InputEventDispatcher_OnTap);
  each(events.OnPress, &Mode::InputEventDispatcher_OnPress);
  each(events.OnLongPressHint, &Mode::InputEventDispatcher_OnLongPressHint);
  each(events.OnLongPress, &Mode::InputEventDispatcher_OnLongPress);
  each(events.OnRelease, &Mode::InputEventDispatcher_OnRelease);
  each(events.OnDragStart, &Mode::InputEventDispatcher_OnDragStart);
  each(events.OnDrag, &Mode::InputEventDispatcher_OnDrag);
  each(events.OnDragEnd, &Mode::InputEventDispatcher_OnDragEnd);
  each(events.OnTwoPress, &Mode::InputEventDispatcher_OnTwoPress);
  each(events.OnTwoRelease, &Mode::InputEventDispatcher_OnTwoRelease);
  each(events.OnMouseWheel, &Mode::InputEventDispatcher_OnMouseWheel);
}

void RegionGameMode::Exit() { m_regionManager.PopGameMode(false); }

// ---- The camera follows them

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
  Camera().ZoomDelta(-m_regionManager.DebugMouseZoomDeltaFactor * delta, pos, false, true);
}
