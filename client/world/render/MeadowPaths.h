#pragma once

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"

// The paths that wind over the meadows of the map. Must match content/shaders/World/Ground.glsl, which draws them where
// a low-frequency noise is one half.
namespace MeadowPaths {

// Returns the approximate distance from a point of the map to the center of the nearest path; less exact when far away.
inline float Distance(engine::Vector2 point) {
  using engine::Vector2, engine::Vector3;
  constexpr float kNoiseCellSize = 130;
  const Vector2 swapped(point.y, point.x);
  const Vector2 slow = swapped * Vector2(0.045f, 0.038f), fast = swapped * Vector2(0.11f, 0.098f);
  const Vector2 lean = Vector2(0.405f, 0.342f) * glm::cos(slow) + Vector2(0.44f, 0.392f) * glm::cos(fast);
  const Vector2 bent =
      (point + 9.f * glm::sin(slow) + 4.f * glm::sin(fast)) / kNoiseCellSize + Vector2(67.75f, 105.25f);
  const Vector2 cell = glm::floor(bent);
  const Vector2 part = bent - cell;
  const Vector2 share = part * part * (3.f - 2.f * part);
  const auto chance = [&](float x, float y) {
    Vector3 p = glm::fract(Vector3(cell.x + x, cell.y + y, cell.x + x) * 0.1031f);
    p += glm::dot(p, Vector3(p.y, p.z, p.x) + 33.33f);
    return glm::fract((p.x + p.y) * p.z);
  };
  const float a = chance(0, 0);
  const float b = chance(1, 0);
  const float c = chance(0, 1);
  const float twist = a - b - c + chance(1, 1);
  Vector2 slope = 6.f * part * (1.f - part) * (Vector2(b - a, c - a) + twist * Vector2(share.y, share.x));
  slope += Vector2(slope.y * lean.y, slope.x * lean.x);
  const float height = a + (b - a) * share.x + (c - a) * share.y + twist * share.x * share.y;
  return std::abs(height - 0.5f) * kNoiseCellSize / std::max(glm::length(slope), 0.1f);
}

}  // namespace MeadowPaths
