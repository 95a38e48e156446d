/*
 * Tests building requirements against a small rule set with two building configs. The first test
 * hands its own list of buildings to the check, while the other two pass only a requirements
 * config.
 */
#include "client/region/data/BuildingData.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/kit/RequirementUtils.h"

namespace {

struct RequirementsTest : testing::Test {
  const DataForTest rules{{"BuildingConfigs.json", R"({
    "hut_2": {"id": "hut_2", "Level": 2, "BuildingType": "Hut", "BuildingClass": "housing"},
    "gate_5": {"id": "gate_5", "Level": 5, "BuildingType": "Gate", "BuildingClass": "gate"}})"}};
};

TEST_F(RequirementsTest, BuildingMustReachRequiredLevel) {
  RequirementUtils::Buildings buildings;
  for (const char* config : {"hut_2", "gate_5"}) {
    buildings.push_back(std::make_shared<BuildingData>());
    buildings.back()->buildingConfigId = config;
  }
  // The config ids lead to levels 5 and 2 in the rules above. The required level 3 lies between
  // them, so the gate passes and the hut fails.
  EXPECT_TRUE(RequirementUtils::HasBuildingClassRequirement(buildings, "gate", 3));
  EXPECT_FALSE(RequirementUtils::HasBuildingClassRequirement(buildings, "housing", 3));
}

TEST_F(RequirementsTest, PlayerWithoutBaseHasNoBuildings) {
  RequirementsConfig none, hut;
  hut.RequiredBuildingType = {"Hut"};
  hut.RequiredBuildingLevel = {1};
  EXPECT_TRUE(RequirementUtils::FulfillsRequirementsAndCosts(none));
  EXPECT_FALSE(RequirementUtils::FulfillsRequirements(hut));
}

TEST_F(RequirementsTest, ListsOfDifferentLengthsAreAnError) {
  RequirementsConfig broken;
  broken.RequiredBuildingType = {"Hut"};
  // One type stands against no level at all, so the lists cannot be paired.
  EXPECT_THROW(RequirementUtils::CheckBuildingRequirement(broken), std::runtime_error);
  broken.RequiredBuildingLevel = {1};
  broken.RequiredBuildingClass = {"gate", "housing"};  // classes take precedence over types
  // The single type would pair with the single level. The throw therefore shows that the two
  // classes are compared with the levels instead.
  EXPECT_THROW(RequirementUtils::CheckBuildingRequirement(broken), std::runtime_error);
}

}  // namespace
