/*
 * Checks which source the finder names for an item and its type, and whether it reports a target
 * at all. The tests run as a logged-in player with a faction. They call just the two query
 * functions, FindGotoTypes and HasValidGoTo, so no tour starts.
 */
#include "client/progression/tours/LocationInfo.h"
#include "client/region/HomeBaseTest.h"
#include "client/region/scene/HomeMapController.h"

namespace {

using Source = ItemSourceInfo::ItemSourceType;

struct RegionItemFinderTest : HomeBaseTest {
  RegionItemFinderTest() {
    Login();
    // FindTargetBuilding needs a faction to pick a building type for a class without a building.
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
  }
};

TEST_F(RegionItemFinderTest, FindsSourceForEachKindOfTarget) {
  struct Case {
    const char *item, *type;
    std::int32_t level, amount;
    Source source;
    const char* target;  // id of the row to which the source leads; null: not checked
  };
  // The first two cases differ only in the amount: with level 1, amount 2 is taken as the wanted
  // level, which turns finding the Hall into upgrading it.
  for (const Case& it : {Case{"Hall", "RequiredBuildingType", 1, 2, Source::Upgrade, "hall_02"},
                         {"Hall", "RequiredBuildingType", 1, 1, Source::FindBuilding, ""},
                         {"commons", "RequiredBuildingClass", 1, 1, Source::FindBuilding, ""},
                         {"crafting", "RequiredBuildingClass", 1, 1, Source::Location, "mill_00"},
                         {"grove", "BuildingEntityId", 2, 5, Source::Upgrade, "grove_02"},
                         {"QuestUI", "OpenUI", 1, 1, Source::OpenUI, nullptr}}) {
    const auto source = HomeMapController::FindGotoTypes(it.item, it.type, it.level, it.amount);
    ASSERT_TRUE(source) << it.item;
    EXPECT_EQ(source->sourceType, it.source) << it.item;
    if (it.target) {
      EXPECT_EQ(source->location->item, it.target) << it.item;
    }
  }
  EXPECT_FALSE(HomeMapController::FindGotoTypes("wood", "Collect", 1, 1));
  EXPECT_FALSE(HomeMapController::FindGotoTypes("Tower", "RequiredBuildingType", 1, 1))
      << "an unknown building type must have no source";
}

TEST_F(RegionItemFinderTest, KnowsWhetherItemCanBeFound) {
  EXPECT_FALSE(HomeMapController::HasValidGoTo("", 1, 1, "OpenUI"));
  EXPECT_TRUE(HomeMapController::HasValidGoTo("mill_00", 1, 1));
  EXPECT_TRUE(HomeMapController::HasValidGoTo("Hall", 1, 1)) << "a building type must count as a target";
  // The 9 is the level, as the amount comes first in this call.
  EXPECT_FALSE(HomeMapController::HasValidGoTo("Hall", 1, 9)) << "a level that does not exist must not be a target";
  EXPECT_FALSE(HomeMapController::HasValidGoTo("horn", 1, 1)) << "an item that nobody makes must not be a target";
}

}  // namespace
