/*
 * Checks the rules of the player's home base: upgrades, finding buildings, busy builders,
 * placement and harvests. Each test logs in first and then works on a small town that already has
 * a hall and a grove. Tests change these buildings, or the inventory, directly and then ask the
 * utilities, which must reflect the change at once.
 */
#include <algorithm>

#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/data/StorageUtils.h"
#include "client/region/HomeBaseTest.h"
#include "client/rules/data/BuildingRows.h"

namespace {

struct TownTest : HomeBaseTest {
  void SetUp() override { Login(); }
};

TEST_F(TownTest, UpgradeRaisesBuildingByOneLevel) {
  BuildingData hall("h", "hall_01", {4, 4});
  EXPECT_EQ(hall.level, 1);
  EXPECT_EQ(hall.CurrentUpgradeDuration(5000), 0);
  EXPECT_TRUE(hall.StartUpgrade(1000, 2));
  EXPECT_FALSE(hall.StartUpgrade(2000, 0));
  // The start at 1000 plus 5'400'000 ms, which is 90 minutes. The refused second start must not
  // have moved it.
  EXPECT_EQ(hall.ts, 5'401'000);
  EXPECT_EQ(hall.builderIndex, 2);
  hall.timerHelps = 9;  // only three count
  // Three helps take off 180'000 ms, one minute each. The other six are ignored, and `ts` itself
  // stays unchanged.
  EXPECT_EQ(hall.GetUpgradeCompleteTimestamp(), 5'221'000);
  EXPECT_EQ(hall.CurrentUpgradeDuration(5'222'000), -1000);
  hall.FinalizeUpgrade();
  EXPECT_EQ(hall.buildingConfigId, "hall_02");
  EXPECT_EQ(hall.level, 2);
  EXPECT_EQ(hall.ts, 0);
  EXPECT_EQ(hall.timerHelps, 0);
  EXPECT_EQ(hall.builderIndex, -1);
  hall.FinalizeUpgrade();
  EXPECT_EQ(hall.level, 2) << "finishing an upgrade that never started must not raise the level";
  // The result of the start is not checked, because the row must stay the same whether or not the
  // upgrade is accepted.
  hall.StartUpgrade(1000, 0);
  hall.FinalizeUpgrade();
  EXPECT_EQ(hall.buildingConfigId, "hall_02") << "a building at its highest level must stay as it is";
}

TEST_F(TownTest, FindsBuildingsByTheirRows) {
  using Utils = LocalBuildingUtils;
  const auto base = LocalPlayerUtils::HomeBase();
  const auto add = [&](const char* id, const char* config) {
    base->buildingData.push_back(std::make_shared<BuildingData>(id, config, RegionPos(15, 15)));
  };
  // Level 0 is a building site. It is found by its type, but not by its class.
  add("mill", "mill_00");
  EXPECT_EQ(Utils::GetHighestLevelBuildingOfType("Mill")->entityId, "mill");
  EXPECT_FALSE(Utils::GetHighestLevelBuildingOfClass("crafting")) << "a building site must not count for its class";
  add("hall2", "hall_02");
  add("hall3", "hall_02");
  // "hall2" and "hall3" have the same level, so the one that comes first in the list wins.
  EXPECT_EQ(Utils::GetHighestLevelBuildingOfType("Hall")->entityId, "hall2");
  EXPECT_EQ(Utils::GetLowestLevelBuildingOfType("Hall")->entityId, "hall");
  EXPECT_EQ(Utils::CountBuildingsOfType("Hall"), 3);
  // "ANY" matches every type: the hall, the grove and the three buildings added above.
  EXPECT_EQ(Utils::GetBuildingsOfType("ANY").size(), 5u);
  EXPECT_EQ(Utils::GetFirstBuildingGivingItem("wood")->entityId, "grove");
  EXPECT_EQ(Utils::GetFirstBuildingConfigGivingItem("plank")->id, "mill_01");
  EXPECT_THROW(Utils::GetBaseMaxHealth(), std::exception);
  // There is no such row. Changing the id also makes the building drop the row it had cached.
  At("grove")->buildingConfigId = "forest_01";
  EXPECT_EQ(Utils::CountBuildingsOfType("Hall"), 3) << "a building without rules must not break the count";
}

TEST_F(TownTest, TracksBusyBuilders) {
  const auto hall = At("hall");
  const auto grove = At("grove");
  EXPECT_EQ(LocalBuildingUtils::GetFreeBuildSlot(*hall->Config()), 0);
  // This upgrade ended long ago but was never finalized. It still occupies a builder, yet at the
  // end of the test it does not count as active.
  grove->ts = 1;
  EXPECT_EQ(LocalBuildingUtils::GetUpgradingBuilding(0), grove)
      << "without a recorded builder, the order of buildings must decide";
  EXPECT_EQ(LocalBuildingUtils::GetFreeBuildSlot(*hall->Config()), -1);
  // Once builder 1 is recorded, the building no longer takes up slot 0, which becomes free again.
  grove->builderIndex = 1;
  EXPECT_EQ(LocalBuildingUtils::GetUpgradingBuilding(1), grove);
  EXPECT_EQ(LocalBuildingUtils::GetFreeBuildSlot(*hall->Config()), 0);
  EXPECT_EQ(LocalBuildingUtils::NumBuildingsUpgrading(), 1);
  EXPECT_EQ(LocalBuildingUtils::NumBuildingsActivelyUpgrading(), 0);
}

TEST_F(TownTest, BuildingsMayTouchButNotOverlap) {
  // Neighbouring cases show where the limits are: column 13 fits but 12 does not, and row 18 fits
  // but 19 does not. At (11, 11) the hall may overlap its own old place, while the grove may not.
  // The huge coordinate must not wrap around when a size is added to it.
  const struct {
    const char* config;
    RegionPos pos;
    bool fits;
  } cases[] = {{"mill_00", {13, 10}, true}, {"mill_00", {12, 10}, false},  {"mill_00", {8, 10}, true},
               {"mill_00", {1, 18}, true},  {"mill_00", {1, 19}, false},   {"mill_00", {0, 5}, false},
               {"hall_01", {11, 11}, true}, {"grove_01", {11, 11}, false}, {"grove_01", {INT32_MAX, 5}, false}};
  for (const auto& [config, pos, fits] : cases) {
    EXPECT_EQ(RegionViewUtils::CanMoveBuildingToPos(config, pos), fits) << config << " at " << pos.ToString();
  }
  // The height is ignored. The results fit cells that are 2 units wide, with halves rounded to the
  // even number: 2.5 gives 2, -2.5 gives -2 and 3.5 gives 4.
  EXPECT_EQ(RegionViewUtils::RegionPositionForMapPosition({5, 9, -5}), RegionPos(2, -2));
  EXPECT_EQ(RegionViewUtils::RegionPositionForMapPosition({7, 0, 7}), RegionPos(4, 4));
  EXPECT_EQ(RegionViewUtils::MapPositionForBuilding(*At("hall")), engine::Vector3(23, 0, 23));
}

// A naive reference implementation: ring by ring, starting at the lower left.
std::optional<RegionPos> FindNaively(const BuildingConfig& config, RegionPos center) {
  if (!RegionViewUtils::IsBuildingEncroaching(config, center)) return center;
  for (int ring = 1; ring < 20; ++ring) {
    // The upper ends are excluded: ring 1 around (5, 5) tries only 4 and 5 on each axis. A ring
    // repeats the cells of the smaller ones, which changes nothing, as those were all occupied.
    // The order of the loops decides between equally near positions, and the real search must
    // agree with it.
    for (int x = center.px - ring; x < center.px + ring; ++x) {
      for (int y = center.py - ring; y < center.py + ring; ++y) {
        const RegionPos pos(std::clamp(x, 0, 20), std::clamp(y, 0, 20));
        if (!RegionViewUtils::IsBuildingEncroaching(config, pos)) return pos;
      }
    }
  }
  return std::nullopt;
}

TEST_F(TownTest, FindsNearestFreePosition) {
  const BuildingConfig& mill = *RulesFacade::Instance().GetBuildingConfig("mill_00", /*allowInvalid=*/false);
  // The centers reach beyond the region on both sides, so the search is also tested where it first
  // has to come back inside.
  for (int x = -3; x < 25; ++x) {
    for (int y = -3; y < 25; ++y) {
      EXPECT_EQ(RegionViewUtils::FindValidBuildingPos(mill, {x, y}), FindNaively(mill, {x, y})) << x << "," << y;
    }
  }
  // From the extremes of the integer range, the search must give up instead of overflowing.
  EXPECT_TRUE(RegionViewUtils::FindValidBuildingPos(mill, {INT32_MAX, INT32_MIN}) == std::nullopt);
}

TEST_F(TownTest, HarvestTakesOnlyWhatFits) {
  const auto grove = At("grove");
  const auto harvest = [&](std::int64_t now) { return RegionHarvestUtils::CalculateYield("b1", "grove", now); };
  // The grove has produced 10.6 by now. Whole units are harvested and 0.6 is left over.
  EXPECT_EQ(harvest(106'999).amount, 10);
  EXPECT_NEAR(harvest(106'999).leftOver, 0.6f, 1e-4);
  EXPECT_EQ(harvest(INT64_MAX).amount, 40) << "a harvest must not exceed the building's capacity";
  EXPECT_EQ(StorageUtils::GetStorageRemaining("wood"), 50);
  // Using a negative amount adds wood. Of the 50 that still fitted, 7 remain, so 10.6 splits into
  // 7 and 3.6. The missing 999 ms make no difference to the yield.
  Of<Hux::Zentro::InventoryManager>().UseInGame("wood", -43);
  EXPECT_EQ(harvest(106'000).amount, 7);
  EXPECT_NEAR(harvest(106'000).leftOver, 3.6f, 1e-4);
  // The storage is now overfull by 93. The harvest must be 0, not negative.
  Of<Hux::Zentro::InventoryManager>().UseInGame("wood", -100);
  EXPECT_EQ(harvest(106'000).amount, 0);
  EXPECT_FALSE(RegionHarvestUtils::CanCollect(*grove));
  EXPECT_THROW(RegionHarvestUtils::CalculateYield("b1", "hall", 0), std::exception);
  EXPECT_EQ(StorageUtils::StorageCapForBaseItemName("saw"), 100);
  EXPECT_THROW(StorageUtils::StorageCapForBaseItemName("moon"), std::exception);
  EXPECT_THROW(StorageUtils::GetMaxStorage("sc"), std::exception);
}

}  // namespace
