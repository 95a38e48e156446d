#pragma once

#include <cstdint>
#include <span>

#include "engine/core/Math.h"

namespace engine {

// What a mesh shows of itself to a collider.
class Surface {
 public:
  virtual ~Surface() = default;
  virtual std::span<const Vector3> Points() const = 0;
  virtual std::span<const std::uint32_t> Corners() const = 0;  // three a triangle, clockwise as seen from outside
};

}  // namespace engine
