/*
 * Runs the campaign rules on a small map of five nodes in two chapters. The tests cover the order
 * of the map, the opening of nodes, the pay for stars and the daily collection. Each test starts
 * with empty progress and changes it through CampaignRules, or directly where stars should count
 * as already seen.
 */
#include "client/rules/progression/CampaignRules.h"

#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/rules/economy/TraderForTest.h"

namespace {

using testing::ElementsAre;
using State = CampaignRules::NodeState;

// An hour east of UTC, so that a refresh at UTC midnight instead of local midnight would fail the
// daily test.
struct Newcomer : TraderForTest {
  std::int32_t Timezone() const override { return 3600; }
};

// Two paths lead from the first battle of a chapter to its last. The next chapter requires a hall.
struct CampaignRulesTest : testing::Test {
  // Includes awkward links on purpose: "lost" has no row, a4 is reached by two paths, and a3 leads
  // back to a1.
  const DataForTest rules{{"CampaignConfig.json", R"({
        "a1": {"id": "a1", "next": "a2,a3,lost", "rewardFirstTime": "redeemer[res:camp:1]",
               "reward1Star": "redeemer[res:camp:2]", "reward2Star": "redeemer[inv:sc:5]",
               "reward3Star": "redeemer[res:hc:7]", "rewardReplay": "redeemer[inv:sc:1]", "rewardDaily": "redeemer[res:camp:50]"},
        "a2": {"id": "a2", "next": "a4", "rewardDaily": "redeemer[res:camp:25]"},
        "a3": {"id": "a3", "next": "a4,a1"},
        "a4": {"id": "a4", "next": "b1"},
        "b1": {"id": "b1"}})"},
                          {"CampaignChapterConfig.json", R"({
        "alpha": {"id": "alpha", "first": "a1", "last": "a4"},
        "beta": {"id": "beta", "first": "b1", "last": "b1", "RequiredBuildingType": ["Hall"], "RequiredBuildingLevel": [4]}})"},
                          {"global_values.json", R"({"CampaignChapterStarts": {"Tehlani": "alpha"}})"}};
  // Must be declared after `rules`, because members are initialized in order and the constructor
  // reads those rows.
  const CampaignMap map{"Tehlani"};
  const Newcomer player;
  CampaignData data;

  static std::vector<std::string> Ids(const CampaignMap::Chapter& chapter) {
    std::vector<std::string> ids;
    for (const CampaignConfig* node : chapter.nodes) ids.push_back(node->id);
    return ids;
  }
  State StateOf(std::string_view node) const { return CampaignRules::GetNodeState(data, map, node, player); }
};

TEST_F(CampaignRulesTest, MapHasEachNodeOnceGroupedByChapter) {
  ASSERT_EQ(map.Chapters().size(), 2u);
  EXPECT_THAT(Ids(map.Chapters()[0]), ElementsAre("a1", "a2", "a3", "a4"));
  EXPECT_THAT(Ids(map.Chapters()[1]), ElementsAre("b1"));
  // The index goes on across chapters: four nodes of alpha come before b1.
  EXPECT_EQ(map.Find("b1")->index, 4);
  EXPECT_EQ(map.FindByHash(CampaignMap::HashOf("a3")), "a3");
  // CampaignChapterStarts has no entry for this faction, which gives an empty map.
  EXPECT_TRUE(CampaignMap("Kovant").Chapters().empty());
}

TEST_F(CampaignRulesTest, NextNodesOpenOnceNewStarsAreSeen) {
  EXPECT_EQ(StateOf("a2"), State::Locked);
  // RecordStars does not check whether the node is open, so a2 can be won while it is still
  // locked.
  CampaignRules::RecordStars(data, "a2", 2);
  CampaignRules::RecordStars(data, "a2", 1);  // stars do not go down
  EXPECT_EQ(CampaignRules::StarsOf(data, "a2"), 2);
  // The new stars are not shown yet, so a2 does not count as won for a4.
  EXPECT_EQ(StateOf("a4"), State::Locked);
  EXPECT_TRUE(CampaignRules::MarkStarsShown(data, "a2"));
  EXPECT_FALSE(CampaignRules::MarkStarsShown(data, "a2"));
  EXPECT_EQ(StateOf("a2"), State::Completed);
  EXPECT_EQ(StateOf("a4"), State::Available);
  // Written without an old entry, so the stars count as seen. With its parent a4 won, b1 lacks
  // just the hall.
  data.state["a4"] = 3;
  EXPECT_EQ(StateOf("b1"), State::RequirementLocked);
}

TEST_F(CampaignRulesTest, EachStarPaysOnce) {
  const auto pay = [&](int before, int now) {
    return RedeemerObject::ToRedeemerString(
        CampaignRules::RewardsForStars(*map.Find("a1")->config, before, now, "Tehlani"));
  };
  // The first-time and one-star rewards are merged: 1 + 2 = 3.
  EXPECT_EQ(pay(0, 2), "redeemer[res:camp:3],redeemer[inv:sc:5]");
  EXPECT_EQ(pay(1, 3), "redeemer[inv:sc:5],redeemer[res:hc:7]");
  EXPECT_EQ(pay(2, 2), "");
  EXPECT_EQ(pay(3, 1), "redeemer[inv:sc:1]");
}

TEST_F(CampaignRulesTest, NodesWithAllStarsPayDailyRewards) {
  // Midnight comes 3600 seconds earlier for this player than in UTC.
  constexpr std::int64_t kMidnight = 86400 * 100 - 3600;  // for a player one hour east of UTC
  const auto collect = [&](std::int64_t now) { return CampaignRules::Collect(data, player, now).front().quantity; };
  CampaignRules::RecordStars(data, "a1", 3);
  EXPECT_EQ(collect(kMidnight + 10), 50);  // immediately, after the first victory
  // The 50 of today are taken, so 50 - 50 = 0 is left.
  EXPECT_THROW(collect(kMidnight + 20), std::runtime_error);
  CampaignRules::RecordStars(data, "a2", 3);
  // Two nodes now pay 50 + 25 = 75 a day, less the 50 already collected.
  EXPECT_EQ(collect(kMidnight + 30), 25);  // only what was added since
  // One second before the refresh there is still nothing new; at the refresh the full 75 is paid.
  EXPECT_THROW(collect(kMidnight + 86399), std::runtime_error);
  EXPECT_EQ(collect(kMidnight + 86400), 75);
}

}  // namespace
