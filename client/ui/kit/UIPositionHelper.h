#pragma once

#include "client/core/runtime/Action.h"
#include "engine/anim/Curve.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

// Keeps a part of the UI over something in the world. Call Update or SetPosition every frame, after the cameras have
// moved. They do nothing if a camera or `gameObject` is null.
class UIPositionHelper {
 public:
  using SceneObject = engine::SceneObject;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  using Camera = engine::Ref<engine::Camera>;

  Camera worldCamera, uiCamera;
  Hux::Function<Vector3> getWorldPos;
  engine::Ref<SceneObject> gameObject;  // the part of the UI; GetLocalUIPos returns positions in its local space

  UIPositionHelper(Camera worldCamera, Camera uiCamera, Hux::Function<Vector3> getWorldPos,
                   engine::Ref<SceneObject> gameObject);

  void Update() { SetPosition(Vector3(0)); }
  void SetPosition(const Vector3& worldOffset);  // moves `gameObject`
  // Moves a direct child of `gameObject`.
  void SetPosition(SceneObject& object, const Vector3& worldOffset, Vector2 uiOffset = Vector2(0));
  Vector2 GetLocalUIPos(const Vector3& worldPos) const;
  // Scales an object by the distance between the camera and the followed point, and returns this distance. The scale is
  // `minScale` at `maxDistance`, `maxScale` at `minDistance`, and follows `curve` in between.
  float SetScale(SceneObject& object, const Vector3& worldOffset, float minDistance, float maxDistance, float minScale,
                 float maxScale, const engine::Curve& curve) const;

 private:
  bool IsComplete() const { return worldCamera && uiCamera && gameObject; }
};
