#pragma once

#include "client/devtools/zoo/ZooActions.h"
#include "engine/core/Object.h"
#include "engine/scene/LayerMask.h"

class GroundCameraDirector;
class InputManager;

// Moves the camera of the viewer after the fingers, and says what they touch.
class ZooMapInputHandler {
 public:
  using Vector2 = engine::Vector2;

  explicit ZooMapInputHandler(GroundCameraDirector& cameraDirector) : cameraDirector(&cameraDirector) {
    AddInputListeners();
  }
  virtual ~ZooMapInputHandler() { RemoveInputListeners(); }
  ZooMapInputHandler(const ZooMapInputHandler&) = delete;

  bool IsDragCameraEnabled = true;  // otherwise a model follows the finger

  void AddInputListeners();
  void RemoveInputListeners();
  virtual void Dispose() { RemoveInputListeners(); }

  bool CheckRayCollision(Vector2 screenPos, ZooRaycastHit& hit) const;  // false: neither a model nor the ground

 private:
  template <class Change>
  void Listen(const Change& change);
  template <class Action>
  void DispatchWhatIsAt(Vector2 pos) const;
  void OnTap(Vector2 pos);
  void OnMouseWheel(float delta, Vector2 pos);
  void OnTwoPress(Vector2 p1, Vector2 p2);
  void OnTwoRelease(Vector2 p1, Vector2 p2);
  void OnDragStart(Vector2 startPos, Vector2 curPos);
  void OnDrag(Vector2 prevPos, Vector2 curPos);
  void OnDragEnd(Vector2 prevPos, Vector2 endPos);
  void OnPress(Vector2 pos);
  void OnRelease(Vector2 pos);

  engine::Ref<GroundCameraDirector> cameraDirector;
  engine::Ref<InputManager> listenedTo_;  // null while it hears nothing
};
