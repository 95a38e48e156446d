#include "engine/physics/Rays.h"

#include <algorithm>

#include "engine/physics/ColliderTree.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

bool IsOn(const Collider& collider, std::uint32_t layers) { return (layers >> collider.Owner().Layer() & 1) != 0; }

}  // namespace

std::optional<RayHit> CastRay(const Ray& ray, float maxLength, std::uint32_t layers) {
  std::optional<RayHit> nearest;
  for (Collider* collider : ColliderTree::Instance().Along(ray, maxLength)) {
    if (!IsOn(*collider, layers)) continue;
    if (const auto hit = collider->Hit(ray, nearest ? nearest->distance : maxLength)) nearest = hit;
  }
  return nearest;
}

void CastRayThrough(const Ray& ray, std::vector<RayHit>& hits, float maxLength, std::uint32_t layers) {
  hits.clear();
  for (Collider* collider : ColliderTree::Instance().Along(ray, maxLength)) {
    if (!IsOn(*collider, layers)) continue;
    if (const auto hit = collider->Hit(ray, maxLength)) hits.push_back(*hit);
  }
  std::ranges::sort(hits, {}, &RayHit::distance);
}

}  // namespace engine
