#pragma once

#include <cstdint>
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

// A point on the plane of the hexes.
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

// The grid of the world map. Each hex has a corner at its top; r increases to the north, q to the east, and odd rows
// are shifted half a hex to the east. Results must equal the server's exactly, so do not reorder calculations. An
// invalid HexDir throws std::out_of_range.
struct HexUtils {
  static constexpr float ROOT_3 = 1.7320508f;
  static constexpr float HEX_SIZE = 1;  // from the center to a corner
  static constexpr float HEX_WIDTH = 1.7320508f;
  static constexpr float ONE_OVER_HEX_WIDTH = 0.57735026f;
  static constexpr float HEX_HALF_WIDTH = 0.8660254f;
  static constexpr int MAX_SEARCH_RADIUS = 100;  // suggested maximum for the searches below
  static constexpr int CHAR_COMMA = ',' - '0', CHAR_NEGATIVE = '-' - '0';

  static int GetHexDistance(HexPos hexA, HexPos hexB);  // in steps
  static bool AreAdjacent(HexPos hexPosA, HexPos hexPosB) { return GetHexDistance(hexPosA, hexPosB) == 1; }
  static bool IsWithinRadius(HexPos hexPosA, HexPos hexPosB, int maxRadius) {
    return hexPosA == hexPosB || GetHexDistance(hexPosA, hexPosB) <= maxRadius;
  }

  static HexDir Inverse(HexDir hexDir) { return static_cast<HexDir>((static_cast<int>(hexDir) + 3) % 6); }
  static HexPos GetHexCorner(HexPos pos, HexDir dir);              // the neighbor
  static HexPos GetHexCorner(HexPos pos, HexDir dir, int radius);  // the hex `radius` steps away in a straight line
  // Multiplies the first step by `dist`. In diagonal directions this does not follow a straight line, because every
  // other row is shifted.
  static HexPos OffsetPos(HexPos pos, HexDir dir, int dist);

  // Adds the hexes at exactly this distance, clockwise from the northwest corner.
  static void GetRing(HexPos pos, int radius, std::vector<HexPos>& hexList);
  // Calls `func` for the center, then ring by ring.
  static void ApplyToArea(HexPos centerPos, int maxRadius, const std::function<void(HexPos)>& func);

  // Returns the nearest hex that matches `predicate`; HexPos::Invalid if there is none. If `isDone` is given, it is
  // called for each match, and the search continues until it returns true. The search also crosses hexes that do not
  // match.
  static HexPos IterateBFS(HexPos pos, const std::function<bool(HexPos)>& predicate,
                           const std::function<bool()>& isDone, int maxRadius);
  // Flood fill from `pos` over hexes that match. `predicate` may be called repeatedly for hexes that do not match.
  static void FillBFS(HexPos pos, const std::function<bool(HexPos)>& predicate, int maxRadius);

  static Vec2 HexToVec2(HexPos hexPos);  // the hex's center
  static HexPos WorldToHex(Vec2 worldPos);
  // Returns the hex that the entity stands on or is crossing.
  static HexPos GetClosestHex(const ContinentContext& context, const EntityData& entity);
  // Returns the distance in hexes. `offset` is the position within hex `a`, relative to its center.
  static float GetStraightLineDistance(HexPos a, HexPos b, Vec2 offset);

  // Parses a square map: a line of comma-separated numbers for each row, the northernmost first. Throws
  // std::runtime_error if the text is invalid or too large.
  static HexGrid<std::int32_t> ParseCSV(engine::BytesView packed);  // compressed by gzip
  static HexGrid<std::int32_t> ParseCSV(std::string_view text);

  // Cube coordinates of a hex: x + y + z is 0.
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
