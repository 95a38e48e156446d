#pragma once

#include "client/core/runtime/Action.h"
#include "engine/anim/Curve.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

// Keeps a part of the interface over something in the world. Who shows it calls this in each frame, after the cameras
// have moved. Without one of the cameras, or the object, nothing moves.
class UIPositionHelper {
 public:
  using SceneObject = engine::SceneObject;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  using Camera = engine::Ref<engine::Camera>;

  Camera worldCamera, uiCamera;
  Hux::Function<Vector3> getWorldPos;
  engine::Ref<SceneObject> gameObject;  // in whose space GetLocalUIPos answers

  UIPositionHelper(Camera worldCamera, Camera uiCamera, Hux::Function<Vector3> getWorldPos,
                   engine::Ref<SceneObject> gameObject);

  void Update() { SetPosition(Vector3(0)); }
  void SetPosition(const Vector3& worldOffset);  // its own object's
  // That of an object right below its own.
  void SetPosition(SceneObject& object, const Vector3& worldOffset, Vector2 uiOffset = Vector2(0));
  Vector2 GetLocalUIPos(const Vector3& worldPos) const;
  // By its distance from the camera: `curve` leads from the smallest scale, far away, to the largest. The result is
  // that distance.
  float SetScale(SceneObject& object, const Vector3& worldOffset, float minDistance, float maxDistance, float minScale,
                 float maxScale, const engine::Curve& curve) const;

 private:
  bool IsComplete() const { return worldCamera && uiCamera && gameObject; }
};
