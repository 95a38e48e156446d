#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/physics/Collider.h"

// Rays among the colliders of the loaded scenes. `layers` is a mask of those that count (engine/scene/Layers.h). One
// collider alone is asked with Collider::Hit.
namespace engine {

inline constexpr std::uint32_t kAllLayers = ~0u;

// The nearest.
std::optional<RayHit> CastRay(const Ray& ray, float maxLength = kEndless, std::uint32_t layers = kAllLayers);
// All of them, nearest first, in place of what was in `hits`.
void CastRayThrough(const Ray& ray, std::vector<RayHit>& hits, float maxLength = kEndless,
                    std::uint32_t layers = kAllLayers);

}  // namespace engine
