/*
 * Computes the tile pixel by pixel from a hash of the name: the lowest 8 bits choose the hue, the
 * next 15 the filled cells of the sign. The distance from a box with round corners yields both the
 * border and the soft outline.
 */
#include "engine/render/StandIn.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {
namespace {

constexpr int kCells = 5;  // of the sign, each way; its right half mirrors the left one

// The same on every machine, unlike std::hash.
std::uint32_t Hash(std::string_view text) {
  std::uint32_t hash = 2166136261u;
  for (const char letter : text) hash = (hash ^ static_cast<std::uint8_t>(letter)) * 16777619u;
  hash ^= hash >> 15;
  hash *= 0x2c1b3c6du;
  return hash ^ hash >> 12;
}

// Each channel lies between 0.45 and 1 times `light`. Turn 0 is red: the first channel gets all of
// `light`, the others 0.45 of it.
Color Hue(float turn, float light) {
  const auto part = [&](float shift) {
    const float at = std::abs(std::fmod(turn + shift, 1.0f) * 6 - 3) - 1;
    return light * (0.45f + 0.55f * Clamp01(at));
  };
  return {part(0), part(2.0f / 3), part(1.0f / 3), 1};
}

// How far outside a box with round corners a point lies; negative inside.
float OutsideOfBox(Vector2 point, Vector2 half, float corner) {
  const Vector2 beyond = glm::abs(point) - half + corner;
  return glm::length(glm::max(beyond, Vector2(0))) + std::min(std::max(beyond.x, beyond.y), 0.0f) - corner;
}

}  // namespace

Picture DrawStandIn(std::string_view name, int width, int height) {
  Picture picture(std::max(width, 1), std::max(height, 1));
  const std::uint32_t hash = Hash(name);
  const float turn = static_cast<float>(hash & 0xff) / 256;
  const Color fill = Hue(turn, 0.55f), edge = Hue(turn, 0.9f);
  const Vector2 half = Vector2(picture.width, picture.height) * 0.5f;
  const float shorter = std::min(half.x, half.y), line = std::max(shorter / 12, 1.0f);
  const float cell = shorter * 1.1f / kCells;

  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      const Vector2 point = Vector2(x, y) + 0.5f - half;
      const float outside = OutsideOfBox(point, half, shorter / 4);
      const int column = static_cast<int>(std::abs(point.x) / cell + 0.5f),
                row = static_cast<int>(point.y / cell + 2.5f);
      // The cast to int rounds towards zero, so points just before the first row would get row 0
      // as well. The comparison with -2.5 keeps them out.
      const bool isInSign = column <= kCells / 2 && point.y / cell > -2.5f && row < kCells;
      // Five rows of three columns use bits 8 to 22. Testing isInSign first keeps the shift within
      // this range.
      const bool isSign = isInSign && hash >> (8 + (row * 3 + column)) & 1;
      // Changes from fill to edge within one pixel, where the border of width `line` begins.
      Color color = Lerp(fill, edge, Clamp01(outside + line + 0.5f));
      if (isSign) color = edge;
      color.a = Clamp01(0.5f - outside);
      picture.At(x, y) = Pixel(color);
    }
  }
  return picture;
}

}  // namespace engine
