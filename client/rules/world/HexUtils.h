#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/HexGrid.h"
#include "engine/core/Bytes.h"

namespace WorldShared {

class ContinentContext;
struct EntityData;

// A point of the plane that the hexes lie on.
struct Vec2 {
  float x = 0;
  float y = 0;

  static const Vec2 Zero;

  bool operator==(const Vec2&) const = default;
  Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
  Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
  Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
  float Magnitude() const;
  std::string ToString() const;  // "1.5,2"

  static Vec2 Lerp(Vec2 a, Vec2 b, float t) { return {(b.x - a.x) * t + a.x, (b.y - a.y) * t + a.y}; }
  static float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
  static Vec2 Normalize(Vec2 a);
};
inline constexpr Vec2 Vec2::Zero{};

// The grid of the world map. Its hexes stand on a point; r grows to the north, q to the east, and odd rows lie half a
// hex further east. The server comes to the same numbers, so every step here is the server's. A HexDir that is no
// direction throws std::out_of_range.
struct HexUtils {
  static constexpr float ROOT_3 = 1.7320508f;
  static constexpr float HEX_SIZE = 1;  // from the centre to a corner
  static constexpr float HEX_WIDTH = 1.7320508f;
  static constexpr float ONE_OVER_HEX_WIDTH = 0.57735026f;
  static constexpr float HEX_HALF_WIDTH = 0.8660254f;
  static constexpr int MAX_SEARCH_RADIUS = 100;  // for callers of the searches

  static int GetHexDistance(HexPos hexA, HexPos hexB);  // in steps
  static bool AreAdjacent(HexPos hexPosA, HexPos hexPosB) { return GetHexDistance(hexPosA, hexPosB) == 1; }
  static bool IsWithinRadius(HexPos hexPosA, HexPos hexPosB, int maxRadius) {
    return hexPosA == hexPosB || GetHexDistance(hexPosA, hexPosB) <= maxRadius;
  }

  static HexDir Inverse(HexDir hexDir) { return static_cast<HexDir>((static_cast<int>(hexDir) + 3) % 6); }
  static HexPos GetHexCorner(HexPos pos, HexDir dir);              // the neighbour
  static HexPos GetHexCorner(HexPos pos, HexDir dir, int radius);  // so many steps straight on
  // The first step so many times over: no straight line to the north or south, where rows take turns.
  static HexPos OffsetPos(HexPos pos, HexDir dir, int dist);

  // Adds the hexes at exactly that distance, clockwise from the north-west corner.
  static void GetRing(HexPos pos, int radius, std::vector<HexPos>& hexList);
  // Calls `func` for the centre, then ring by ring.
  static void ApplyToArea(HexPos centerPos, int maxRadius, const std::function<void(HexPos)>& func);

  // The nearest hex that fits `predicate`, and for which `isDone` then holds too, where one is given. The way there may
  // lead over hexes that do not fit. HexPos::Invalid when there is none.
  static HexPos IterateBFS(HexPos pos, const std::function<bool(HexPos)>& predicate,
                           const std::function<bool()>& isDone, int maxRadius);
  // Spreads from `pos` over hexes that fit. One that does not may be asked for again.
  static void FillBFS(HexPos pos, const std::function<bool(HexPos)>& predicate, int maxRadius);

  static Vec2 HexToVec2(HexPos hexPos);  // its centre
  static HexPos WorldToHex(Vec2 worldPos);
  static HexPos GetClosestHex(const ContinentContext& context, const EntityData& entity);  // which it is shown on
  // In hexes; `offset` is where something stands in hex `a`, seen from its centre.
  static float GetStraightLineDistance(HexPos a, HexPos b, Vec2 offset);

  // Reads a map: a line of numbers with commas for each row, the northernmost first. It is as wide as it is high.
  // Throws std::runtime_error where the text is no map, or one beyond all measure.
  static HexGrid<std::int32_t> ParseCSV(engine::BytesView packed);  // by gzip
  static HexGrid<std::int32_t> ParseCSV(std::string_view text);

  // The corners of a cube, whose diagonal plane the hexes are: x + y + z is 0.
  struct HexCubeCoord {
    float x = 0;
    float y = 0;
    float z = 0;

    HexCubeCoord(float x, float y, float z) : x(x), y(y), z(z) {}
    explicit HexCubeCoord(HexPos pos);
    HexCubeCoord Round() const;
    HexPos ToHexPos() const;
  };
};

}  // namespace WorldShared
