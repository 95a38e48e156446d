/*
 * Checks that hex types map to the right biomes, and that OpenHexMap closes and reopens cells,
 * counts its blockers within bounds and reports misuse. The captured log output is part of the
 * expectations, including that correct use logs nothing.
 */
#include "client/rules/world/HexMaps.h"

#include <gmock/gmock.h>

#include "client/rules/world/HexUtils.h"
#include "client/rules/world/OpenHexMap.h"
#include "engine/core/OutputForTest.h"

namespace WorldShared {
namespace {

using testing::EndsWith;
using testing::IsEmpty;

TEST(HexTypeMap, KnowsTheBiomeOfEveryType) {
  const HexTypeMap map(HexUtils::ParseCSV("0,1,2,3,4\n5,6,199,200,203\n204,208,209,211,-1\n\n\n"));
  std::string biomes;
  for (int r = 4; r > 1; --r) {
    // Only the first letter is kept, so R stands for River as well as Rock.
    for (int q = 0; q < 5; ++q) biomes += BiomeUtils::GetString(map.GetBiomeAt({q, r})).front();
  }
  EXPECT_EQ(biomes,
            "VVRPJ"
            "RVVJJ"
            "RRVVV");
  EXPECT_THROW(BiomeUtils::GetString(eBiome::Count), std::out_of_range);
}

struct OpenHexMapTest : testing::Test {
  std::string DescribeClosedHexes() const {  // a line for each row of the map, the southernmost first
    std::string text;
    for (int r = 0; r < 4; ++r) {
      for (int q = 0; q < 4; ++q) text += map.IsOpen({q, r}) ? '.' : 'x';
      text += '\n';
    }
    return text;
  }

  OpenHexMap map{4, 4};
  engine::OutputForTest output;
};

TEST_F(OpenHexMapTest, ClosesOccupiedHexes) {
  int changes = 0;
  map.OnChanged += [&](HexPos) { ++changes; };
  // Of the cell and its neighbours only three lie on the map, hence three changes; those outside
  // are skipped without a log message.
  map.SetSmallRadius({0, 0});
  EXPECT_EQ(DescribeClosedHexes(), "xx..\nx...\n....\n....\n");
  EXPECT_EQ(changes, 3);
  map.SetOccupiedByTerrain({2, 2}, eBiome::Rock);
  map.SetOccupiedByTerrain({3, 0}, eBiome::Plains);
  EXPECT_EQ(DescribeClosedHexes(), "xx.x\nxxx.\n.xxx\n.xx.\n");
  map.UnsetSmallRadius({2, 2});
  map.UnsetSmallRadius({0, 0});
  map.Unset({3, 0});
  map.SetLargeRadius({0, 3});
  EXPECT_EQ(DescribeClosedHexes(), "....\nxx..\nxxx.\nxxx.\n");
  EXPECT_THAT(output.Take(), IsEmpty());
}

TEST_F(OpenHexMapTest, KeepsItsCountsWithinBounds) {
  map.OnChanged += [](HexPos) { FAIL(); };
  map.Unset({3, 1});
  EXPECT_THAT(output.Take(), EndsWith("Z:[..........OpenHexMap]|W| invalid blockerCount =-1 at pos=(3,1)\n"));
  map.Set({-1, 0});
  EXPECT_THAT(output.Take(), EndsWith("|E| Invalid pos: (-1,0)\n"));
  // The handler above fails the test when called, and the calls below do change the cell.
  map.OnChanged = nullptr;
  // The count has to stop at 255: had it reached 256, the cell would still be closed after 255
  // calls of Unset.
  for (int i = 0; i < 256; ++i) map.Set({1, 1});
  for (int i = 0; i < 255; ++i) map.Unset({1, 1});
  EXPECT_TRUE(map.IsOpen({1, 1}));
}

}  // namespace
}  // namespace WorldShared
