/*
 * Checks the placement, search, tap and harvest rules of WorldUtils on small continents.
 * GoogleTest builds the fixture anew for each test, so the entities that a test adds to `world`
 * are gone in the next one. A test puts its entities on the continent first and then compares the
 * answers of WorldUtils with the expected hexes.
 */
#include "client/rules/world/WorldUtils.h"

#include <gmock/gmock.h>

#include "client/rules/world/HexUtils.h"
#include "client/rules/world/RulesForTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace WorldShared {
namespace {

struct WorldUtilsTest : testing::Test {
  // Returns the hexes that prevent a base at this position.
  std::vector<HexPos> FindBlockingHexes(HexPos pos, std::string_view eid = "new") {
    std::vector<HexPos> hexes;
    const bool canPlace = WorldUtils::CanPlaceBaseAtHex(world, 0, eid, 0, pos, &hexes);
    // The list starts out empty here, so the result and the list must agree for every position
    // that the tests try.
    EXPECT_EQ(canPlace, hexes.empty());
    return hexes;
  }

  // Members are constructed in the order of their declaration, so the rules exist before the
  // continent does and outlive it.
  const RulesForTest rules;
  ContinentForTest world{
      "....\n"
      "..#.\n"
      "....\n",
      "0\n"};
};

TEST_F(WorldUtilsTest, BasesNeedSuitableTerrain) {
  EXPECT_THAT(FindBlockingHexes({8, 8}), IsEmpty());
  EXPECT_THAT(FindBlockingHexes({3, 2}), ElementsAre(HexPos{2, 1}));
  // The first has no tier, the second is outside the continent.
  EXPECT_THAT(FindBlockingHexes({0, 1}), ElementsAre(HexPos{0, 0}, HexPos{-1, 1}));
  EXPECT_EQ(FindBlockingHexes({15, 15}).size(), 4u);
  // An entry left over from earlier makes the result false, although a base fits on {8, 8} itself.
  std::vector<HexPos> hexes{{5, 5}};
  EXPECT_FALSE(WorldUtils::CanPlaceBaseAtHex(world, 0, "new", 0, {8, 8}, &hexes));
}

TEST_F(WorldUtilsTest, BasesKeepTheirDistance) {
  const struct {
    const char* name;
    std::function<void(ContinentForTest&)> put;
    int nearest;  // minimum distance of a new base
  } cases[] = {
      {"base",
       [](ContinentForTest& at) {
         at.AddBase({4, 8}, at.enemy);
       },
       3},
      {"army",
       [](ContinentForTest& at) {
         at.AddArmy({4, 8});
       },
       2},
      {"bush",
       [](ContinentForTest& at) {
         at.Add(ObjectType::Harvestable, {4, 8}, "bush");
       },
       2},
      {"forest",
       [](ContinentForTest& at) {
         at.Add(ObjectType::Harvestable, {4, 8}, "forest");
       },
       3},
      {"unknown",
       [](ContinentForTest& at) {
         at.Add(ObjectType::Harvestable, {4, 8}, "unknown");
       },
       2},
  };
  for (const auto& [name, put, nearest] : cases) {
    // Each case has a continent of its own, so that the objects of earlier cases cannot block the
    // base.
    ContinentForTest around;
    put(around);
    // Tries both sides of the limit. With nearest = 3, a base is refused at {6, 8} and accepted at
    // {7, 8}.
    EXPECT_FALSE(WorldUtils::CanPlaceBaseAtHex(around, 0, "new", 0, {4 + nearest - 1, 8})) << name;
    EXPECT_TRUE(WorldUtils::CanPlaceBaseAtHex(around, 0, "new", 0, {4 + nearest, 8})) << name;
  }
  const EntityData& base = world.AddBase({8, 8});
  // The base may move by one hex although its old and new areas overlap, because it does not block
  // itself.
  EXPECT_TRUE(WorldUtils::CanPlaceBaseAtHex(world, base, {9, 8}));
  EXPECT_FALSE(WorldUtils::IsBaseEdgeHexValid(world, {8, 8}, world.ally.uid));
  EXPECT_TRUE(WorldUtils::IsBaseEdgeHexValid(world, {8, 8}, world.me.uid));
}

TEST_F(WorldUtilsTest, SacredSitesAreNearWithinFourSteps) {
  EntityData& site = world.Add(EntityType::SacredSite, {8, 8}, world.enemy);
  EXPECT_TRUE(WorldUtils::IsAdjacentToSacredSite(world, {12, 8}));
  EXPECT_FALSE(WorldUtils::IsAdjacentToSacredSite(world, {13, 8}));
  EXPECT_FALSE(WorldUtils::IsAdjacentToSacredSite(world, {8, 8}));
  // In the first case expireTS becomes now - now = 0, and the site is active. With the same aid
  // and five seconds left, it is not. An aid of 0 with five seconds left is active again, and an
  // aid of 7 that expires right now is not.
  const struct {
    std::int64_t aid, expiresIn;
    bool isActive;
  } cases[] = {{-1, -world.now, true}, {-1, 5, false}, {0, 5, true}, {7, 0, false}};
  for (const auto& [aid, expiresIn, isActive] : cases) {
    site.aid = aid;
    site.expireTS = world.now + expiresIn;
    EXPECT_EQ(WorldUtils::IsAdjacentToActiveSacredSite(world, {9, 8}), isActive) << aid << " " << expiresIn;
  }
}

TEST_F(WorldUtilsTest, TapsSelectTheMainEntity) {
  EXPECT_EQ(WorldUtils::GetPrioritizedEntityAtHex(world, {8, 8}), nullptr);
  EXPECT_EQ(WorldUtils::GetGameplayRelevantHex(world, {7, 8}), (HexPos{7, 8}));
  // The entities pile up on one hex in ascending priority, so each must win over all that came
  // before it. The army added afterwards must not displace it, not even in the first round, where
  // both are armies.
  for (const EntityType type : {EntityType::Army, EntityType::Base, EntityType::ControlPoint}) {
    const EntityData& entity = world.Add(type, {8, 8});
    world.AddArmy({8, 8});
    EXPECT_EQ(WorldUtils::GetPrioritizedEntityAtHex(world, {8, 8}).get(), &entity);
  }
  // {7, 8} is one step from the center and leads to it, while {6, 8} is two steps away and stands
  // for itself.
  EXPECT_EQ(WorldUtils::GetGameplayRelevantHex(world, {7, 8}), (HexPos{8, 8}));
  EXPECT_EQ(WorldUtils::GetGameplayRelevantHex(world, {6, 8}), (HexPos{6, 8}));
  world.Add(ObjectType::Attackable, {3, 8}, "robot").radius = 1;
  EXPECT_EQ(WorldUtils::GetGameplayRelevantHex(world, {4, 8}), (HexPos{3, 8}));
}

TEST_F(WorldUtilsTest, FreeHexesAreFoundNearby) {
  EXPECT_EQ(WorldUtils::GetOpenHexAroundPos(world, {8, 8}, 3), (HexPos{8, 8}));
  world.AddArmy({8, 8});
  world.Add(ObjectType::Harvestable, {9, 8}, "tree");
  const HexPos open = WorldUtils::GetOpenHexAroundPos(world, {8, 8}, 3);
  // Checks the distance and that the hex is free, but not which neighbor it is, so the order of
  // the search may change.
  EXPECT_EQ(HexUtils::GetHexDistance(open, {8, 8}), 1);
  EXPECT_FALSE(WorldUtils::IsSomethingOnTheHex(world, open));
  EXPECT_EQ(WorldUtils::GetOpenHexAroundPos(world, {-20, -20}, 2), HexPos::Invalid);
}

TEST_F(WorldUtilsTest, HarvestingRequiresALevel) {
  world.Add(ObjectType::Harvestable, {3, 8}, "tree");
  EXPECT_EQ(WorldUtils::GetMinSHForHex(world, {3, 8}), 2);
  EXPECT_EQ(WorldUtils::GetMinSHForHex(world, {4, 8}), 0);
  EXPECT_TRUE(WorldUtils::CanHarvest(2));
  EXPECT_FALSE(WorldUtils::CanHarvest(1));
}

}  // namespace
}  // namespace WorldShared
