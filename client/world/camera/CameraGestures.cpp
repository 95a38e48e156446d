/*
 * Passes input events on to a camera director. ControlCamera stores the director and registers the
 * handlers; each handler then forwards its positions, and does nothing once the director is gone.
 */
#include "client/world/camera/CameraGestures.h"

void CameraGestures::ControlCamera(GroundCameraDirector& director) {
  director_ = &director;
  using Input = InputEventDispatcher;
  // A pointer to a virtual member calls the override of the derived class, so overriding a handler
  // is enough and needs no second registration. The two-finger press and release are not virtual.
  Listen(&Input::OnMouseWheel, &CameraGestures::OnMouseWheel);
  Listen(&Input::OnTwoPress, &CameraGestures::OnTwoPress);
  Listen(&Input::OnTwoRelease, &CameraGestures::OnTwoRelease);
  Listen(&Input::OnDragStart, &CameraGestures::OnDragStart);
  Listen(&Input::OnDrag, &CameraGestures::OnDrag);
  Listen(&Input::OnDragEnd, &CameraGestures::OnDragEnd);
  Listen(&Input::OnPress, &CameraGestures::OnPress);
  Listen(&Input::OnRelease, &CameraGestures::OnRelease);
}

// A positive delta, as from spreading two fingers, brings the camera nearer.
void CameraGestures::OnMouseWheel(float delta, Vector2 pos) {
  // ZoomDelta counts the other way, so a delta of 1 is passed as -1. The zoom is gradual and aims
  // at `pos`.
  if (director_) director_->ZoomDelta(-delta, pos, /*instant=*/false, /*zoomToMousePos=*/true);
}
void CameraGestures::OnTwoPress(Vector2, Vector2) {
  // The press and release of two fingers mark the start and end of a pinch for the director.
  if (director_) director_->StartZoomDelta();
}
void CameraGestures::OnTwoRelease(Vector2, Vector2) {
  if (director_) director_->StopZoomDelta();
}
void CameraGestures::OnDragStart(Vector2 startPos, Vector2 curPos) {
  if (director_) director_->OnDragStartGround(startPos, curPos);
}
void CameraGestures::OnDrag(Vector2 prevPos, Vector2 curPos) {
  if (director_) director_->OnDragGround(prevPos, curPos);
}
void CameraGestures::OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  if (director_) director_->OnDragEndGround(prevPos, endPos);
}
void CameraGestures::OnPress(Vector2 pos) {
  if (director_) director_->OnPressGround(pos);
}
void CameraGestures::OnRelease(Vector2 pos) {
  if (director_) director_->OnReleaseGround(pos);
}
