/*
 * Checks the reward rules of AvEUtils against a small set of config rows, with a stats manager and
 * a run manager added to the hub. Stats and runs are fed in as JSON events through Async, while
 * islands are built directly as NodeData. The tests then follow rewards through their life: which
 * tiers have earned them, which islands still hold them, which icon they give, how they turn into
 * goods, and which finished runs still owe them. The local player's uid ties the claimed lists,
 * reward options and run results to the player whom AvEUtils asks about.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/events/StatsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/PlayerGoodsTest.h"

namespace {

using AvE::RewardType;
using Hux::JSON;
using testing::ElementsAre;

// Config and managers shared by the tests. `data` is initialized before the constructor body runs,
// so the rows are in place when the managers are added. The body dereferences the hub, which must
// therefore exist once the base class is constructed.
struct AvERewardsTest : PlayerGoodsTest {
  AvERewardsTest() {
    auto& hub = *Hux::Zentro::Hub::Instance();
    stats = hub.AddManager<Hux::Zentro::StatsManager>();
    // The key must equal the ftrStat in ave.json below, as HasEarnedFirstTimeRewards reads the
    // stat by that name.
    const_cast<Hux::Zentro::StatObjectDict&>(stats->StatObjectDict()).try_emplace("calm_first", engine::Json::Table());
    runs = hub.AddManager<AvEManager>();
  }
  static AvE::RewardData Reward(RewardType type, const char* id = "", float value = 1) { return {type, id, value}; }
  static std::vector<std::string> Texts(const std::vector<RedeemerObject>& goods) {
    std::vector<std::string> texts;
    for (const RedeemerObject& good : goods) texts.push_back(good.ToString());
    return texts;
  }

  // The row for 9 stands before the row for 3, so the expected results also depend on tiers being
  // ordered by progress rather than by their place in the JSON.
  const DataForTest data{
      {"ave.json", R"({"aveTypes": {"default": {"difficultyLevels": [{"aveId": "calm", "ftrStat": "calm_first"}]}}})"},
      {"AvERewards.json", R"({
          "c9": {"id": "c9", "aveId": "calm", "minProgress": 9, "maxProgress": -1},
          "c3": {"id": "c3", "aveId": "calm", "minProgress": 3, "maxProgress": 5},
          "f3": {"id": "f3", "aveId": "calm", "rewardsType": "FirstTime", "minProgress": 3},
          "f9": {"id": "f9", "aveId": "calm", "rewardsType": "FirstTime", "minProgress": 9},
          "t1": {"id": "t1", "aveId": "calm", "rewardsType": "Team", "minProgress": 1, "maxProgress": 2,
                 "rewards": [{"type": "inv", "data": "sc", "quantity": 5}]},
          "t3": {"id": "t3", "aveId": "calm", "rewardsType": "Team", "minProgress": 3, "maxProgress": 4,
                 "rewards": [{"type": "inv", "data": "sc", "quantity": 7}]}})"}};
  Hux::Zentro::StatsManager* stats = nullptr;
  AvEManager* runs = nullptr;
};

TEST_F(AvERewardsTest, FirstTimeRewardsDependOnReachedTier) {
  struct Case {
    int stat;
    bool hasFirst, hasAll;
  };
  // The tiers start at 3 and 9, at positions 0 and 1, so the stat has to exceed 1 for the first
  // reward and 2 for the last.
  for (const auto& [stat, hasFirst, hasAll] : {Case{1, false, false}, {2, true, false}, {3, true, true}}) {
    stats->Async("stats-updated", JSON::Parse(R"({"result": {"calm_first": )" + std::to_string(stat) + "}}"));
    EXPECT_EQ(AvEUtils::HasEarnedFirstTimeRewards("calm", 3), hasFirst) << stat;
    EXPECT_EQ(AvEUtils::HasEarnedAllFirstTimeRewards("calm"), hasAll) << stat;
  }
  EXPECT_FALSE(AvEUtils::HasEarnedFirstTimeRewards("calm", 5)) << "a tier that does not exist must earn nothing";
  EXPECT_FALSE(AvEUtils::HasEarnedAllFirstTimeRewards("storm")) << "an unknown run must earn nothing";
}

TEST_F(AvERewardsTest, TeamRewardsAddUpOverTiers) {
  // Progress 0 lies before both team rows, 1 is inside the first (5), 3 is inside the second and
  // past the first (5 + 7), and 9 is past both.
  for (const auto& [progress, sum] : {std::pair(0, 0), {1, 5}, {3, 12}, {9, 12}}) {
    EXPECT_EQ(AvEUtils::GetTotalTeamRewardEarned("calm", progress, "sc"), sum) << progress;
  }
}

TEST_F(AvERewardsTest, IslandKeepsRewardsUntilTheyAreClaimed) {
  AvE::NodeData node;
  node.rewardData = {Reward(RewardType::TeamBuff, "Units")};
  node.npcData.resize(2);
  node.npcData[0].rewardData = node.npcData[1].rewardData = {Reward(RewardType::ActionPoints)};
  // Any number other than 0 marks an NPC as beaten. The other NPC keeps its default and the node
  // is not cleared yet, so just one of the three rewards is available.
  node.npcData[1].cleared = 8;
  EXPECT_EQ(AvEUtils::GetRewards(node).size(), 1u) << "only a beaten opponent may give rewards";
  node.status = AvE::NodeStatus::Cleared;
  EXPECT_TRUE(AvEUtils::HasRewards(node, RewardType::TeamBuff, "Units"));
  EXPECT_FALSE(AvEUtils::HasRewards(node, RewardType::TeamBuff, "Towers"));
  AvEUtils::MarkClaimed(node);
  EXPECT_TRUE(AvEUtils::GetRewards(node).empty());
  EXPECT_TRUE(AvEUtils::HasLocalPlayerClaimedRewards(node));
  EXPECT_FALSE(AvEUtils::HasLocalPlayerClaimedRewards(node.npcData[0]))
      << "an unbeaten enemy's rewards must stay unclaimed";
}

TEST_F(AvERewardsTest, IconShowsMostImportantReward) {
  using enum AvEPickType;
  AvE::NodeData node;
  node.type = AvE::NodeType::SupplyCrate;
  node.status = AvE::NodeStatus::Cleared;
  EXPECT_EQ(AvEUtils::GetPickType(node), None);
  // Rewards are added from the lowest priority to the highest while the earlier ones stay on the
  // node, so each new one has to take over the icon.
  for (const auto& [reward, pick] : {std::pair(Reward(RewardType::TeamRedeemer, "inv:sc"), ClearClaimableReward),
                                     {Reward(RewardType::TeamBuff, "Towers"), ClearRewardTowerBuff},
                                     {Reward(RewardType::TeamBuff, "Units"), ClearRewardAllUnitsBuff},
                                     {Reward(RewardType::TroopUnlocks), CrateWithTroopUnlocks},
                                     {Reward(RewardType::ActionPoints), CrateWithActionPoints}}) {
    node.rewardData.push_back(reward);
    EXPECT_EQ(AvEUtils::GetPickType(node), pick);
  }
  // Indexing creates an empty list for the player, and that entry alone must outrank all the
  // rewards above.
  node.rewardOptions[LocalPlayerUtils::uid()];
  EXPECT_EQ(AvEUtils::GetPickType(node), CrateRewardOptions);
  node.type = AvE::NodeType::Combat;
  EXPECT_EQ(AvEUtils::GetPickType(node), ClearRewardOptions);
}

TEST_F(AvERewardsTest, ConvertsRewardsToGoods) {
  // The first id converts normally and its value loses the fraction, the buff is skipped for its
  // type, "sc" is dropped for lack of a colon, and the last keeps "inv:wood". Its quantity 2 comes
  // from the value, not from the 3 in the id.
  EXPECT_THAT(Texts(AvEUtils::RewardsAsRedeemers(
                  {Reward(RewardType::TeamRedeemer, "inv:sc", 250.9f), Reward(RewardType::TeamBuff, "inv:sc"),
                   Reward(RewardType::TeamRedeemer, "sc"), Reward(RewardType::TeamRedeemer, "inv:wood:3", 2)})),
              ElementsAre("redeemer[inv:sc:250]", "redeemer[inv:wood:2]"));
}

TEST_F(AvERewardsTest, FindsUnclaimedRewardsOfFinishedRuns) {
  // Adds one run with a result for the local player; `seen` becomes the status of that result.
  // Doubled braces are how fmt writes a literal brace.
  const auto push = [&](const char* id, int status, int endTS, int seen) {
    runs->Async("AvECreated",
                JSON::Parse(fmt::format(
                    R"({{"aveId": "{}", "status": {}, "endTS": {}, "results": [{{"uid": {}, "status": {}}}]}})", id,
                    status, endTS, LocalPlayerUtils::uid(), seen)));
  };
  push("old", 2, 10, 0);
  push("latest", 2, 30, 0);
  push("seen", 2, 40, 1);
  push("taken", 2, 50, 2);
  push("ending", 1, 60, 0);
  // "old", "latest" and "seen" count. "taken" is already claimed, and "ending" is not resolved.
  EXPECT_EQ(AvEUtils::GetLocalUserUnclaimedAvERewardCount(), 3);
  // "seen" ends later, at 40, but no longer has the status None, so the run that ends at 30 wins
  // over the one at 10.
  EXPECT_EQ(AvEUtils::GetMostRecentNonViewedAvEWithRewardsForLocalUser()->aveId, "latest");
}

}  // namespace
