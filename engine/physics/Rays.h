#pragma once

#include <optional>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/scene/LayerMask.h"

// Casts rays against the colliders in the loaded scenes, on the given layers. For a single collider, use Collider::Hit.
namespace engine {

// Returns the nearest hit.
std::optional<RayHit> CastRay(const Ray& ray, float maxLength = kInfiniteLength, LayerMask layers = {});
// Replaces `hits` with all hits, nearest first.
void CastRayThrough(const Ray& ray, std::vector<RayHit>& hits, float maxLength = kInfiniteLength,
                    LayerMask layers = {});

}  // namespace engine
