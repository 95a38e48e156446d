#pragma once

#include "client/rules/data/HexPos.h"
#include "engine/core/Math.h"

namespace WorldShared {
class ContinentContext;
struct EntityData;
}  // namespace WorldShared

// Converts between cells of the world map and positions on the ground of its scene. Not to be confused with
// WorldShared::HexGrid, which stores a value for each cell.
struct HexGrid {
  static constexpr float HEX_SIZE = 10;  // distance from the center of a cell to its corners
  static constexpr float ROOT_3 = 1.7320508f;
  static constexpr float HALF_WIDTH = 8.660254f;

  static engine::Vector3 HexToWorld(const HexPos& hex) {  // the middle of the cell
    const float x = static_cast<float>(hex.q) * HALF_WIDTH * 2 + (hex.r & 1 ? HALF_WIDTH : 0);
    return {x, 0, static_cast<float>(hex.r) * HEX_SIZE * 1.5f};
  }
  engine::Vector3 GetHexWorldSpacePosition(const HexPos& hex) const { return HexToWorld(hex); }
  static HexPos WorldToHex(const engine::Vector3& position);  // ignores the height

  // The world server's coordinates are in units of HEX_SIZE.
  static engine::Vector3 ServerToWorld(float x, float y) { return {x * HEX_SIZE, 0, y * HEX_SIZE}; }

  // Returns the cell or position that the map's camera shows at a point of the screen, given in pixels. For the sky,
  // returns Invalid or the origin.
  static HexPos ScreenToHex(engine::Vector2 screenPos);
  static engine::Vector3 ScreenToWorld(engine::Vector2 screenPos);

  // Returns the cell on which an entity stands, or which it is crossing.
  static HexPos GetClosestHex(const WorldShared::ContinentContext& context, const WorldShared::EntityData& entity);
};
