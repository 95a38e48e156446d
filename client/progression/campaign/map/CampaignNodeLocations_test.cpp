#include "client/progression/campaign/map/CampaignNodeLocations.h"

#include <gmock/gmock.h>

#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/TestData.h"

namespace {

using engine::Vector2;

struct CampaignMapTest : testing::Test {
  static CampaignNodeLocations Map() {
    CampaignNodeLocations::Rows rows;
    for (const auto& [id, row] : RulesFacade::Instance().rules->CampaignConfig) rows.push_back(&row);
    return {rows, [](std::string_view id) { return id == "a4"; }};
  }
  static std::string Columns(const CampaignNodeLocations& map) {
    std::string text;
    for (const auto& column : map.NodeLocations()) {
      text += "[" + std::string(column.nid(0)) + (column.nid(1).empty() ? "" : " ") + std::string(column.nid(1)) + "]";
    }
    return text;
  }
};

TEST_F(CampaignMapTest, BattlesStandInColumnsWithGapsBeforeChapters) {
  const TestData rules{{"CampaignConfig.json", R"({
      "a1": {"id": "a1", "next": "a2,a3,gone"}, "a2": {"id": "a2", "next": "a4", "nodeOffsetX": 25}, "a3": {"id": "a3", "next": "a4"},
      "a4": {"id": "a4", "next": "b2"}, "b2": {"id": "b2"}})"},
                       {"client_config.json", "{}"}};
  const CampaignNodeLocations map = Map();
  EXPECT_EQ(Columns(map), "[][a1][a2 a3][][][a4][b2][]");
  EXPECT_EQ(map.GetNodePosition("a2"), Vector2(845, 100));
  EXPECT_EQ(map.GetNodePosition("a3"), Vector2(960, -100));
  EXPECT_EQ(map.GetNodePosition("b2"), Vector2(2700, 0));
  EXPECT_THROW((void)map.GetNodePosition("gone"), std::out_of_range);
  EXPECT_TRUE(CampaignNodeLocations({}, {}).NodeLocations().empty());
}

TEST_F(CampaignMapTest, ACampaignWithoutEndOrWithThreeWaysStillHasAMap) {
  const TestData rules{{"CampaignConfig.json", R"({
      "a1": {"id": "a1", "next": "a2,a3,a4"}, "a2": {"id": "a2", "next": "a1"}, "a3": {"id": "a3"}, "a4": {"id": "a4"}})"},
                       {"client_config.json", "{}"}};
  const CampaignNodeLocations map = Map();
  EXPECT_EQ(Columns(map), "[][a1][a2 a3][]");
}

}  // namespace
