#pragma once

#include <optional>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/scene/LayerMask.h"

// Rays among the colliders of the loaded scenes, on the layers that count. One collider alone is asked with
// Collider::Hit.
namespace engine {

// The nearest.
std::optional<RayHit> CastRay(const Ray& ray, float maxLength = kEndless, LayerMask layers = {});
// All of them, nearest first, in place of what was in `hits`.
void CastRayThrough(const Ray& ray, std::vector<RayHit>& hits, float maxLength = kEndless,
                    LayerMask layers = {});

}  // namespace engine
