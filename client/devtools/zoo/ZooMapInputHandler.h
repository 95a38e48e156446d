#pragma once

#include "client/devtools/zoo/ZooActions.h"
#include "client/world/camera/CameraGestures.h"
#include "engine/core/Object.h"

// Moves the viewer's camera by touch, and dispatches actions for what the touches hit.
class ZooMapInputHandler : public CameraGestures {
 public:
  explicit ZooMapInputHandler(GroundCameraDirector& cameraDirector) : cameraDirector(&cameraDirector) {
    AddInputListeners();
  }
  virtual ~ZooMapInputHandler() = default;

  bool IsDragCameraEnabled = true;  // false while a model is dragged, or followed by the camera

  void AddInputListeners();
  void RemoveInputListeners() { StopListening(); }
  virtual void Dispose() { RemoveInputListeners(); }

  bool CheckRayCollision(Vector2 screenPos, ZooRaycastHit& hit) const;  // false if there is neither a model nor ground

 private:
  template <class Action>
  void DispatchHit(Vector2 pos) const;
  void OnTap(Vector2 pos);
  void OnDragStart(Vector2 startPos, Vector2 curPos) override;
  void OnDrag(Vector2 prevPos, Vector2 curPos) override;
  void OnDragEnd(Vector2 prevPos, Vector2 endPos) override;
  void OnPress(Vector2 pos) override;
  void OnRelease(Vector2 pos) override;

  engine::Ref<GroundCameraDirector> cameraDirector;
};
