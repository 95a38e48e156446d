#pragma once

#include <algorithm>
#include <array>

#include "engine/core/Math.h"

namespace engine {

class Camera;

// The space that a camera sees. The normals of its planes point inwards.
struct Frustum {
  enum Side { Left, Right, Bottom, Top, Near, Far };
  std::array<Plane, 6> planes;

  explicit Frustum(const Camera& camera);

  bool Sees(const Bounds& bounds) const {
    const Vector3 half = bounds.size * 0.5f;
    return std::ranges::all_of(planes, [&](const Plane& plane) {
      return glm::dot(plane.normal, bounds.center) + plane.distance + glm::dot(glm::abs(plane.normal), half) >= 0;
    });
  }
  bool Sees(const Vector3& center, float radius) const {
    return std::ranges::all_of(
        planes, [&](const Plane& plane) { return glm::dot(plane.normal, center) + plane.distance >= -radius; });
  }
};

}  // namespace engine
