#include "engine/render/Shadows.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "engine/core/NeverDestroyed.h"
#include "engine/render/DepthTexture.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/DrawList.h"
#include "engine/render/DrawStatistics.h"
#include "engine/render/Globals.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/SceneObject.h"

namespace engine::render {
namespace {

constexpr int kMapPixels = 2048;      // width and height of a map; the maps lie side by side in one texture
constexpr float kCastersAbove = 100;  // how far a map reaches beyond its sphere, towards the sun
constexpr float kMaxShownHeight = 20, kMinShownHeight = -5;  // surfaces between these heights must receive shadows

struct Sphere {
  Vector3 center{0};
  float radius = 0;
  bool Contains(const Sphere& other) const { return glm::distance(center, other.center) + other.radius <= radius; }
};

// Returns a sphere around everything that the camera sees between two distances. Its size does not depend on the
// camera's direction.
Sphere SphereAround(const Camera& camera, float from, float to) {
  const float topSlope = std::tan(glm::radians(camera.fieldOfView) / 2);
  const float squaredCornerSlope = topSlope * topSlope * (1 + camera.Aspect() * camera.Aspect());
  const float ahead = std::min((from + to) * (1 + squaredCornerSlope) / 2, to);
  const float radius = std::hypot(to - ahead, to * std::sqrt(squaredCornerSlope));
  return {Vector3(glm::inverse(camera.WorldToCamera()) * Vector4(0, 0, ahead, 1)), radius};
}

// Returns the distances of the nearest and the farthest surface that may receive shadows, at most `maxDistance`.
std::pair<float, float> LitDistances(const Camera& camera, float maxDistance) {
  const Matrix toCamera = camera.WorldToCamera();
  const float height = glm::inverse(toCamera)[3].y;
  float first = maxDistance, last = 0;
  for (const Vector2 corner : {Vector2(0, 0), {0, 1}, {1, 0}, {1, 1}}) {
    const Vector3 ray = camera.ViewportToRay(corner).direction;
    const float ahead = (toCamera * Vector4(ray, 0)).z;
    const float slope = std::max(-ray.y, 1e-4f);
    first = std::min(first, std::max(height - kMaxShownHeight, 0.0f) / slope * ahead);
    last = std::max(last, std::max(height - kMinShownHeight, 0.0f) / slope * ahead);
  }
  return {first, std::clamp(last, std::min(first + 1, maxDistance), maxDistance)};
}

// One shadow map: the content of a sphere, as seen from the sun.
struct SunView {
  Camera camera;  // has no scene object
  Sphere sphere;
  Vector3 sun{0};
  Held<Material> casterMaterial = MakeAsset<Material>(Shader::Find("ShadowCaster"));
  DrawList casters{casterMaterial};
  std::uint64_t drawnState = 0;  // state of the static casters in the map; 0: nothing drawn yet
  bool isCopied = false;         // whether this map is the same in completeMap as in staticMap

  float PixelSize() const { return 2 * sphere.radius / kMapPixels; }

  // Makes the map cover what is seen. The map moves by whole pixels, so that the edges of shadows do not flicker when
  // the camera moves. It covers a little more than needed, so that it can be reused for a while.
  void Follow(const Sphere& visible, const Quaternion& rotation) {
    constexpr float kSameDirection = 0.99996f;  // the cosine of half a degree
    const Vector3 direction = rotation * Vector3(0, 0, 1);
    const bool isFitting = sphere.Contains(visible) && visible.radius * 1.7f > sphere.radius;
    if (isFitting && glm::dot(direction, sun) > kSameDirection) return;
    sphere = {visible.center, std::exp2(std::ceil(std::log2(visible.radius * 1.1f) * 4) / 4)};
    sun = direction;
    drawnState = 0;
    const Matrix toSun = glm::inverse(Compose(Vector3(0), rotation, Vector3(1)));
    const Vector3 center(toSun * Vector4(sphere.center, 1));
    const float x = std::floor(center.x / PixelSize()) * PixelSize();
    const float y = std::floor(center.y / PixelSize()) * PixelSize();
    const float r = sphere.radius;
    camera.SetWorldToCamera(toSun);
    camera.SetProjection(glm::ortho(x - r, x + r, y - r, y + r, center.z - r - kCastersAbove, center.z + r));
  }

  // Returns the matrix from the world to the map, whose coordinates go from 0 to 1. It shifts surfaces slightly towards
  // the sun, so that they do not shade themselves.
  Matrix WorldToMap() const {
    const float bias = PixelSize() / (2 * sphere.radius + kCastersAbove);
    return Compose({0.5f, 0.5f, 0.5f - bias}, kNoRotation, Vector3(0.5f)) * camera.Projection() *
           camera.WorldToCamera();
  }

  void Draw(DrawList::Part part) {
    static const int toScreen = Property("_WorldToScreen").Id();
    ViewValues().SetMatrix(toScreen, camera.Projection() * camera.WorldToCamera());
    casters.Draw(part);
    statistics.casters += casters.Count(part);
  }
};

// Shadow maps, side by side in a texture: the first for near objects, the last for everything. `staticMap` contains
// only static objects, `completeMap` also moving ones.
struct Maps {
  std::array<SunView, 2> views;
  Held<DepthTexture> staticMap = MakeAsset<DepthTexture>(kMapPixels, kMapPixels);
  Held<DepthTexture> completeMap = MakeAsset<DepthTexture>(kMapPixels, kMapPixels);

  std::span<SunView> Begin(int count) {
    for (const auto& map : {staticMap, completeMap}) map->Resize(count * kMapPixels, kMapPixels);
    for (SunView& view : views) {
      if (!staticMap->IsCreated()) view.drawnState = 0;
      if (!completeMap->IsCreated()) view.isCopied = false;
    }
    return std::span(views).last(static_cast<std::size_t>(count));
  }
  void DrawStatic(SunView& view, const Rect& part) {
    const std::uint64_t state = view.casters.StaticState() | 1;
    if (view.drawnState == state || !staticMap->BindArea(part)) return;
    staticMap->Clear(part);
    view.Draw(DrawList::Static);
    view.drawnState = state;
    view.isCopied = false;
  }
  void DrawMoving(SunView& view, const Rect& part, bool hasMovingCasters) {
    if (view.isCopied && !hasMovingCasters) return;
    completeMap->CopyFrom(*staticMap, part);
    view.isCopied = !hasMovingCasters;
    if (hasMovingCasters && completeMap->BindArea(part)) view.Draw(DrawList::Moving);
  }
};

}  // namespace

bool HasShadows(const Camera& camera) {
  const DirectionalLight* sun = DirectionalLight::Sun();
  const QualitySettings& quality = QualitySettings::Instance();
  return gl::HasDevice() && !camera.isOrthographic && sun && sun->shadows != DirectionalLight::Shadows::None &&
         quality.shadows != QualitySettings::Shadows::Off && quality.shadowDistance > 0;
}

void DrawShadows(const Camera& camera) {
  using Update = QualitySettings::ShadowUpdate;
  static const int map = Property("_ShadowMap").Id();
  static const int toMap = Property("_WorldToShadow").Id();
  static const int params = Property("_ShadowParams").Id();
  static const int mapFraction = Property("_ShadowShare").Id();
  ViewValues().SetVector(params, Vector4(0));
  if (!HasShadows(camera)) return;

  static NeverDestroyed<Maps> maps;
  const DirectionalLight& sun = *DirectionalLight::Sun();
  const QualitySettings& quality = QualitySettings::Instance();
  const float maxDistance = std::min(camera.farClip, quality.shadowDistance);
  const auto [first, last] = LitDistances(camera, maxDistance);
  const std::span<SunView> views = maps->Begin(std::clamp(quality.shadowMaps, 1, 2));
  const auto partOf = [&](const SunView& view) {
    return Rect{static_cast<float>(&view - views.data()) * kMapPixels, 0, kMapPixels, kMapPixels};
  };
  const auto movesIn = [&](const SunView& view) {
    const bool canMove = quality.shadowUpdate == Update::Dynamic ||
                         (quality.shadowUpdate == Update::LastIsStatic && &view != &views.back());
    return canMove && view.casters.Count(DrawList::Moving) > 0;
  };
  for (SunView& view : views) {
    const bool coversAll = &view == &views.back();
    view.Follow(SphereAround(camera, first, coversAll ? last : std::lerp(first, last, 0.25f)), sun.Owner().Rotation());
    view.camera.cullingMask = quality.castingLayers == ~0u ? camera.cullingMask : quality.castingLayers;
    view.casters.Collect(view.camera, /*separatesStatic=*/true);
    maps->DrawStatic(view, partOf(view));
  }
  const bool hasMovingCasters = std::ranges::any_of(views, movesIn);
  for (SunView& view : views) {
    if (hasMovingCasters) maps->DrawMoving(view, partOf(view), movesIn(view));
  }

  const bool areSoft =
      sun.shadows == DirectionalLight::Shadows::Soft && quality.shadows == QualitySettings::Shadows::All;
  GlobalKeywords().Set("SOFT_SHADOWS", areSoft);
  const std::array worldToMaps{views.front().WorldToMap(), views.back().WorldToMap()};
  ViewValues().SetTexture(map, hasMovingCasters ? maps->completeMap : maps->staticMap);
  ViewValues().SetVectors(toMap, {&worldToMaps[0][0], 8});
  // Includes a hash of what was drawn, so that cached pictures of a scene are renewed when its shadows change.
  const std::uint64_t drawnHash = views.front().drawnState + views.back().drawnState * 3;
  ViewValues().SetVector(mapFraction,
                         {1.0f / static_cast<float>(views.size()), static_cast<float>(drawnHash % 0xffffff), 0, 0});
  ViewValues().SetVector(params,
                         {sun.shadowStrength, views.front().PixelSize(), views.back().PixelSize(), maxDistance});
}

}  // namespace engine::render
