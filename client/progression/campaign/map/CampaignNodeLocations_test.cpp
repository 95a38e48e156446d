/*
 * Checks the layout of the campaign map on small graphs written as JSON. Each test puts its rules
 * in place, builds a CampaignMap from them and lays it out. The order of columns is compared as
 * text and single positions as numbers.
 */
#include "client/progression/campaign/map/CampaignNodeLocations.h"

#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/rules/Factions.h"
#include "client/rules/progression/CampaignMap.h"

namespace {

using engine::Vector2;

// Supplies two chapters, alpha from a1 and beta from b1. Callers keep the result in a variable for
// as long as they use the map.
DataForTest RulesWith(std::string_view nodes, std::string_view clientConfig = "{}") {
  return {{"CampaignConfig.json", nodes},
          {"CampaignChapterConfig.json",
           R"({"alpha": {"id": "alpha", "first": "a1"}, "beta": {"id": "beta", "first": "b1"}})"},
          {"global_values.json", R"({"CampaignChapterStarts": {"Tehlani": "alpha"}})"},
          {"client_config.json", clientConfig}};
}

// Writes each column in brackets, so a gap reads "[]" and a pair "[a2 a3]".
std::string Columns(const CampaignNodeLocations& locations) {
  std::string text;
  for (const auto& column : locations.NodeLocations()) {
    text += "[" + std::string(column.nid(0)) + (column.nid(1).empty() ? "" : " ") + std::string(column.nid(1)) + "]";
  }
  return text;
}

TEST(CampaignNodeLocationsTest, BattlesStandInColumnsWithGapsBeforeChapters) {
  const DataForTest rules = RulesWith(R"({
      "a1": {"id": "a1", "next": "a2,a3,gone"}, "a2": {"id": "a2", "next": "b1", "nodeOffsetX": 25},
      "a3": {"id": "a3", "next": "b1"}, "b1": {"id": "b1", "next": "b2"}, "b2": {"id": "b2"}})");
  const CampaignMap map(Factions::Tehlani);
  const CampaignNodeLocations locations(map);
  EXPECT_EQ(Columns(locations), "[][a1][a2 a3][][][b1][b2][]");
  // Columns are 450 wide. a2 is in column 2, so its x is 900 - 80 for the upper slot + 25 from its
  // own offset = 845. b2 is alone in column 6, at 2700.
  EXPECT_EQ(locations.GetNodePosition("a2"), Vector2(845, 100));
  EXPECT_EQ(locations.GetNodePosition("a3"), Vector2(960, -100));
  EXPECT_EQ(locations.GetNodePosition("b2"), Vector2(2700, 0));
  EXPECT_THROW((void)locations.GetNodePosition("gone"), std::out_of_range);
  EXPECT_TRUE(CampaignNodeLocations(CampaignMap()).NodeLocations().empty());
}

TEST(CampaignNodeLocationsTest, CyclesAndThirdBranchesAreCutOff) {
  // a2 leads back to a1, which must keep its first column. a4 is third in its column and gets no
  // place.
  const DataForTest rules = RulesWith(R"({
      "a1": {"id": "a1", "next": "a2,a3,a4"}, "a2": {"id": "a2", "next": "a1"}, "a3": {"id": "a3"}, "a4": {"id": "a4"}})");
  const CampaignMap map(Factions::Tehlani);
  EXPECT_EQ(Columns(CampaignNodeLocations(map)), "[][a1][a2 a3][]");
}

TEST(CampaignNodeLocationsTest, NodesStandWhereTheLandscapeIsPaintedForThem) {
  const DataForTest rules =
      RulesWith(R"({"a1": {"id": "a1", "next": "a2"}, "a2": {"id": "a2"}})", R"({"CampaignNodeRandomHeight": 1000})");
  const CampaignMap map(Factions::Tehlani);
  const CampaignNodeLocations locations(map);
  // With no wave, y is 1000 * (draw - 1), so the first two draws must be about 0.968775 and
  // 0.159187.
  EXPECT_NEAR(locations.GetNodePosition("a1").y, -31.225, 0.001);
  EXPECT_NEAR(locations.GetNodePosition("a2").y, -840.813, 0.001);
}

}  // namespace
