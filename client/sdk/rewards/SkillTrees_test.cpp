/*
 * Tests SkillTreesDB on its own with parsed JSON, then SkillTreesManager against fixed backend
 * replies. Both tests start from kTrees, in which level 1 of "fire" is active and level 2 is only
 * unlocked. The fixture logs in before the test body runs, which makes the manager load the trees.
 * Changing kTrees therefore affects the expectations of both tests.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/rewards/SkillTreesManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::Pair;

// The kiln requires both levels of the fire; the tea requires either of two nodes.
constexpr const char* kTrees = R"({
  "st_status": 1, "force_spec": {"shore": 4},
  "treeClasses": [{"id": "lore", "status": "enabled"}],
  "nodes": [
    {"id": "fire", "levels": [
      {"id": "fire", "lvl": 1, "level": -1, "grants": [{"t": "buff", "n": "warm", "q": 2}, {"t": "inv", "n": "sc", "q": 9}]},
      {"id": "fire", "level": 2, "grants": [{"t": "buff", "n": "dry", "q": 1}], "ungrants": [{"t": "buff", "n": "warm", "q": 1}]}]},
    {"id": "kiln", "levels": [{"nodeId": "kiln", "level": 1, "reqNodes": [{"id": "fire", "lvl": 1}, {"id": "fire", "lvl": 2}]}]},
    {"id": "tea", "levels": [{"id": "tea", "level": 1, "allReqsRequired": false,
                              "reqNodes": [{"id": "fire", "lvl": 1}, {"id": "nothing", "lvl": 1}]}]}],
  "trees": [
    {"id": "shore", "classId": "lore", "nodes": ["fire", "nothing", "kiln"],
     "layoutData": {"gridDimensions": {"x": 2000000000, "y": 3}, "grid": [[{"node": "fire"}, {}], [{"node": "kiln"}]]}},
    {"id": "ford", "classId": "none", "nodes": ["tea"]}],
  "progression": {"treeStates": {"shore": {"investment": {"res": {"sp": 3}}, "nodes": {"fire": {"1": {"a": true}}}}},
                  "unlocked": {"fire": {"levels": {"1": true, "2": true}}}},
  "respecCosts": {"shore": [{"t": "res", "n": "hc", "q": 5}, {"t": "res", "n": "hc", "q": 0}], "sky": []}
})";

TEST(SkillTreesDBTest, TracksProgressAndRequirements) {
  SkillTreesDB db;
  db.AddSkillTrees(JSON::Parse(kTrees));
  const auto shore = db.GetSkillTree("shore");
  // The tree lists three nodes, but "nothing" isn't defined and is left out. This makes "kiln" the
  // second node, at index 1.
  EXPECT_EQ(shore->nodes.size(), 2u);
  EXPECT_EQ(shore->treeClass->status, SkillTreeClass::Status::Enabled);
  EXPECT_EQ(shore->specVersion, 4);
  // Two costs are listed; the one with quantity 0 is dropped.
  EXPECT_EQ(shore->respecCost.size(), 1u);
  // The JSON claims 2000000000 by 3, but the grid has two columns, and the longer one has two
  // tiles.
  EXPECT_EQ(shore->layoutData.gridDimensions, engine::Vector2(2, 2)) << "the grid must not be larger than its cells";
  EXPECT_EQ(db.GetSkillTree("ford")->treeClass, nullptr);
  EXPECT_EQ(db.GetSPInvestmentForClass("lore"), 3);

  const SkillTreeNodeLevel& kiln = *db.GetNodeLevelDetails("kiln", 1);
  const SkillTreeNodeLevel& tea = *db.GetNodeLevelDetails("tea", 1);
  // This level's JSON has both "lvl" 1 and "level" -1, and the former must win.
  EXPECT_EQ(db.GetNodeDetails("fire")->GetHighestActiveLevel()->nodeLevel, 1);
  // The kiln needs both levels of the fire, and level 2 is still inactive. For the tea, level 1 of
  // the fire is enough, even though its other required node doesn't exist.
  EXPECT_TRUE(kiln.IsMissingRequiredNodeLevels(db));
  EXPECT_FALSE(tea.IsMissingRequiredNodeLevels(db));
  EXPECT_TRUE(tea.IsMissingRequiredNodeLevels()) << "without a SkillTreesManager, all nodes must count as inactive";
  db.SetNodeLevelActive("fire", 2, /*active=*/true);
  EXPECT_FALSE(kiln.IsMissingRequiredNodeLevels(db));
  // Level 1 grants 2 "warm"; level 2 removes one and adds 1 "dry", which leaves 1 of each. The
  // "inv" grant isn't a buff and doesn't count. ElementsAre can rely on the order because the map
  // is sorted by buff ID.
  EXPECT_THAT(db.GetActiveBuffCountsForNode("fire"), ElementsAre(Pair("dry", 1), Pair("warm", 1)));
  EXPECT_THAT(db.GetActiveBuffCountsAtLevel("fire", 1), ElementsAre(Pair("warm", 2)));

  // The reload undoes the local activation of level 2, since the progression in kTrees marks only
  // level 1 as active.
  db.AddSkillTrees(JSON::Parse(kTrees));
  EXPECT_EQ(db.GetSkillTree("shore")->nodes[1]->GetLevel(1), &kiln) << "a reload must keep the objects of the nodes";
  EXPECT_FALSE(db.GetNodeLevelDetails("fire", 2)->active) << "a level that the backend omits must become inactive";
}

struct SkillTreesTest : FixedRepliesTest {
  SkillTreesTest() {
    config.GameComponents = {CreateManager<SkillTreesManager>};
    // The reply has to be in place before Login, which triggers the request for the trees.
    Reply("/skilltrees/skilltrees-list", JSON::Parse(kTrees));
    Login();
  }
  SkillTreesManager& trees() { return *SkillTreesManager::Instance(); }
};

TEST_F(SkillTreesTest, SendsQueuedLevelsTogetherAndOnlyOnce) {
  EXPECT_FALSE(trees().db.skillTrees.empty());
  EXPECT_TRUE(trees().AddNodeLevelToSendQueue("shore", "fire", 2));
  EXPECT_FALSE(trees().AddNodeLevelToSendQueue("shore", "fire", 2));
  EXPECT_TRUE(trees().AddNodeLevelToSendQueue("shore", "kiln", 1));
  EXPECT_TRUE(trees().AddNodeLevelToSendQueue("ford", "tea", 1));
  trees().RemoveNodeFromSendQueue("shore", "kiln");
  // Discards the calls made during login, so that the count at the end covers just the two
  // activation requests.
  TakeCalls();

  const char* route = "/skilltrees/activate-multiple-nodes";
  std::vector<std::string> errors;
  const auto onReply = [&](const std::string& error, const SkillTreesDB* db) {
    errors.push_back(error);
    EXPECT_EQ(db == nullptr, !error.empty());
  };
  ReplyWithError(route, "^No.");
  trees().SendQueuedNodeActivations(onReply);
  ASSERT_TRUE(Until(world, [&] { return errors.size() == 1; }));
  // A failed request must leave the progress untouched.
  EXPECT_TRUE(trees().db.GetNodeLevelDetails("fire", 1)->active);

  // The empty progression deactivates level 1 of the fire, and the empty list removes the tree's
  // respec cost.
  Reply(route, JSON::Parse(R"({"progression": {}, "respecCosts": {"shore": []}})"));
  trees().SendQueuedNodeActivations(onReply);
  ASSERT_TRUE(Until(world, [&] { return errors.size() == 2; }));
  EXPECT_THAT(errors, ElementsAre("No.", ""));
  EXPECT_FALSE(trees().db.GetNodeLevelDetails("fire", 1)->active);
  EXPECT_TRUE(trees().db.GetSkillTree("shore")->respecCost.empty());
  const auto calls = TakeCalls();
  ASSERT_EQ(calls.size(), 2u);
  // The removed kiln is absent from the first request. The second sends null, because the queue
  // was emptied although the first request failed.
  EXPECT_EQ(calls[0].body["activateData"], JSON::Parse(R"({"shore": {"fire": [2]}, "ford": {"tea": [1]}})"));
  EXPECT_TRUE(calls[1].body["activateData"].IsNull());
}

}  // namespace
}  // namespace Hux::Zentro
