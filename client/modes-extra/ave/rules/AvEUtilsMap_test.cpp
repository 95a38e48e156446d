/*
 * Checks which models a node gets and how the progress through its enemies is read. The fixture
 * logs in a Tehlani player and loads a small set of rows, and the tests build nodes by hand and
 * compare the results of AvEUtils case by case. Both tests are tables, with the expected values
 * written next to each node or list of enemies.
 */
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/PlayerTest.h"

namespace {

using AvE::NodeStatus;
using AvE::NodeType;

struct AvEMapRulesTest : PlayerTest {
  // The faction matters to the expected values: it is the fallback for nodes without enemies, and
  // it selects the list of bosses.
  void SetUp() override {
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
  }
  // Every node gets the same position, so differences between cases come from type, enemies and
  // tier alone.
  static AvE::NodeData Node(NodeType type, std::vector<const char*> npcs, std::int32_t tier = 1) {
    AvE::NodeData node;
    node.type = type;
    node.tier = tier;
    node.pos = {2, 3};
    for (const char* npc : npcs) node.npcData.emplace_back().npcId = npc;
    return node;
  }

  // The commanders' factions have an R in front, while the model lists use the plain names, so the
  // lookup works only through FixFaction. There is no row for Tower, and ada is missing from the
  // Tehlani list of bosses.
  const DataForTest data{
      {"Commanders.json",
       R"({"grole": {"id": "grole", "faction": "RKovant"}, "ada": {"id": "ada", "faction": "RTehlani"}})"},
      {"AvENPCs.json",
       R"({"raider": {"id": "raider", "commanderId": "grole"}, "traitor": {"id": "traitor", "commanderId": "ada"}})"},
      {"AvENodeTypes.json", R"({
          "Combat": {"id": "Combat", "islandPrefabs": [["a"], ["b", "c"]],
                     "nodePrefabs": {"Kovant": ["camp 1", "camp 2"], "Tehlani": ["hut 1"]}},
          "Boss": {"id": "Boss", "nodePrefabs": {"Kovant": ["first", "second"], "Tehlani": ["third"]}}})"},
      {"ave.json", R"({"aveTypes": {"default": {
          "eliteCommanderIds": {"Tehlani": ["pell", "grole"], "Kovant": ["ada"]}, "difficultyLevels": [{"aveId": "easy"}]}}})"}};
};

TEST_F(AvEMapRulesTest, ModelDependsOnEnemyAndTier) {
  struct Case {
    AvE::NodeData node;
    const char *island, *model;
  };
  // A boss led by grole has index 1 in the Tehlani list, so it takes the second Kovant model. The
  // one led by ada is not in that list and gets none.
  for (const auto& [node, island, model] :
       {Case{Node(NodeType::Combat, {"raider"}, 1), "a", "camp 1"},
        Case{Node(NodeType::Combat, {"traitor"}, 1), "a", "hut 1"}, Case{Node(NodeType::Combat, {}, 1), "a", "hut 1"},
        Case{Node(NodeType::Combat, {"traitor"}, 2), nullptr, ""}, Case{Node(NodeType::Combat, {"raider"}, 0), "", ""},
        Case{Node(NodeType::Combat, {"raider"}, 9), "", ""}, Case{Node(NodeType::Tower, {}), "", ""},
        // the model of a boss depends on its index in the player's list of bosses
        Case{Node(NodeType::Boss, {"raider"}, 1), "", "second"}, Case{Node(NodeType::Boss, {"traitor"}, 1), "", ""},
        Case{Node(NodeType::Boss, {}, 1), "", ""}}) {
    SCOPED_TRACE(std::to_string(static_cast<int>(node.type)) + ", tier " + std::to_string(node.tier));
    EXPECT_EQ(AvEUtils::GetNodePrefab("easy", node), model);
    // Null means that the island is not checked: tier 2 has two islands, and the seed picks
    // between them.
    if (island) {
      EXPECT_EQ(AvEUtils::GetIslandPrefab(node), island);
    }
  }
}

TEST_F(AvEMapRulesTest, EnemiesAreFoughtInTurn) {
  struct Case {
    std::vector<AvE::NPCData> npcs;
    int available, next, last;
    bool isCleared;
  };
  // The value 9 is arbitrary, since anything but 0 counts as beaten. The fought enemy is in combat
  // but not beaten.
  AvE::NPCData free, beaten, fought;
  beaten.cleared = 9;
  fought.combatId = "x";
  // With a fought enemy before a free one, the first available is 1 but the first unbeaten is
  // still 0. An empty list is not cleared, although no enemy is left to beat.
  for (const auto& [npcs, available, next, last, isCleared] :
       {Case{{}, -1, -1, -1, false}, Case{{free, free}, 0, 0, -1, false}, Case{{fought, free}, 1, 0, -1, false},
        Case{{beaten, fought}, -1, 1, 0, false}, Case{{beaten, beaten, beaten}, -1, -1, 2, true}}) {
    AvE::NodeData node = Node(NodeType::MiniBoss, {});
    node.npcData = npcs;
    SCOPED_TRACE(npcs.size());
    EXPECT_EQ(AvEUtils::GetFirstAvailableNPCIndex(node), available);
    EXPECT_EQ(AvEUtils::GetFirstNonClearedNPCIndex(node), next);
    EXPECT_EQ(AvEUtils::GetLastClearedNPCIndex(node), last);
    EXPECT_EQ(AvEUtils::IsCleared(node), isCleared);
  }
}

}  // namespace
