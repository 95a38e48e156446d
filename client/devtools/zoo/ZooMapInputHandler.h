#pragma once

#include "client/devtools/zoo/ZooActions.h"
#include "client/world/input/InputListening.h"
#include "engine/core/Object.h"
#include "engine/scene/LayerMask.h"

class GroundCameraDirector;

// Moves the camera of the viewer after the fingers, and says what they touch.
class ZooMapInputHandler : public InputListening {
 public:
  using Vector2 = engine::Vector2;

  explicit ZooMapInputHandler(GroundCameraDirector& cameraDirector) : cameraDirector(&cameraDirector) {
    AddInputListeners();
  }
  virtual ~ZooMapInputHandler() = default;

  bool IsDragCameraEnabled = true;  // otherwise a model follows the finger

  void AddInputListeners();
  void RemoveInputListeners() { StopListening(); }
  virtual void Dispose() { RemoveInputListeners(); }

  bool CheckRayCollision(Vector2 screenPos, ZooRaycastHit& hit) const;  // false: neither a model nor the ground

 private:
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
};
