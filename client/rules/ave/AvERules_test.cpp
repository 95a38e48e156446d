/*
 * Checks the raid calculations against a small set of balance data that the fixture puts in place
 * of the real one. Runs, players and maps come from short JSON texts through the same record
 * reader as in the program, so the tests also cover field names and defaults; one test builds its
 * map by hand to control the paths. Several tests call functions in sequence on the same object,
 * and later expectations depend on the earlier calls.
 */
#include "client/rules/ave/AvERules.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "engine/core/Class.h"
#include "engine/core/LogForTest.h"

namespace {

using AvE::NodeStatus;
using testing::ElementsAre;

struct AvERulesTest : testing::Test {
  // Must be declared before `info`, because members are initialized in this order and `info`
  // refers to the data set up here. The reward rows are deliberately unsorted, and three of them
  // must not become tiers of "easy": "none" lacks a minProgress, "first" has another type and
  // "other" belongs to "hard".
  const DataForTest rules{
      {"ave.json", R"({"initialActionPoints": 3, "maxActionPoints": 10, "actionRefreshDurationS": 100,
                       "actionPointCosts": [5, 10, 20, 40, 80], "towerRevealRadius": 2, "partialRevealRadius": 1,
                       "aveTypes": {"calm": {"difficultyLevels": [{"aveId": "easy"}, {"aveId": "hard"}]},
                                    "wild": {"difficultyLevels": [{"aveId": "hard"}]}}})"},
      {"AvERewards.json", R"({
        "c": {"aveId": "easy", "minProgress": 9, "maxProgress": -1}, "a": {"aveId": "easy", "minProgress": 3, "maxProgress": 5},
        "b": {"aveId": "easy", "minProgress": 6, "maxProgress": 7}, "none": {"aveId": "easy", "maxProgress": 2},
        "first": {"aveId": "easy", "minProgress": 3, "rewardsType": 2}, "other": {"aveId": "hard", "minProgress": 1}})"}};
  const AvE::Info& info = BalanceDataFacade::Instance().ave();

  template <class Record>
  static Record Read(const std::string& json) {
    return engine::ReadRecord<Record>(Hux::JSON::Parse(json));
  }
};

TEST_F(AvERulesTest, ActionPointsRefillUpToMaximumPlusExtraPoints) {
  const auto run = Read<AvE::AvEData>(R"({"startTS": 1000})");
  auto player = Read<AvE::AvEParticipantData>(R"({"sap": 2, "eap": 4, "apTS": 1000})");
  struct Case {
    // Null stands for somebody without a participant record, whose points count from the start of
    // the run.
    const AvE::AvEParticipantData* player = nullptr;
    std::int32_t now, available, full = -1;
  };
  // Without a player, refilling starts at 1000 - 3 * 100 = 700: at 1699 that makes 9 full steps,
  // and at 5000 the 43 steps are cut to 10. The player has 2 spent and 4 extra points: at 950 that
  // is -1 - 2 + 4 = 1, at 1499 it is 4 - 2 + 4 = 6, and at 2200 it is the full 10 plus 4.
  const Case cases[] = {
      {.now = 1000, .available = 3, .full = 1700},
      {.now = 1699, .available = 9, .full = 1700},
      {.now = 5000, .available = 10},
      {.player = &player, .now = 950, .available = 1, .full = 2200},
      {.player = &player, .now = 1499, .available = 6, .full = 2200},
      {.player = &player, .now = 2200, .available = 14},
  };
  for (const auto& [who, now, available, full] : cases) {
    EXPECT_EQ(AvERules::AvailableActions(info, run, who, now), available) << now;
    EXPECT_EQ(AvERules::ActionsFullTime(info, run, who, now), full) << now;
  }
  EXPECT_EQ(AvERules::TimeTillNextAction(info, 1000, 1200), 100);
  EXPECT_EQ(AvERules::TimeTillNextAction(info, 1000, 1201), 99);

  // Of the 890 points refilled by then only 10 can be used, so the eleventh action comes from the
  // 4 extra points and 3 remain.
  EXPECT_TRUE(AvERules::SpendActions(info, run, player, 11, 90'000));
  EXPECT_EQ(AvERules::AvailableActions(info, run, &player, 90'000), 3) << "points must not grow beyond the maximum";
  // The refused call must leave the player unchanged, which the next two lines check.
  EXPECT_FALSE(AvERules::SpendActions(info, run, player, 4, 90'000));
  EXPECT_EQ(player.extraActions, 3);
  EXPECT_EQ(player.spentExtraActionPoints, 1);
}

TEST_F(AvERulesTest, EachBoughtActionPointHasItsOwnPrice) {
  // The second and third points cost 10 and 20. The last two cost 40 and 80, and asking for a
  // third after them exceeds the five on sale.
  EXPECT_EQ(AvERules::PriceOfActions(info, 1, 2), 30);
  EXPECT_EQ(AvERules::PriceOfActions(info, 3, 2), 120);
  EXPECT_EQ(AvERules::PriceOfActions(info, 3, 3), std::nullopt);
  EXPECT_EQ(AvERules::PriceOfActions(info, 0, 0), std::nullopt);
  EXPECT_EQ(AvERules::PriceOfActions(info, 0, 2'147'483'647), std::nullopt);
}

TEST_F(AvERulesTest, ADifficultyBelongsToTheFirstTypeThatListsIt) {
  // Both types list "hard"; "calm" comes first and has it in second place, hence index 1.
  const AvERules::Kind hard = AvERules::FindKind(info, "hard");
  ASSERT_TRUE(hard);
  EXPECT_EQ(*hard.name, "calm");
  EXPECT_EQ(hard.index, 1);
  EXPECT_FALSE(AvERules::FindKind(info, "gone"));
}

TEST_F(AvERulesTest, RewardTiersMayHaveGapsAndLastIsOpenEnded) {
  const auto tiers = AvERules::RewardTiers(WorldRulesFacade::Instance().worldRules->AvERewards, "easy");
  std::vector<std::pair<int, int>> reached;
  // Sorted, the tiers cover 3 to 5, 6 to 7, and 9 upwards. No bosses and 8 bosses fit none, so the
  // next tier is 1 in both cases; 12 reaches the last tier, after which there is no other.
  for (const int bosses : {0, 3, 7, 8, 12}) {
    reached.emplace_back(AvERules::RewardTier(tiers, bosses), AvERules::NextRewardTier(tiers, bosses));
  }
  using Both = std::pair<int, int>;
  EXPECT_THAT(reached, ElementsAre(Both(0, 1), Both(1, 2), Both(2, 3), Both(0, 1), Both(3, -1)));
}

TEST_F(AvERulesTest, RankChangesRewardsOfTier) {
  // Both filters contain "sc", but only the first may apply: 5 - 5 = 0 removes the reward, where
  // the second would have raised it. Nothing matches "gem", so it stays as it is.
  const auto bracket = Read<AvE::RewardBracketConfig>(
      R"({"rewardModifiers": [{"filter": ["sc", "wood"], "delta": -5}, {"filter": ["sc"], "delta": 100}]})");
  const auto rewards = RedeemerObject::FromRedeemerString("inv:sc:5,inv:wood:8,inv:gem:1");
  EXPECT_EQ(RedeemerObject::ToRedeemerString(AvERules::BracketBasedRewards(rewards, bracket)),
            "redeemer[inv:wood:3],redeemer[inv:gem:1]");

  // Members 8 and 9 have equal scores, so the lower uid gets the better rank.
  const auto run = Read<AvE::AvEData>(R"({"participants": {
    "7": {"uid": 7, "score": 10}, "8": {"uid": 8, "score": 30}, "9": {"uid": 9, "score": 30}}})");
  EXPECT_EQ(AvERules::RankOf(run, 8), 1);
  EXPECT_EQ(AvERules::RankOf(run, 9), 2);
  EXPECT_EQ(AvERules::RankOf(run, 7), 3);
  EXPECT_EQ(AvERules::RankOf(run, 1), -1);
}

// Five islands in a row; paths lead from the first to the fourth.
TEST_F(AvERulesTest, WonIslandOpensNextAndRevealsThoseBehind) {
  constexpr int kEast = 1 << 2, kWest = 1 << 5;
  AvE::InstanceData map;
  for (int i = 0; i < 5; ++i) {
    AvE::NodeData& node = map.nodes.emplace_back();
    node.type = i == 1 ? AvE::NodeType::Tower : AvE::NodeType::Combat;
    node.pos = {i + 1, 1};
    // The third island still leads to the fourth, but the fourth leads nowhere, so the fifth can
    // be reached by radius alone.
    node.adjMask = i < 3 ? kEast | kWest : 0;
  }
  // Shows each island by the first letter of its status: Hidden, Revealed, Actionable or Cleared.
  const auto statuses = [&] {
    std::string all;
    for (const AvE::NodeData& node : map.nodes) all += AvE::Extensions::GetCachedString(node.status)[0];
    return all;
  };
  AvERules::MarkCleared(info, map, map.nodes[0], 100);
  EXPECT_EQ(statuses(), "CARHH");
  // The tower's radius of 2 covers the fourth island, while the fifth is 3 steps away.
  AvERules::MarkCleared(info, map, map.nodes[1], 200);
  EXPECT_EQ(statuses(), "CCARH") << "islands more than two steps from the tower must stay hidden";
  // The third island was revealed by the first win, at 100 + 2, and the second win must keep that
  // time. It became actionable through the second win, at 200 + 1.
  EXPECT_EQ(map.nodes[2].revealedTS, 102);
  EXPECT_EQ(map.nodes[2].actionableTS, 201);
  AvERules::MarkCleared(info, map, map.nodes[1], 300);
  EXPECT_EQ(map.nodes[1].clearedTS, 200) << "a second win must not change the time of the first";
}

TEST_F(AvERulesTest, DropsIslandsOutsideMapOrOnOccupiedHexes) {
  const engine::LogForTest log;
  const AvE::InstanceData map =
      Read<AvE::InstanceData>(R"({"_id": "m", "kb": 2, "cbl": 3, "mapWidth": 4, "mapHeight": 64,
    "participants": {"7": {"uid": 7, "pos": {"q": 1, "r": 2}, "commanders": {"b": {}, "a": {"deck": ["x"]}}}},
    "nodes": [{"nodeId": 5, "pos": {"q": 3, "r": 63}, "type": 3, "rewardOptions": {"7": [{"id": "bow"}]}},
              {"nodeId": 6, "pos": {"q": 4, "r": 0}}, {"nodeId": 7, "pos": {"q": 0, "r": -1}}, {"nodeId": 8},
              {"nodeId": 9, "pos": {"q": 3, "r": 63}}, {"nodeId": 1, "pos": {"q": 0, "r": 0}}]})");
  // Islands 5 and 1 remain. On a 4 x 64 map, 6 is too far right and 7 is above the top row; 8 has
  // no position, and 9 shares the hex of 5, which came first.
  ASSERT_EQ(map.nodes.size(), 2u);
  EXPECT_EQ(map.NodeAt({3, 63})->nodeId, 5);
  EXPECT_EQ(map.NodeAt({0, 0}), map.FindNode(1));
  EXPECT_EQ(map.NodeAt({4, 63}), nullptr);
  EXPECT_EQ(map.FindNode(-1), nullptr);
  EXPECT_EQ(map.killedBosses, 2);
  // Commanders keep the order of the JSON text instead of being sorted by key.
  EXPECT_EQ(map.participants.at(7).commanders.begin()->key, "b");
  // A height of 64 works above, while a width of 65 is refused here, as are a missing height and a
  // negative width.
  for (const char* size :
       {R"({"mapWidth": 65, "mapHeight": 3})", R"({"mapWidth": 3})", R"({"mapWidth": -1, "mapHeight": 9})"}) {
    EXPECT_FALSE(Read<AvE::InstanceData>(size).HasMap()) << size;
  }
}

}  // namespace
