#include "engine/core/Random.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <random>

namespace engine::random {
namespace {

std::mt19937_64& Generator() {
  thread_local std::mt19937_64 generator{std::random_device()()};
  return generator;
}

// Each corner of the noise's grid has a random slope. Returns what the corner (x, y) contributes to a point at an
// offset of (dx, dy) from it.
float CornerContribution(std::int64_t x, std::int64_t y, float dx, float dy) {
  std::uint64_t hash =
      static_cast<std::uint64_t>(x) * 0x9E3779B97F4A7C15 ^ static_cast<std::uint64_t>(y) * 0xC2B2AE3D27D4EB4F;
  hash = (hash ^ (hash >> 29)) * 0xBF58476D1CE4E5B9;
  const float angle = static_cast<float>(hash >> 40) * (6.2831853f / (1 << 24));
  return std::cos(angle) * dx + std::sin(angle) * dy;
}

float Ease(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

}  // namespace

void Seed(std::uint64_t seed) { Generator().seed(seed); }

float Value() { return static_cast<float>(Generator()() >> 40) / 0xFFFFFF; }

float Range(float from, float to) { return from + (to - from) * Value(); }

int Range(int from, int below) {
  return below > from ? std::uniform_int_distribution(from, below - 1)(Generator()) : from;
}

glm::vec3 InUnitSphere() {
  for (;;) {
    const glm::vec3 point(Range(-1.0f, 1.0f), Range(-1.0f, 1.0f), Range(-1.0f, 1.0f));
    if (glm::dot(point, point) <= 1) return point;
  }
}

float Noise(float x, float y) {
  const float left = std::floor(x), bottom = std::floor(y);
  const auto column = static_cast<std::int64_t>(left), row = static_cast<std::int64_t>(bottom);
  const float dx = x - left, dy = y - bottom;
  const float across = Ease(dx);
  const float low =
      std::lerp(CornerContribution(column, row, dx, dy), CornerContribution(column + 1, row, dx - 1, dy), across);
  const float high = std::lerp(CornerContribution(column, row + 1, dx, dy - 1),
                               CornerContribution(column + 1, row + 1, dx - 1, dy - 1), across);
  constexpr float kSteepest = 0.70710678f;  // maximum of the interpolated value, as slopes have length 1
  return 0.5f + std::lerp(low, high, Ease(dy)) * (0.5f / kSteepest);
}

}  // namespace engine::random
