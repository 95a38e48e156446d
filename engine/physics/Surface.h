#pragma once

#include <cstdint>
#include <span>

#include "engine/core/Math.h"

namespace engine {

// The shape of a mesh, for colliders.
class Surface {
 public:
  virtual ~Surface() = default;
  virtual std::span<const Vector3> Points() const = 0;
  virtual std::span<const std::uint32_t> Indices() const = 0;  // three per triangle, clockwise as seen from outside
};

}  // namespace engine
