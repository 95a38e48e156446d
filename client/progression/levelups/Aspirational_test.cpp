/*
 * Checks which items are listed at which level, and that a finished upgrade blocks other windows
 * only if the new level unlocks something. Both tests replace the rules with small JSON tables, in
 * which just a few rows meet the conditions.
 */
#include <gmock/gmock.h>

#include "client/progression/levelups/AspirationalController.h"
#include "client/region/HomeBaseTest.h"
#include "client/session/commands/RegionCommands.h"
#include "client/ui/UISurfaceQueueManager.h"

namespace {

using testing::ElementsAre;
using testing::Pair;

TEST(AspirationalTest, LevelUnlocksWhatRequiresIt) {
  // "tour" requires a class instead of a type, so it is listed nowhere. Of the rewards, "chest" is
  // kept for its type and "hc" for its data, while "sc" matches neither condition.
  const DataForTest rules{{"Unlocks.json", R"({
      "herald": {"id": "herald", "RequiredBuildingType": ["CommonsTehlani"], "RequiredBuildingLevel": [2]},
      "tour": {"id": "tour", "RequiredBuildingClass": ["commons"], "RequiredBuildingLevel": [2]}})"},
                          {"TradingPostBuildingConfig.json", R"({
      "post_1": {"id": "post_1", "unlocks": ["a"]}, "post_2": {"id": "post_2", "unlocks": ["a"]},
      "post_3": {"id": "post_3", "unlocks": ["a", "b", "c"]}})"},
                          {"BuildingConfigs.json", R"({
      "hall_2": {"id": "hall_2", "BuildingType": "CommonsTehlani", "Level": 2, "Redeems": [
         {"type": "inv", "data": "sc", "quantity": 5}, {"type": "gs", "data": "chest", "quantity": 1},
         {"type": "res", "data": "hc", "quantity": 20}]},
      "mill_0": {"id": "mill_0", "BuildOption": 1, "UpgradesTo": "mill_1",
                 "RequiredBuildingType": ["Gate", "CommonsTehlani", "CommonsTehlani"], "RequiredBuildingLevel": [1, 2, 4]},
      "mill_1": {"id": "mill_1", "UpgradesTo": "mill_2", "RequiredBuildingType": ["CommonsTehlani"], "RequiredBuildingLevel": [3]},
      "mill_2": {"id": "mill_2"},
      "post_0": {"id": "post_0", "BuildingClass": "order", "UpgradesTo": "post_1",
                 "RequiredBuildingType": ["CommonsTehlani"], "RequiredBuildingLevel": [1]},
      "post_1": {"id": "post_1", "BuildingClass": "order", "UpgradesTo": "post_2",
                 "RequiredBuildingType": ["CommonsTehlani"], "RequiredBuildingLevel": [2]},
      "post_2": {"id": "post_2", "BuildingClass": "order", "UpgradesTo": "post_3",
                 "RequiredBuildingType": ["CommonsTehlani"], "RequiredBuildingLevel": [5]},
      "post_3": {"id": "post_3", "BuildingClass": "order"}})"}};
  const auto controller = MakeAspirationalController();
  std::map<int, std::vector<std::string>> brought;
  for (const auto& [level, items] : controller->GetUnlocks("CommonsTehlani", IDType::BuildingType)) {
    for (const AspirationalItem& item : items) brought[level].push_back(item.id);
  }
  // Order matters here, and further levels would fail the test. Level 1 is absent because post_0
  // has no boats to begin with, and level 3 because mill_1 has no BuildOption. From post_1 to
  // post_2 the count stays at 1 boat. From post_2 to post_3 it grows from 1 to 3, hence the entry
  // at level 5.
  EXPECT_THAT(brought, ElementsAre(Pair(2, ElementsAre("herald", "chest", "hc", "mill_0")),
                                   Pair(4, ElementsAre("mill_0")), Pair(5, ElementsAre("post_2"))));
}

// Both buildings have the same upgrade, but only "Hall" has an unlock at level 2, so a different
// outcome must come from that unlock.
struct BuildingUpgradedTest : HomeBaseTest {
  const DataForTest hallRules{
      {"Unlocks.json",
       R"({"herald": {"id": "herald", "RequiredBuildingType": ["Hall"], "RequiredBuildingLevel": [2]}})"},
      {"BuildingConfigs.json", R"({
      "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "duration": 9, "UpgradesTo": "hall_02"},
      "hall_02": {"id": "hall_02", "Level": 2, "BuildingType": "Hall"},
      "grove_01": {"id": "grove_01", "Level": 1, "BuildingType": "Grove", "duration": 9, "UpgradesTo": "grove_02"},
      "grove_02": {"id": "grove_02", "Level": 2, "BuildingType": "Grove"}})"},
      {"global_values.json", "{}"},
      {"escalating_costs.json", "{}"},
      {"rush_costs.json", "{}"}};
  // Declared after the rules, so it is created after them and destroyed before them.
  UISurfaceQueueManager surfaces;
};

TEST_F(BuildingUpgradedTest, OnlyLevelsWithUnlocksAreCelebrated) {
  Login();
  const auto finish = [](const char* entityId) {
    // The upgrade starts 60 seconds in the past, so its duration of 9 is over when the command
    // finalizes it.
    At(entityId)->StartUpgrade(Hux::Time::NowMS() - 60'000, 0);
    ASSERT_TRUE(ZindleManager::TryCommand(std::make_shared<Zindle::Region::FinalizeBuildingUpgrade>("b1", entityId)));
  };
  // The grove has to come first, since the queue must still be empty after it.
  finish("grove");
  EXPECT_TRUE(surfaces.IsQueueEmpty());
  finish("hall");
  EXPECT_TRUE(UISurfaceQueueManager::IsRegionUIBlocked()) << "no other window may open before the celebration";
}

}  // namespace
