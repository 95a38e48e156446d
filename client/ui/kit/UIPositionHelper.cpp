/*
 * Places UI objects over points in the world and scales them by their distance from the camera.
 * MappingOf combines both cameras into a projection and a plane in UI world space, and FindPoint
 * uses these to turn a world position into a point on that plane. For local positions, UiPlaneIn
 * first converts the plane into the space of `gameObject`. Both functions cache one result in
 * static variables without locking, so calls must stay on one thread.
 */
#include "client/ui/kit/UIPositionHelper.h"

#include <algorithm>

#include "engine/core/Time.h"

using engine::Matrix;
using engine::Vector3;
using engine::Vector4;

namespace {

// The state that a camera's view depends on, compared to detect changes within a frame.
struct Viewpoint {
  // A null camera never equals a real one, so the caches cannot match before they are first
  // filled.
  const engine::Camera* camera = nullptr;
  std::uint32_t placementVersion = 0;
  float angle = 0, height = 0;
  bool operator==(const Viewpoint&) const = default;
};
Viewpoint ViewpointOf(const engine::Camera& camera) {
  return {&camera, camera.Owner().PlacementVersion(), camera.fieldOfView, camera.orthographicSize};
}

// `right` and `up` span the whole screen and are not unit vectors, so the corner plus half of each
// is the center.
struct Plane {
  Vector3 corner{0}, right{0}, up{0};
};

// Maps points in the world to points on the plane of the UI that appear at the same place on the screen. Cached,
// because many objects use the same cameras in each frame.
struct WorldToUiMapping {
  Viewpoint world, ui;
  std::int64_t frame = -1;
  Matrix viewProjection{1};
  Plane plane;

  // Returns the point on `uiPlane` that covers `worldPos`.
  Vector3 FindPoint(const Vector3& worldPos, const Plane& uiPlane) const {
    const Vector4 projected = viewProjection * Vector4(worldPos, 1);
    // Points level with a perspective camera have a w of 0, which must not be divided by.
    const float width = projected.w != 0 ? projected.w : 1e-6f;
    // Projected coordinates run from -1 to 1 and are turned into shares of the plane's edges: -1
    // gives 0, the corner; 0 gives 0.5, the middle; 1 gives the far edge.
    return uiPlane.corner + uiPlane.right * ((projected.x / width + 1) / 2) +
           uiPlane.up * ((projected.y / width + 1) / 2);
  }
};

const WorldToUiMapping& MappingOf(const engine::Camera& world, const engine::Camera& ui) {
  static WorldToUiMapping mapping;
  const Viewpoint worldView = ViewpointOf(world);
  const Viewpoint uiView = ViewpointOf(ui);
  const std::int64_t frame = engine::time::FrameNumber();
  // The frame alone is not enough, because a camera can move or zoom between two calls in the same
  // frame.
  if (mapping.frame == frame && mapping.world == worldView && mapping.ui == uiView) return mapping;
  // Goes through the pixels of the world camera, so the plane still lines up if the cameras cover
  // different parts of the screen.
  const auto onPlane = [&](const Vector3& point) {
    return ui.ScreenToWorld({engine::Vector2(world.ViewportToScreen(point)), 0});
  };
  const Vector3 corner = onPlane({0, 0, 0});
  // Three corners are enough, because the fourth follows from the two edges.
  mapping = {worldView,
             uiView,
             frame,
             world.Projection() * world.WorldToCamera(),
             {corner, onPlane({1, 0, 0}) - corner, onPlane({0, 1, 0}) - corner}};
  return mapping;
}

// Returns the plane of the UI in the local space of an object. It is cached, because successive calls often use the
// same object.
const Plane& UiPlaneIn(const engine::SceneObject& space, const WorldToUiMapping& mapping) {
  struct CacheKey {
    const engine::SceneObject* space = nullptr;
    std::uint32_t placementVersion = 0;
    Viewpoint world, ui;
    std::int64_t frame = -1;
    bool operator==(const CacheKey&) const = default;
  };
  static CacheKey cachedKey;
  static Plane local;
  // Includes the placement of `space`, so the plane is converted again when that object moves,
  // even within a frame.
  const CacheKey key{&space, space.PlacementVersion(), mapping.world, mapping.ui, mapping.frame};
  if (cachedKey == key) return local;
  cachedKey = key;
  const Plane& plane = mapping.plane;
  const Vector3 corner = space.ToLocal(plane.corner);
  // Converts the end points and then subtracts the corner, which cancels the translation that
  // converting an edge as a point would add.
  local = {corner, space.ToLocal(plane.corner + plane.right) - corner, space.ToLocal(plane.corner + plane.up) - corner};
  return local;
}

}  // namespace

UIPositionHelper::UIPositionHelper(Camera worldCamera, Camera uiCamera, Hux::Function<Vector3> getWorldPos,
                                   engine::Ref<SceneObject> gameObject)
    : worldCamera(std::move(worldCamera)),
      uiCamera(std::move(uiCamera)),
      getWorldPos(std::move(getWorldPos)),
      gameObject(std::move(gameObject)) {}

void UIPositionHelper::SetPosition(const Vector3& worldOffset) {
  if (!IsComplete()) return;
  const WorldToUiMapping& mapping = MappingOf(*worldCamera, *uiCamera);
  gameObject->SetPosition(mapping.FindPoint(getWorldPos() + worldOffset, mapping.plane));
}

void UIPositionHelper::SetPosition(SceneObject& object, const Vector3& worldOffset, Vector2 uiOffset) {
  if (!IsComplete()) return;
  // The result is in the local space of `gameObject`, so it fits objects whose parent is
  // `gameObject`. `uiOffset` is in the same units.
  const Vector3 position(GetLocalUIPos(getWorldPos() + worldOffset) + uiOffset, 0);
  if (position != object.LocalPosition()) object.SetLocalPosition(position);
}

engine::Vector2 UIPositionHelper::GetLocalUIPos(const Vector3& worldPos) const {
  if (!IsComplete()) return Vector2(0);
  const WorldToUiMapping& mapping = MappingOf(*worldCamera, *uiCamera);
  return Vector2(mapping.FindPoint(worldPos, UiPlaneIn(*gameObject, mapping)));
}

float UIPositionHelper::SetScale(SceneObject& object, const Vector3& worldOffset, float minDistance, float maxDistance,
                                 float minScale, float maxScale, const engine::Curve& curve) const {
  // The caller gets 0 both here and when the camera is exactly at the target.
  if (!IsComplete()) return 0;
  const float distance = glm::distance(worldCamera->Owner().Position(), getWorldPos() + worldOffset);
  // Keeps the division valid if both distances are equal; the scale then switches almost at once
  // at that distance.
  const float range = std::max(maxDistance - minDistance, 1e-6f);
  // Gives 1 at `minDistance` or closer and 0 from `maxDistance` on. Between 10 and 30, a distance
  // of 15 gives 15 / 20 = 0.75, which the curve then shapes before it blends the scales.
  const float nearness = engine::Clamp01((maxDistance - distance) / range);
  object.SetLocalScale(Vector3(engine::Lerp(minScale, maxScale, curve.At(nearness))));
  return distance;
}
