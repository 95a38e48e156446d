/*
 * Checks hex-grid arithmetic on offset coordinates, where odd rows sit half a hex further east, so
 * the column a step leads to depends on the row it starts from. The cases go from distances and
 * straight walks to rings, areas and outward searches, then to the conversion between hexes and
 * points, and finally to maps read from CSV text or compressed bytes. The tests share no state.
 */
#include "client/rules/world/HexUtils.h"

#include <gtest/gtest.h>

#include <unordered_set>

#include "client/core/data/GzipStream.h"

namespace WorldShared {
namespace {

TEST(HexUtils, CountsSteps) {
  EXPECT_EQ(HexUtils::GetHexDistance({0, 0}, {0, 1}), 1);
  EXPECT_EQ(HexUtils::GetHexDistance({0, 0}, {-1, 1}), 1);
  EXPECT_EQ(HexUtils::GetHexDistance({0, 0}, {1, 2}), 2);
  EXPECT_EQ(HexUtils::GetHexDistance({0, 1}, {1, 2}), 1);
  EXPECT_EQ(HexUtils::GetHexDistance({3, -3}, {10, -3}), 7);
  // A hex is near itself even when the radius is negative.
  EXPECT_TRUE(HexUtils::IsWithinRadius({1, 1}, {1, 1}, -1));
  EXPECT_FALSE(HexUtils::IsWithinRadius({1, 1}, {3, 1}, 1));
}

TEST(HexUtils, GoesStraightFromEveryRow) {
  // The starts include even, odd and negative rows, because a neighbour's column is found
  // differently in even and odd rows.
  for (const HexPos start : {HexPos{0, 0}, HexPos{4, 7}, HexPos{-3, -5}, HexPos{2, -6}}) {
    for (int side = 0; side < 6; ++side) {
      const auto dir = static_cast<HexDir>(side);
      HexPos walked = start;
      for (int steps = 0; steps < 6; ++steps) {
        EXPECT_EQ(HexUtils::GetHexCorner(start, dir, steps), walked) << start.ToString() << side;
        EXPECT_EQ(HexUtils::GetHexDistance(start, walked), steps);
        const HexPos next = HexUtils::GetHexCorner(walked, dir);
        // Stepping back must undo the step, even when the two hexes lie in rows of different
        // parity.
        EXPECT_EQ(HexUtils::GetHexCorner(next, HexUtils::Inverse(dir)), walked);
        walked = next;
      }
    }
  }
  // The steps are {0, 1}, {1, 2}, {1, 3}: the column grows only on leaving an odd row.
  EXPECT_EQ(HexUtils::GetHexCorner({0, 0}, HexDir::NorthEast, 3), (HexPos{1, 3}));
  EXPECT_EQ(HexUtils::OffsetPos({0, 0}, HexDir::NorthEast, 2), (HexPos{0, 2}));  // like the server: not a straight line
  EXPECT_THROW(HexUtils::GetHexCorner({0, 0}, HexDir::None), std::out_of_range);
}

TEST(HexUtils, ListsRingsAndAreas) {
  std::vector<HexPos> ring;
  HexUtils::GetRing({5, 5}, 2, ring);
  EXPECT_EQ(ring.front(), HexUtils::GetHexCorner({5, 5}, HexDir::NorthWest, 2));
  // A ring of radius 2 has 6 * 2 = 12 hexes; the set would be smaller if one were listed twice.
  EXPECT_EQ(std::unordered_set<HexPos>(ring.begin(), ring.end()).size(), 12u);
  for (std::size_t i = 0; i < ring.size(); ++i) {
    EXPECT_EQ(HexUtils::GetHexDistance({5, 5}, ring[i]), 2);
    // The modulo pairs the last hex with the first, so the ring has to close.
    EXPECT_TRUE(HexUtils::AreAdjacent(ring[i], ring[(i + 1) % ring.size()]));
  }

  std::vector<HexPos> area;
  HexUtils::ApplyToArea({5, 5}, 2, [&](HexPos pos) { area.push_back(pos); });
  // 1 + 6 + 12: the centre and the two rings around it.
  EXPECT_EQ(area.size(), 19u);
  EXPECT_EQ(area.front(), (HexPos{5, 5}));
}

TEST(HexUtils, SearchesOutwards) {
  const auto isFar = [](HexPos pos) { return pos.q == 3; };
  EXPECT_EQ(HexUtils::IterateBFS({0, 0}, isFar, nullptr, 4), (HexPos{3, 0}));
  // A range of 0 ends the search before column 3, and a search without a match gives Invalid.
  EXPECT_EQ(HexUtils::IterateBFS({0, 0}, isFar, nullptr, 0), HexPos::Invalid);
  int callCount = 0;
  // The callback returns true only on its second call, so the search passes over {3, 0} and ends
  // at {3, -1}, which is 4 steps away.
  EXPECT_EQ(HexUtils::IterateBFS(
                {0, 0}, isFar, [&] { return ++callCount == 2; }, 4),
            (HexPos{3, -1}));

  std::unordered_set<HexPos> filled;  // a room of 3 x 3 hexes
  HexUtils::FillBFS(
      {1, 1},
      [&](HexPos pos) {
        const bool isInside = pos.q >= 0 && pos.q < 3 && pos.r >= 0 && pos.r < 3;
        if (isInside) filled.insert(pos);
        return isInside;
      },
      10);
  // Only hexes inside are recorded, so 9 means that the fill reached the whole room, corners
  // included.
  EXPECT_EQ(filled.size(), 9u);
}

TEST(HexUtils, ConvertsHexesToPointsAndBack) {
  for (int q = -40; q < 40; ++q) {
    for (int r = -40; r < 40; ++r) {
      const HexPos pos{q, r};
      const Vec2 center = HexUtils::HexToVec2(pos);
      // ASSERT stops at the first failure, which could otherwise repeat for 6400 hexes.
      ASSERT_EQ(HexUtils::WorldToHex(center), pos);
      ASSERT_EQ(HexUtils::WorldToHex(center + Vec2{0.8f, 0.3f}), pos);
      // Going 0.8 east stays in the hex and 0.9 leaves it, so half its width lies between the two.
      ASSERT_EQ(HexUtils::WorldToHex(center + Vec2{0.9f, 0}), HexUtils::GetHexCorner(pos, HexDir::East));
    }
  }
  EXPECT_FLOAT_EQ(HexUtils::GetStraightLineDistance({0, 0}, {2, 0}, Vec2::Zero), 2);
  EXPECT_FLOAT_EQ(HexUtils::GetStraightLineDistance({0, 0}, {0, 1}, Vec2::Zero), 1);
  // Distances are in hex widths: a shift by one width turns 2 into 1.
  EXPECT_FLOAT_EQ(HexUtils::GetStraightLineDistance({0, 0}, {2, 0}, {HexUtils::HEX_WIDTH, 0}), 1);
  EXPECT_EQ(Vec2::Normalize(Vec2::Zero), Vec2::Zero);
}

TEST(HexUtils, ReadsMaps) {
  const auto map = HexUtils::ParseCSV("1,2\n3,4\n");
  ASSERT_EQ(map.Width(), 2);
  EXPECT_EQ(map.At(0, 1), 1);  // the north comes first
  EXPECT_EQ(map.At(1, 1), 2);
  EXPECT_EQ(map.At(1, 0), 4);
  // 3 % 2 = 1 and 2 % 2 = 0, so this is the same cell as {1, 0}.
  EXPECT_EQ(map.At(3, 2), 4);  // the map repeats

  const auto row = [](const std::string& text) {
    // Three line breaks make the map 3 x 3, with the text as its northernmost row, r = 2.
    const auto read = HexUtils::ParseCSV(text + "\n\n\n");
    return std::vector{read.At(0, 2), read.At(1, 2), read.At(2, 2)};
  };
  EXPECT_EQ(row("7,,9"), (std::vector{7, 0, 9}));
  EXPECT_EQ(row("-5,-12,"), (std::vector{-5, -8, 0}));
  // Cells beyond the width are dropped, and missing ones read as 0.
  EXPECT_EQ(row("1,2,3,4,5"), (std::vector{1, 2, 3}));
  EXPECT_EQ(row(""), (std::vector{0, 0, 0}));
  EXPECT_EQ(HexUtils::ParseCSV("1,2\n3,4").Width(), 1);  // a last line without a line break is ignored

  EXPECT_EQ(HexUtils::ParseCSV(Hux::CompressText("1,2\n3,4\n")).At(1, 0), 4);
}

TEST(HexUtils, RejectsInvalidMaps) {
  EXPECT_THROW(HexUtils::ParseCSV("1,-\n"), std::runtime_error);
  // The width follows the number of line breaks, so this text asks for 5000 x 5000 cells.
  EXPECT_THROW(HexUtils::ParseCSV(std::string(5000, '\n')), std::runtime_error);
  EXPECT_THROW(HexUtils::ParseCSV(engine::AsBytes("1,2\n")), std::runtime_error);
  EXPECT_THROW(HexUtils::ParseCSV("").At(0, 0), std::out_of_range);
  // The map does not repeat towards negative coordinates.
  EXPECT_THROW(HexUtils::ParseCSV("1\n").At(-1, 0), std::out_of_range);
}

}  // namespace
}  // namespace WorldShared
