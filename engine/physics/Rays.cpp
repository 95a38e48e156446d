/*
 * Takes the colliders that ColliderTree finds along a ray, skips those on other layers, and asks
 * the rest for their exact hits.
 */
#include "engine/physics/Rays.h"

#include <algorithm>

#include "engine/physics/ColliderTree.h"
#include "engine/scene/SceneObject.h"

namespace engine {

std::optional<RayHit> CastRay(const Ray& ray, float maxLength, LayerMask layers) {
  std::optional<RayHit> nearest;
  for (Collider* collider : ColliderTree::Instance().FindAlongRay(ray, maxLength)) {
    if (!layers.Has(collider->Owner().Layer())) continue;
    // The best distance so far becomes the limit for the next collider. Nothing is compared here,
    // so Hit must not return anything beyond the length it is given.
    if (const auto hit = collider->Hit(ray, nearest ? nearest->distance : maxLength)) nearest = hit;
  }
  return nearest;
}

void CastRayThrough(const Ray& ray, std::vector<RayHit>& hits, float maxLength, LayerMask layers) {
  hits.clear();
  for (Collider* collider : ColliderTree::Instance().FindAlongRay(ray, maxLength)) {
    if (!layers.Has(collider->Owner().Layer())) continue;
    if (const auto hit = collider->Hit(ray, maxLength)) hits.push_back(*hit);
  }
  std::ranges::sort(hits, {}, &RayHit::distance);
}

}  // namespace engine
