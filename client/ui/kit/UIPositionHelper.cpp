#include "client/ui/kit/UIPositionHelper.h"

#include <algorithm>

// The point of the interface that lies over one of the world, in the space of all.
static engine::Vector3 FindUiPoint(const engine::Camera& worldCamera, const engine::Camera& uiCamera,
                                   const engine::Vector3& worldPos) {
  return uiCamera.ScreenToWorld({engine::Vector2(worldCamera.WorldToScreen(worldPos)), 0});
}

UIPositionHelper::UIPositionHelper(Camera worldCamera, Camera uiCamera, Hux::Function<Vector3> getWorldPos,
                                   engine::Ref<SceneObject> gameObject)
    : worldCamera(std::move(worldCamera)),
      uiCamera(std::move(uiCamera)),
      getWorldPos(std::move(getWorldPos)),
      gameObject(std::move(gameObject)) {}

void UIPositionHelper::SetPosition(const Vector3& worldOffset) {
  if (IsComplete()) gameObject->SetPosition(FindUiPoint(*worldCamera, *uiCamera, getWorldPos() + worldOffset));
}

void UIPositionHelper::SetPosition(SceneObject& object, const Vector3& worldOffset, Vector2 uiOffset) {
  if (!IsComplete()) return;
  const Vector3 place(GetLocalUIPos(getWorldPos() + worldOffset) + uiOffset, 0);
  if (place != object.LocalPosition()) object.SetLocalPosition(place);
}

engine::Vector2 UIPositionHelper::GetLocalUIPos(const Vector3& worldPos) const {
  return IsComplete() ? Vector2(gameObject->ToLocal(FindUiPoint(*worldCamera, *uiCamera, worldPos))) : Vector2(0);
}

float UIPositionHelper::SetScale(SceneObject& object, const Vector3& worldOffset, float minDistance, float maxDistance,
                                 float minScale, float maxScale, const engine::Curve& curve) const {
  if (!IsComplete()) return 0;
  const float distance = glm::distance(worldCamera->Owner().Position(), getWorldPos() + worldOffset);
  const float room = std::max(maxDistance - minDistance, 1e-6f);
  const float nearness = engine::Clamp01((maxDistance - distance) / room);
  object.SetLocalScale(Vector3(engine::Lerp(minScale, maxScale, curve.At(nearness))));
  return distance;
}
