/*
 * Checks the decisions behind the HUD through its static functions, without rendering it: which
 * menu actions an island offers, which boss comes next, and which strategy icon an island gets.
 * The fixture logs in a player of one faction and prepares a run that each test fills with its own
 * islands. The menu test puts that run into the store, while the others pass a state or the run
 * directly to the function under test.
 */
#include "client/modes-extra/ave/hud/AvEHUD.h"

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/hud/AvENodeOverlay.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using AvE::NodeStatus;
using AvE::NodeType;
using ReactiveViewLayer::Dispatcher;

struct AvEHUDTest : PlayerTest {
  // GoogleTest constructs the fixture before it calls SetUp, so the managers are in the config by
  // the time of the login.
  AvEHUDTest() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<CombatManager>);
    config.GameComponents.push_back(Hux::Zentro::CreateManager<AvEManager>);
  }
  void SetUp() override {
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    AvEStore::EnsureInstance();
    instance->_id = "boat";
    instance->aveConfigId = "easy";
    instance->mapWidth = instance->mapHeight = 9;
    // The end lies in the future, so the run counts as going on until a test moves it into the
    // past.
    instance->endTS = Hux::Time::Now() + 1000;
    instance->participants[uid].uid = uid;
  }
  // The store outlives the fixture, so the run is taken out again before the next test.
  ~AvEHUDTest() override { Dispatcher::Dispatch(AvE::SetInstanceData()); }

  // Without combatId the island has no enemy at all. An empty combatId adds one enemy that nobody
  // is fighting, and any other text adds one whose fight has already begun.
  static AvE::NodeData Node(NodeType type, NodeStatus status, const char* combatId = nullptr) {
    AvE::NodeData node{.type = type, .pos = {2, 3}, .status = status};
    if (combatId) node.npcData.emplace_back().combatId = combatId;
    return node;
  }
  // Keeps the order of the menu's slots; an empty name stands for a slot without an action.
  static std::vector<std::string> Menu(const AvE::NodeData& node) {
    std::vector<std::string> names;
    for (const MenuItemData& item : AvEHUD::GetMenuItems(node)) names.push_back(item.actionName);
    return names;
  }

  // The order of the lists matters: "pell" and "osk" stand in the same order among the elite
  // commanders and among the sprites, so a commander's index also finds the sprite. The NPC "next"
  // has the second commander, "first" the first one.
  const DataForTest data{
      {"RadialMenu.json", "{}"},
      {"Unlocks.json",
       R"({"AvETehlani": {"id": "AvETehlani", "RequiredBuildingType": ["Hall"], "RequiredBuildingLevel": [0]}})"},
      {"AvENPCs.json",
       R"({"first": {"id": "first", "commanderId": "pell"}, "next": {"id": "next", "commanderId": "osk"}})"},
      {"ave.json", R"({"aveTypes": {"default": {
          "eliteCommanderIds": {"Tehlani": ["pell", "osk"]}, "difficultyLevels": [{"aveId": "easy"}]}}})"},
      {"global_values.json", R"({"AvEStrategyPipInfos": [
          {"type": 1, "subtype": "Actionable", "sprite": "camp"},
          {"type": 3, "subtype": "Revealed", "sprites": ["pell", "osk"]}]})"}};
  // Only the pointer is const. Tests change the run in place, even after it was dispatched.
  const std::shared_ptr<AvE::InstanceData> instance = std::make_shared<AvE::InstanceData>();
};

TEST_F(AvEHUDTest, MenuOffersPossibleActions) {
  Dispatcher::Dispatch(AvE::SetInstanceData{instance});
  using enum NodeStatus;
  // Holds just the first slot, because the other three are expected to be the same for all islands
  // of a running run.
  struct Case {
    AvE::NodeData node;
    const char* first;
  };
  // The same kind of fight as the one that can be watched, except that it is private, so the first
  // slot must stay empty.
  AvE::NodeData privately = Node(NodeType::Combat, Actionable, "somebody's");
  privately.npcData.front().isPrivate = true;
  for (const auto& [node, first] :
       {Case{Node(NodeType::Combat, Actionable, ""), "AvEAttack"}, Case{Node(NodeType::Combat, Revealed, ""), ""},
        Case{Node(NodeType::Boss, Actionable, "somebody's"), "AvEWatch"}, Case{privately, ""},
        Case{Node(NodeType::Tower, Actionable), "AvEClaim"}, Case{Node(NodeType::SupplyCrate, Cleared), ""},
        Case{Node(NodeType::Start, Actionable), ""}}) {
    SCOPED_TRACE(AvE::Extensions::GetCachedString(node.type));
    EXPECT_EQ(Menu(node), (std::vector<std::string>{first, "AvEBookmark", "", "AvEShare"}));
  }
  AvE::NodeData fought = Node(NodeType::Combat, Actionable, "");
  fought.npcData.front().log.emplace_back();
  // The run was dispatched above through the same pointer, so no second dispatch follows this
  // change.
  instance->endTS = Hux::Time::Now() - 10;
  EXPECT_EQ(Menu(fought), (std::vector<std::string>{"", "", "AvELog", ""})) << "an ended run must offer only its log";
}

TEST_F(AvEHUDTest, PointsAtFirstRevealedUndefeatedBoss) {
  // The islands are added in the opposite order to the commanders: "next" gets id 1 and "first" id
  // 2. A search that simply took the first island would therefore fail.
  for (const char* npc : {"next", "first"}) {
    AvE::NodeData& node = instance->nodes.emplace_back(Node(NodeType::Boss, NodeStatus::Revealed, ""));
    node.nodeId = static_cast<std::int32_t>(instance->nodes.size());
    node.npcData.front().npcId = npc;
  }
  AvEState state;
  state.InstanceData = instance;
  state.AvEData = std::make_shared<AvE::AvEData>();
  state.AvEData->aveConfigId = "easy";
  EXPECT_FALSE(AvEHUD::GetNextBossNode(state)) << "no boss may be shown while the squad's summary is missing";
  using enum NodeStatus;
  // The statuses follow the commanders' order, not the islands'. With {Cleared, Actionable} the
  // first commander is beaten, so the second one's island, id 1, is expected. In the last case the
  // revealed third entry has no commander in the config, so there is no island to point at.
  for (const auto& [bosses, id] : {std::pair(std::vector{Hidden, Hidden}, 0),
                                   {{Revealed, Actionable}, 2},
                                   {{Cleared, Actionable}, 1},
                                   {{Cleared, Cleared, Revealed}, 0}}) {
    state.AvEData->summaries["boat"].bosses = bosses;
    const auto* node = AvEHUD::GetNextBossNode(state);
    // 0 stands for no island, which works because the ids start at 1.
    EXPECT_EQ(node ? node->nodeId : 0, id);
  }
}

TEST_F(AvEHUDTest, StrategyIconShowsEnemy) {
  AvE::NodeData boss = Node(NodeType::Boss, NodeStatus::Revealed, "");
  boss.npcData.front().npcId = "next";
  // Set by each call. The boss must give 1, the index of "osk", and the camp must then replace it
  // with -1.
  int sprite = 0;
  const auto* info = AvEHUD::GetPipInfo(*instance, boss, sprite);
  ASSERT_TRUE(info);
  EXPECT_EQ(info->sprites.at(sprite), "osk");
  info = AvEHUD::GetPipInfo(*instance, Node(NodeType::Combat, NodeStatus::Actionable, ""), sprite);
  ASSERT_TRUE(info);
  EXPECT_EQ(info->sprite, "camp");
  EXPECT_EQ(sprite, -1) << "an icon with a single sprite must have no sprite index";
  // The config has no icon for a hidden boss, so the result must be null.
  boss.status = NodeStatus::Hidden;
  EXPECT_FALSE(AvEHUD::GetPipInfo(*instance, boss, sprite));
}

}  // namespace
