/*
 * Checks who owns a hex, how entities are counted and found, and how positions convert between
 * hexes, sectors and tiles. The tests work on a ContinentForTest, to which they add entities
 * before they ask its ContinentFacade about them. Its clock moves only when a test changes `now`,
 * so arrivals are exact to the millisecond.
 */
#include "client/rules/world/ContinentFacade.h"

#include <gmock/gmock.h>

#include "client/rules/world/ContinentForTest.h"
#include "client/rules/world/ContinentUtils.h"

namespace WorldShared {
namespace {

struct ContinentFacadeTest : testing::Test {
  // The raw pointer stays valid because the continent still holds the record.
  const EntityData* OwnerAt(HexPos pos) { return continent.GetOwnerAt(pos).get(); }
  // Counts by iterating, because the filtered views have no size().
  static std::size_t Count(auto&& entities) { return static_cast<std::size_t>(std::ranges::distance(entities)); }

  // The last line of a drawing is row 0, so {1, 0} is river of tier 4 and {1, 1} is rock of tier
  // 2.
  ContinentForTest world{
      ".#\n"
      "j~\n",
      "02\n"
      "34\n"};
  const ContinentFacade& continent = world.continent();
};

TEST_F(ContinentFacadeTest, BasesOwnTheirHexBeforeArmies) {
  const EntityData& first = world.AddArmy({2, 2}, world.enemy);
  world.now += 1000;
  EntityData& second = world.AddArmy({2, 2}, world.enemy);
  EXPECT_EQ(OwnerAt({2, 2}), &first);
  // With equal arrival times, the army added to the hex first keeps it.
  second.pos.nextTS = first.pos.nextTS;
  EXPECT_EQ(OwnerAt({2, 2}), &first);
  const EntityData& base = world.AddBase({2, 2});
  EXPECT_EQ(OwnerAt({2, 2}), &base);
  EXPECT_TRUE(continent.IsHexOwner(base));
  EXPECT_FALSE(continent.IsHexOwner(first));
  EXPECT_EQ(OwnerAt({2, 3}), nullptr);
}

TEST_F(ContinentFacadeTest, ArmiesOwnAHexOnlyAfterArrival) {
  EntityData& army = world.AddArmy({0, 0});
  world.March(army, {5, 5}, 60);
  EXPECT_EQ(OwnerAt({5, 5}), nullptr);
  EXPECT_EQ(Count(continent.GetIncomingEntitiesAt({5, 5})), 1u);
  EXPECT_EQ(Count(continent.GetEntitiesAt({5, 5})), 0u);
  EXPECT_TRUE(continent.GetEntitiesAtOrEnrouteTo({0, 0}).empty());
  EXPECT_FALSE(continent.IsHexOwner(army));
  // The clock now equals `nextTS`, and only an earlier time counts as on the way.
  world.now += 60'000;
  EXPECT_EQ(OwnerAt({5, 5}), &army);
}

TEST_F(ContinentFacadeTest, StopsCountingAtMaximum) {
  for (int i = 0; i < 5; ++i) world.AddArmy({1, 1}, i < 2 ? world.me : world.enemy);
  EXPECT_EQ(continent.CountEntitiesAt({1, 1}, 2), 2);
  EXPECT_EQ(continent.CountEntitiesAt({1, 1}, 0), 5);
  const auto isMine = [&](const EntityData& entity) { return entity.uid == world.me.uid; };
  EXPECT_EQ(continent.CountEntitiesAt({1, 1}, 4, isMine), 2);
  EXPECT_FALSE(continent.AnyEntitiesAt({1, 2}));
}

TEST_F(ContinentFacadeTest, FindsEntitiesAndObjects) {
  const EntityData& army = world.AddArmy({1, 1}, world.me, "scout");
  const ObjectData& tree = world.Add(ObjectType::Harvestable, {3, 3}, "tree");
  EXPECT_EQ(continent.GetEntityByCommanderId(world.me.uid, "scout").get(), &army);
  EXPECT_EQ(continent.GetEntityByCommanderId(world.me.uid, ""), nullptr);
  EXPECT_EQ(continent.GetEntityByType(world.me.uid, EntityType::Base).size(), 0u);
  EXPECT_EQ(continent.GetObjectAt({3, 3}).get(), &tree);
  EXPECT_EQ(continent.GetObjectData(tree.oid).get(), &tree);
  EXPECT_EQ(continent.TryGetEntity("nobody"), nullptr);
  try {
    continent.GetEntityData("nobody");
    FAIL();
  } catch (const EntityNotFoundException& error) {
    EXPECT_STREQ(error.what(), "entityId=nobody");
  }
  EXPECT_EQ(continent.GetBiomeAt({1, 0}), eBiome::River);
  EXPECT_EQ(continent.GetBiomeAt({1, 1}), eBiome::Rock);
  EXPECT_EQ(continent.GetTierAt({0, 1}), 0);
  EXPECT_EQ(continent.ConfigSet(), "default");
  EXPECT_EQ(continent.GetSacredSiteInfo(0), nullptr);
}

TEST(ContinentUtils, ConvertsBetweenHexesSectorsAndTiles) {
  const ContinentForTest world({}, {}, 64);  // 8 x 8 sectors, 4 x 4 tiles
  EXPECT_EQ(ContinentUtils::GetSectorCount(world), 64);
  EXPECT_EQ(ContinentUtils::HexToSector(world, {18, 9}), (SectorPos{2, 1}));
  EXPECT_EQ(ContinentUtils::SectorToHex(world, {2, 1}), (HexPos{16, 8}));
  // Sectors are numbered row by row, 8 to a row: 1 * 8 + 2 = 10.
  EXPECT_EQ(ContinentUtils::GetSectorIndex(world, {2, 1}), 10);
  EXPECT_EQ(ContinentUtils::GetSectorPos(world, 10), (SectorPos{2, 1}));
  // Column 8 is outside the columns 0 to 7; computed as above, it would give 8, the index of {0,
  // 1}.
  EXPECT_EQ(ContinentUtils::GetSectorIndex(world, {8, 0}), -1);
  EXPECT_EQ(ContinentUtils::GetSectorPos(world, 64), SectorPos::Invalid);
  // Tiles are 16 hexes wide, so {18, 35} lies in column 1 and row 2 of the tiles: 2 * 4 + 1 = 9.
  EXPECT_EQ(ContinentUtils::GetTileIndex(world, {18, 35}), 9);
  EXPECT_EQ(ContinentUtils::GlobalToLocal(world, {18, 35}), (HexPos{2, 3}));
  EXPECT_EQ(ContinentUtils::LocalToGlobal(world, {2, 3}, 9), (HexPos{18, 35}));
  EXPECT_FALSE(ContinentUtils::IsValidPos(world, {64, 0}));
  EXPECT_FALSE(ContinentUtils::IsValidPos(world, {0, -1}));

  // A continent without hexes has no sectors or tiles, so even index 0 is invalid.
  const ContinentForTest nowhere({}, {}, 0);
  EXPECT_EQ(ContinentUtils::GetSectorPos(nowhere, 0), SectorPos::Invalid);
  EXPECT_EQ(ContinentUtils::LocalToGlobal(nowhere, {0, 0}, 0), HexPos::Invalid);
}

}  // namespace
}  // namespace WorldShared
