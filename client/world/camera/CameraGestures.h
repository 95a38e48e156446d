#pragma once

#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/input/InputListening.h"

// Lets drags, pinches and the mouse wheel move a camera, until this object is destroyed or stops listening. Derived
// classes can override the handler of each gesture.
class CameraGestures : public InputListening {
 protected:
  using Vector2 = engine::Vector2;

  virtual ~CameraGestures() = default;

  void ControlCamera(GroundCameraDirector& director);

  virtual void OnMouseWheel(float delta, Vector2 pos);
  virtual void OnDragStart(Vector2 startPos, Vector2 curPos);
  virtual void OnDrag(Vector2 prevPos, Vector2 curPos);
  virtual void OnDragEnd(Vector2 prevPos, Vector2 endPos);
  virtual void OnPress(Vector2 pos);
  virtual void OnRelease(Vector2 pos);

 private:
  void OnTwoPress(Vector2, Vector2);
  void OnTwoRelease(Vector2, Vector2);

  engine::Ref<GroundCameraDirector> director_;
};
