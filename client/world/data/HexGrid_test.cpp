/*
 * Checks HexGrid's conversions against each other and against HexUtils, in odd, even and negative
 * rows.
 */
#include "client/world/data/HexGrid.h"

#include <gtest/gtest.h>

#include "client/rules/world/HexUtils.h"

namespace {

TEST(HexGridTest, ConvertsBetweenCellsAndPositions) {
  EXPECT_EQ(HexGrid::HexToWorld({1, 0}), engine::Vector3(2 * 8.660254f, 0, 0));
  EXPECT_EQ(HexGrid::HexToWorld({-1, -1}), engine::Vector3(-8.660254f, 0, -15)) << "row -1 must count as an odd row";
  for (std::int32_t q = -40; q <= 1000; q += 13) {
    // The odd step makes rows alternate between odd and even, so both shifted and unshifted rows
    // are covered.
    for (std::int32_t r = -5; r <= 1000; r += 7) {
      const HexPos hex{q, r};
      const engine::Vector3 center = HexGrid::HexToWorld(hex);
      const WorldShared::Vec2 server = WorldShared::HexUtils::HexToVec2(hex);
      ASSERT_LT(glm::distance(HexGrid::ServerToWorld(server.x, server.y), center), 0.01f) << hex.ToString();
      // Each offset stays just inside the cell, whose sides are 8.66 and whose corners are 10 from
      // the center. At x = 4 the slanted edge lies at z = -7.69.
      for (const engine::Vector3 offset :
           {engine::Vector3(0), {8.5f, 50, 0}, {-8.5f, 0, 0}, {0, 0, 9.5f}, {4, 0, -7}}) {
        ASSERT_EQ(HexGrid::WorldToHex(center + offset), hex) << hex.ToString() << " off by " << offset.x << offset.z;
      }
    }
  }
}

}  // namespace
