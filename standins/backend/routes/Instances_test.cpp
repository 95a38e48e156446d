/*
 * Follows runs from their start to their removal, mostly by calling the handlers of routes on a
 * backend and reading back what a client would get. Starting a run stores the ids of the run and
 * of its first squad, and the other helpers send these, so a test has to start a run before it
 * joins, attacks or reads a map. Moving the clock of the backend triggers what is scheduled, such
 * as the end of a run. Where playing would take too long, script orders clear islands, beat
 * masters or end the run.
 */
#include "standins/backend/routes/Instances.h"

#include <fmt/format.h>

#include <set>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/world/HexUtils.h"
#include "engine/core/Class.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/InstanceMaps.h"
#include "standins/backend/routes/InstanceMates.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using AvE::NodeData;
using AvE::NodeStatus;
using AvE::NodeType;
using engine::Json;

// An officer with three commanders, in an alliance of computer players.
struct InstancesTest : RoutesTest {
  InstancesTest() : RoutesTest("city") {
    backend.Transact([&](Call& call) { SetMembership(call, uid, FindAllianceIdByTag(call, "REED"), "officer"); });
  }
  // Calls the handler directly and returns a refusal as {"refused": ...}, so that tests can check
  // both outcomes in one value. The result is copied because it may share its data with the state,
  // which later requests change.
  Json ResultOf(const std::string& route, const Json& data = Json::Table(), const std::string& pathSuffix = {}) {
    Json result;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = data;
      call.pathSuffix = pathSuffix;
      Routes::Find(route)->handler(call);
      result = call.error.IsNull() ? call.result.DeepCopy() : Json::Table({{"refused", call.error}});
    });
    return result;
  }
  void StartRun() {
    const Json reply = ResultOf("GET /ave/start/*", {}, "ave_1");
    run = reply["aveId"].Text();
    // The reply names the first squad of the run. If the start is refused, both ids become empty,
    // which some tests check before they go on.
    squad = reply["instanceId"].Text();
  }
  Json Join() {
    // `Attack` and `IsCommanderAway` use the same commander, so they only make sense together with
    // this request.
    return ResultOf("GET /ave/join/*", Json::Table({{"commanderIds", Json::List({"cmdr_tl_ombo"})}}),
                    run + "/" + squad);
  }
  Json SendRunRequest(const char* what, Json data = Json::Table()) {
    data.Set("instanceId", squad);
    return ResultOf(std::string("GET /ave/") + what + "/", data);
  }
  // Returns the map as clients get it, without hidden islands. `Find` and `Node` are built on this
  // and cannot see hidden ones either.
  AvE::InstanceData Map() { return engine::ReadRecord<AvE::InstanceData>(SendRunRequest("fetchInstance")); }
  AvE::AvEData Run() {
    for (const Json& each : ResultOf("GET /ave/fetch/").Items()) {
      if (each["aveId"].Text() == run) return engine::ReadRecord<AvE::AvEData>(each);
    }
    return {};
  }
  NodeData Find(NodeType type, NodeStatus status = NodeStatus::Actionable) {
    for (const NodeData& node : Map().nodes) {
      if (node.type == type && node.status == status) return node;
    }
    NodeData none;
    // An id of -1 marks that nothing was found, which callers can test for, as 0 is the id of a
    // real island.
    none.nodeId = -1;
    return none;
  }
  NodeData Node(std::int32_t id) {
    const AvE::InstanceData map = Map();
    const NodeData* node = map.FindNode(id);
    return node ? *node : NodeData();
  }
  // Contains the name that `SquadRoom` builds. It reads the alliance from the map, so it must be
  // called while the map still exists.
  std::string ChatPart() { return fmt::format("chat-{}ave{}--1", Map().aid, squad); }
  Json Attack(std::int32_t node) {
    return SendRunRequest("startCombat", Json::Table({{"nodeId", node}, {"commanderId", "cmdr_tl_ombo"}}));
  }
  bool IsCommanderAway() {
    bool isAway = false;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      isAway = IsOnIslands(call, "cmdr_tl_ombo");
    });
    return isAway;
  }
  void ChangeRunByScript(Json order) {
    order.Set("uid", uid);
    // A failed ASSERT only leaves this helper. The test that called it goes on, with the failure
    // recorded.
    ASSERT_TRUE(SendRequest("SCRIPT ave", order));
  }
  std::string run, squad;
};

// ---- Maps

TEST_F(InstancesTest, EveryIslandCanBeReachedFromTheLandingPlace) {
  backend.Transact([&](Call& call) {
    const AvERules::Kind kind = AvERules::FindKind(BalanceDataFacade::Instance().ave(), "ave_3");
    ASSERT_TRUE(kind);
    const Json& plan = call.Get<IslandConfig>().data;
    std::set<std::string> differentMaps;
    // The seed is passed as the id of the squad, which is what makes the maps differ from each
    // other.
    for (int seed = 0; seed < 200; ++seed) {
      AvE::InstanceData map = MakeIslandMap(plan, kind, "Kovant", {}, std::to_string(seed));
      differentMaps.insert(engine::WriteRecord(map.nodes).ToText());
      // The walk starts at the first island, which must be the landing place with id 0.
      std::set<std::int32_t> reachedIds = {0};
      std::vector<NodeData*> next = {&map.nodes[0]};
      std::map<NodeType, int> counts;
      while (!next.empty()) {
        NodeData* node = next.back();
        next.pop_back();
        ++counts[node->type];
        // Islands must keep off the outermost hexes: on a map that is 10 wide, q can be 1 to 8.
        EXPECT_TRUE(node->pos.q > 0 && node->pos.r > 0 && node->pos.q < map.mapWidth - 1 &&
                    node->pos.r < map.mapHeight - 1);
        for (NodeData* linked : AvERules::LinkedNodes(map, *node)) {
          EXPECT_EQ(WorldShared::HexUtils::GetHexDistance(node->pos, linked->pos), 1);
          // `second` is true only for an id that is new to the set. So each island is visited and
          // counted once, and the walk ends even if links form circles.
          if (reachedIds.insert(linked->nodeId).second) next.push_back(linked);
        }
      }
      EXPECT_EQ(reachedIds.size(), map.nodes.size()) << seed;
      // The counts add up to 31 islands. They are taken during the walk, so an island that cannot
      // be reached would be missing here, too.
      const std::map<NodeType, int> expectedCounts = {
          {NodeType::Start, 1}, {NodeType::Combat, 16},  {NodeType::CombatPathReveal, 2},
          {NodeType::Tower, 2}, {NodeType::MiniBoss, 3}, {NodeType::SupplyCrate, 4},
          {NodeType::Boss, 3}};
      EXPECT_EQ(counts, expectedCounts) << seed;
      for (const NodeData& node : map.nodes) {
        const bool isFight = node.IsNormalCombat() || node.type == NodeType::MiniBoss || node.type == NodeType::Boss;
        // Each MiniBoss island has three enemies, every other fight has one, and the remaining
        // islands have none.
        EXPECT_EQ(node.npcData.size(), isFight ? node.type == NodeType::MiniBoss ? 3u : 1u : 0u);
      }
    }
    // A few seeds may give the same map by chance, so fewer than 200 different ones are accepted.
    EXPECT_GT(differentMaps.size(), 190u);
  });
}

// ---- A run

TEST_F(InstancesTest, AllianceHasOneRunAtATimeAndPaysForEach) {
  StartRun();
  ASSERT_NE(run, "");
  EXPECT_EQ(Run().participants.size(), 12u) << "12 members must have joined before the player";
  EXPECT_EQ(ResultOf("GET /ave/start/*", {}, "ave_1")["refused"].Text(), "ID_AVE_UNDER_WAY");
  backend.AddTime(86401);
  EXPECT_EQ(Run().status, AvE::AvEStatus::Resolved);
  // The first run is Resolved by now, so the start gets past the check for a run under way and
  // fails at the payment, which is the last one.
  EXPECT_EQ(ResultOf("GET /ave/start/*", {}, "ave_1")["refused"].Text(), "nsf") << "tokens must pay for one run only";
}

TEST_F(InstancesTest, FewComputerPlayersSpreadOverAllSquads) {
  // A new alliance starts without computer players, so the test decides exactly how many there
  // are.
  ASSERT_TRUE(SendRequest("POST /alliances/create", Json::Table({{"name", "Dry Feet"}, {"tag", "DRY"}})));
  const auto countsWith = [&](std::int64_t member) {  // adds the member; returns how many then join each squad of a run
    backend.Transact([&](Call& call) { SetMembership(call, member, FindAllianceIdByTag(call, "DRY")); });
    // The script starts a run without checking for others, so the runs of earlier calls may still
    // be under way.
    const auto startedRun = engine::ReadRecord<AvE::AvEData>(ResultOf("SCRIPT ave", Json::Table({{"do", "start"}})));
    std::vector<std::int64_t> counts;
    for (const std::string& id : startedRun.instanceIds) {
      counts.push_back(std::ranges::count_if(startedRun.participants,
                                             [&](const auto& each) { return each.second.instanceId == id; }));
    }
    return counts;
  };
  // Only adds the first computer player. Its counts are not checked.
  countsWith(6);
  // Two computer players for three squads: 2/3 = 0, 2/2 = 1 and 1/1 = 1.
  EXPECT_EQ(countsWith(7), (std::vector<std::int64_t>{0, 1, 1})) << "the player must be able to complete the squads";
  EXPECT_EQ(countsWith(8), (std::vector<std::int64_t>{1, 1, 1}));
}

TEST_F(InstancesTest, LastSquadHasRoomForAllPlayersOfTheAlliance) {
  backend.Transact([&](Call& call) {
    // Together with the player of the fixture, the alliance then has four human players, for whom
    // the last squad must keep places.
    for (const char* friendId : {"a", "b", "c"}) {
      SetMembership(call, Uid(call.players.Create("device", friendId)), FindAllianceIdByTag(call, "REED"));
    }
  });
  StartRun();
  const AvE::AvEData startedRun = Run();
  EXPECT_EQ(
      std::ranges::count_if(startedRun.participants,
                            [&](const auto& each) { return each.second.instanceId == startedRun.instanceIds[2]; }),
      1);
}

TEST_F(InstancesTest, DamagedRecordsBlockNobody) {
  StartRun();
  Join();
  const std::string runs = fmt::format("ave-{}", Map().aid);
  const std::string start = fmt::format("runs.{}.startTS", run);
  // Has to be read before the record is damaged, because `Run` would not find a damaged run and
  // would return an empty one.
  const std::int32_t begun = Run().startTS;
  // Text in the place of a number makes the whole record of the run unreadable.
  backend.SetState(runs, start, "never");
  EXPECT_FALSE(IsCommanderAway()) << "nothing would ever bring the commander back from a damaged run";
  backend.SetState(runs, start, begun);
  EXPECT_TRUE(IsCommanderAway());
  // Damages the map instead of the run. `FindSquad` then returns nothing for this squad, and the
  // end of the run must cope with that.
  backend.SetState("ave-map-" + squad, "map.mapWidth", "wide");
  backend.AddTime(86401);
  EXPECT_EQ(Run().status, AvE::AvEStatus::Resolved) << "a run must end even if the map of a squad is damaged";
}

TEST_F(InstancesTest, JoiningNeedsRoomAndHealthyCommanders) {
  StartRun();
  const auto join = [&](const std::string& where, const std::vector<std::string>& whom) {
    // An accepted request has no "refused" entry, so the lambda returns an empty text for it.
    return ResultOf("GET /ave/join/*", Json::Table({{"commanderIds", whom}}), run + "/" + where)["refused"].Text();
  };
  const AvE::AvEData before = Run();
  // Computer players have already filled the second squad.
  EXPECT_EQ(join(before.instanceIds[1], {"cmdr_tl_ombo"}), "ID_AVE_TEAM_FULL");
  EXPECT_EQ(join(squad, {}), "ID_AVE_NO_VALID_COMMANDERS");
  EXPECT_EQ(join(squad, {"cmdr_tl_ombo", "cmdr_tl_ombo"}), "ID_AVE_NO_VALID_COMMANDERS");
  EXPECT_EQ(join(squad, {"cmdr_tl_sahri"}), "ID_AVE_NO_VALID_COMMANDERS") << "a wounded commander must be refused";
  EXPECT_EQ(join(squad, {"cmdr_tl_veshka"}), "ID_AVE_NO_VALID_COMMANDERS") << "a commander who is away must be refused";
  // The successful request has to follow the refused ones. Once the player takes part,
  // `WhyNotJoin` refuses them before it looks at room or commanders.
  EXPECT_EQ(join(squad, {"cmdr_tl_ombo"}), "");
  EXPECT_NE(join(before.instanceIds[2], {"cmdr_tl_ombo"}), "") << "a player must not join a second squad";
  const AvE::InstanceData map = Map();
  EXPECT_TRUE(map.participants.contains(uid));
  EXPECT_EQ(map.participants.at(uid).pos, AvERules::FindStart(map)->pos);
  EXPECT_TRUE(backend.State(uid)["ent"]["act"].Has("first_troop_unlocked_ave"))
      << "without this, clients do not offer to put new troops into the deck";
}

TEST_F(InstancesTest, WinnerMovesToTheIslandAndChoosesOneReward) {
  constexpr const char* kMissing = "tl_unit_netcaster";  // one of the four troops that this run favors
  // The player must lack this troop before the run offers any rewards, so that a boost for it
  // would be useless.
  backend.Transact(
      [&](Call& call) { FindOrAddTable(call.players.Find(uid), "account.playerData.ud").Remove(kMissing); });
  // Sets up an active quest with a counter for fights, which is checked after the victory below.
  backend.SetState(uid, "account.playerData.qLog.complete.q_unit_2", Json::Table({{"times", 1}}));
  ASSERT_TRUE(SendCommand("Quest/StartQuest", R"("questId": "q_patrol", "giverId": "BaseElderOma")"));
  StartRun();
  Join();
  const NodeData camp = Find(NodeType::Combat);
  const Json attack = Attack(camp.nodeId);
  ASSERT_NE(attack["battleKnobId"].Text(), "") << attack.ToText();
  EXPECT_TRUE(Node(camp.nodeId).npcData[0].isPrivate) << "others cannot watch what runs on the player's own device";
  EXPECT_TRUE(Attack(camp.nodeId).Has("refused")) << "a player must not start a second fight";
  EndBattle(CombatOutcome::Victory);
  const NodeData wonNode = Node(camp.nodeId);
  EXPECT_EQ(wonNode.status, NodeStatus::Cleared);
  EXPECT_EQ(wonNode.cleared, uid);
  EXPECT_EQ(Map().participants.at(uid).pos, camp.pos);
  // The fight leaves its mark on the commander's health on the islands, while the same commander
  // stays at 1 in the account.
  EXPECT_FLOAT_EQ(Map().participants.at(uid).commanders.At("cmdr_tl_ombo").commanderHealth, 0.5f);
  EXPECT_FLOAT_EQ(AccountValue("commanders.1.health"), 1) << "wounds from the islands must not count at home";
  EXPECT_GT(Run().participants.at(uid).score, 0);
  EXPECT_EQ(Victories(), 1);
  EXPECT_EQ(AccountValue("playerData.qLog.active.0.requirements.combat_any"), 1);
  ASSERT_EQ(wonNode.rewardOptions.at(uid).size(), 3u);
  for (const AvE::RewardOptionData& option : wonNode.rewardOptions.at(uid)) {
    EXPECT_NE(option.id, kMissing) << "a boost for a troop that the player lacks must not be offered";
  }
  // Takes the second option, so that a handler that ignores the index and gives the first one
  // would be noticed.
  const AvE::RewardOptionData chosenReward = wonNode.rewardOptions.at(uid)[1];
  const Json choice = Json::Table({{"nodeId", camp.nodeId}, {"rewardIndex", 1}});
  EXPECT_FALSE(SendRunRequest("selectReward", choice).Has("refused"));
  EXPECT_TRUE(SendRunRequest("selectReward", choice).Has("refused")) << "a reward must be chosen only once";
  EXPECT_EQ(Map().participants.at(uid).buffs.At(chosenReward.id), chosenReward.value);
}

TEST_F(InstancesTest, TroopChosenInASecondCrateIsOnlyBoosted) {
  constexpr const char* kTroop = "tl_unit_netcaster";
  StartRun();
  Join();
  std::vector<std::int32_t> islands;
  backend.Transact([&](Call& call) {
    auto ownSquad = FindSquad(call, squad);
    for (std::size_t i = 0; i < 2; ++i) {
      // Makes the same troop the only reward on two islands, so that the test does not depend on
      // which rewards the map offers.
      ownSquad->map.nodes[i].rewardOptions[uid] = {{kTroop, 4, true}};
      islands.push_back(ownSquad->map.nodes[i].nodeId);
    }
    SaveSquad(call, *ownSquad);
  });
  for (const std::int32_t island : islands) {
    EXPECT_FALSE(SendRunRequest("selectReward", Json::Table({{"nodeId", island}, {"rewardIndex", 0}})).Has("refused"));
  }
  const AvE::InstanceParticipantData own = Map().participants.at(uid);
  // The first choice unlocks the troop with the value 4. The second finds it unlocked and adds a
  // boost of 1 instead.
  EXPECT_EQ(own.unlocks.At(kTroop), 4);
  EXPECT_EQ(own.buffs.At(kTroop), 1);
}

TEST_F(InstancesTest, DamageStaysAfterAFight) {
  StartRun();
  Join();
  const NodeData camp = Find(NodeType::Combat);
  Attack(camp.nodeId);
  EnterBattle();
  const auto resultWith = [](CombatOutcome outcome, float health) {
    CombatParticipantResultData result;
    result.outcome = outcome;
    result.armyResult.commanderHealth = health;
    return result.ToHashtable();
  };
  // Reports a defeat of the player, whose commander drops to 0, and a victory of the enemy, listed
  // under "1", with 0.6 health left.
  ASSERT_TRUE(SendRequest("POST /combat/end",
                          Json::Table({{"battleKnobId", Battles()[0]["BattleKnobId"]},
                                       {"results", Json::Table({{KeyOf(uid), resultWith(CombatOutcome::Defeat, 0)},
                                                                {"1", resultWith(CombatOutcome::Victory, 0.6f)}})}})));
  const AvE::NPCData enemy = Node(camp.nodeId).npcData[0];
  EXPECT_FLOAT_EQ(enemy.commanderHealth, 0.6f);
  ASSERT_EQ(enemy.log.size(), 1u);
  // With a health of 0, the commander cannot attack until the player has paid to revive them.
  EXPECT_EQ(Attack(camp.nodeId)["refused"].Text(), "ID_AVE_COMMANDER_INJURED");
  EXPECT_FALSE(SendRunRequest("healCommander", Json::Table({{"commanderId", "cmdr_tl_ombo"}})).Has("refused"));
  ASSERT_FALSE(Attack(camp.nodeId).Has("refused"));
  // The second fight must begin with the damage from the first one: the enemy's building starts at
  // 0.6 and not at full health.
  EXPECT_FLOAT_EQ(Battles()[0]["Players"][1]["BuildingHealth"]["100"].Number(), 0.6f);
}

TEST_F(InstancesTest, AttacksCostPointsAndMoreCanBeBought) {
  StartRun();
  Join();
  // The rules are copied into a static variable during a transaction, so the reference stays valid
  // after the lambda has returned.
  const auto& info = [&]() -> const AvE::Info& {
    static AvE::Info known;
    backend.Transact([&](Call&) { known = BalanceDataFacade::Instance().ave(); });
    return known;
  }();
  const auto points = [&] {
    const AvE::AvEData now = Run();
    return AvERules::AvailableActions(info, now, &now.participants.at(uid), static_cast<std::int32_t>(backend.Now()));
  };
  EXPECT_EQ(points(), info.initialActionPoints);
  Attack(Find(NodeType::Combat).nodeId);
  EXPECT_EQ(points(), info.initialActionPoints - 1);
  const double pearls = AccountValue("res.hc.v");
  EXPECT_FALSE(SendRunRequest("buyAP", Json::Table({{"amount", 2}})).Has("refused"));
  // One point was spent and two were bought: -1 + 2 = +1.
  EXPECT_EQ(points(), info.initialActionPoints + 1);
  // Each point has its own price, which depends on how many were bought before it, so two points
  // cost the first two entries of the list.
  EXPECT_EQ(AccountValue("res.hc.v"), pearls - info.actionPointCosts[0] - info.actionPointCosts[1]);
  EXPECT_TRUE(SendRunRequest("buyAP", Json::Table({{"amount", 7}})).Has("refused"))
      << "only 6 more points must be for sale";
  EXPECT_TRUE(SendRunRequest("buyAP", Json::Table({{"amount", -3}})).Has("refused"));
}

// Every client that shows a map asks for a refresh when the day is over, and restarts if that is refused.
TEST_F(InstancesTest, PurchasesCanBeRefreshedOnEveryMapAfterADay) {
  // With 100,000 seconds, the run outlasts the first step of 86,401 seconds but not the second,
  // which brings the total to 172,802.
  const Json startedRun = ResultOf("SCRIPT ave", Json::Table({{"do", "start"}, {"seconds", 100'000}}));
  run = startedRun["aveId"].Text();
  const std::string ownSquad(startedRun["instanceIds"][0].Text());
  const std::string otherSquad(startedRun["instanceIds"][2].Text());
  squad = ownSquad;
  Join();
  EXPECT_FALSE(SendRunRequest("buyAP", Json::Table({{"amount", 1}})).Has("refused"));
  // Also changes which squad the later requests name. True means that the date for the next
  // refresh is not in the past, so a client would not have to ask again immediately.
  const auto canRefresh = [&](const std::string& map) {
    squad = map;
    return SendRunRequest("refreshPurchases")["purchaseRefreshTS"].Integer() >= backend.Now();
  };
  backend.AddTime(86'401);
  // The map of the other squad comes first, to show that its refresh leaves this player's
  // purchases at 1.
  EXPECT_TRUE(canRefresh(otherSquad));
  EXPECT_EQ(Run().participants.at(uid).actionsPurchased, 1) << "another squad's map must not reset these purchases";
  EXPECT_TRUE(canRefresh(ownSquad));
  EXPECT_EQ(Run().participants.at(uid).actionsPurchased, 0);
  backend.AddTime(86'401);
  ASSERT_EQ(Run().status, AvE::AvEStatus::Resolved);
  EXPECT_TRUE(canRefresh(ownSquad)) << "the map must remain available after the run";
}

TEST_F(InstancesTest, SecondClaimOfACrateReturnsTheMap) {
  StartRun();
  Join();
  NodeData crate;
  // A crate may not be within reach at first. Each pass without one clears an island that can be
  // reached, which opens the way further, and the limit keeps a faulty map from blocking the test.
  for (int i = 0; i < 40 && crate.type != NodeType::SupplyCrate; ++i) {
    crate = Find(NodeType::SupplyCrate);
    const AvE::InstanceData map = Map();
    const auto inTheWay = std::ranges::find(map.nodes, NodeStatus::Actionable, &NodeData::status);
    ASSERT_NE(inTheWay, map.nodes.end());
    if (crate.nodeId < 0) ChangeRunByScript(Json::Table({{"do", "clear"}, {"node", inTheWay->nodeId}}));
  }
  ASSERT_EQ(crate.type, NodeType::SupplyCrate);
  const Json where = Json::Table({{"nodeId", crate.nodeId}});
  // The first claim replies without the map. A repeated one gets the map and is not treated as an
  // error.
  EXPECT_FALSE(SendRunRequest("claimCrate", where).Has("instanceData"));
  EXPECT_TRUE(SendRunRequest("claimCrate", where).Has("instanceData"));
  EXPECT_FALSE(SendRunRequest("claimNodeReward", where).Has("refused"));
  // After three requests, the player must still be listed just once.
  EXPECT_EQ(Node(crate.nodeId).claimed, std::vector{uid});
}

TEST_F(InstancesTest, ComputerPlayersLeaveFightsAndTheLastBossToPlayers) {
  StartRun();
  Join();
  const auto cleared = [&] { return std::ranges::count(Map().nodes, NodeStatus::Cleared, &NodeData::status); };
  const auto before = cleared();
  ChangeRunByScript(Json::Table({{"do", "act"}, {"times", 200}}));
  EXPECT_GT(cleared(), before);
  const AvE::InstanceData map = Map();
  // After 200 steps, an island with an enemy whom nobody is fighting must still be open to the
  // player.
  EXPECT_GE(std::ranges::count_if(map.nodes,
                                  [](const NodeData& node) {
                                    return node.status == NodeStatus::Actionable && !node.npcData.empty() &&
                                           node.npcData[0].combatId.empty();
                                  }),
            1);
  // The tests below reach 2 beaten masters on this kind of map, so fewer than 2 means that the
  // last one is left for the player.
  EXPECT_LT(map.killedBosses, 2);
  backend.Transact([&](Call& call) {
    for (const NodeData& node : map.nodes) {
      for (const AvE::NPCData& enemy : node.npcData) {
        for (const AvE::NPCLogEntry& fight : enemy.log)
          EXPECT_FALSE(HasReplay(call, fight.combatId)) << "fights of computer players must have no replay";
      }
    }
  });
}

TEST_F(InstancesTest, ComputerPlayersBeatTheLastMasterForAbsentPlayers) {
  StartRun();
  Join();
  // With 1700 seconds left and no action from the player, the computer players are expected to
  // beat the last master as well. Early in a run, as in the test above, they leave it alone.
  backend.AddTime(5500);  // of 7200 seconds
  ChangeRunByScript(Json::Table({{"do", "act"}, {"times", 500}}));
  EXPECT_EQ(Map().killedBosses, 2);
}

TEST_F(InstancesTest, ComputerPlayersBeatTheLastMasterForPlayersWhoHaveLeft) {
  StartRun();
  Join();
  ASSERT_TRUE(SendRequest("POST /alliances/leave", Json::Table()));
  backend.Transact([&](Call& call) {
    // The player can no longer fetch this map, because it belongs to their former alliance. The
    // count is therefore read from the state, and again after every step, because `FindSquad`
    // returns a copy.
    const auto beaten = [&] { return FindSquad(call, squad)->map.killedBosses; };
    for (int i = 0; i < 500 && beaten() < 2; ++i) TakeMateStepNow(call, squad);
    EXPECT_EQ(beaten(), 2);
  });
}

TEST_F(InstancesTest, ComputerPlayersAreActiveWhileTheyRaid) {
  StartRun();
  Join();
  const auto countActive = [&] { return ResultOf("POST /alliances_nox/ping").Size(); };
  const auto before = countActive();
  ChangeRunByScript(Json::Table({{"do", "act"}, {"times", 20}}));
  EXPECT_GT(countActive(), before);
  // The player has not attacked anything, so points that were spent must come from computer
  // players.
  const auto hasSpentPoints = [](const auto& each) { return each.second.spentActionPoints > 0; };
  EXPECT_TRUE(std::ranges::any_of(Run().participants, hasSpentPoints)) << "the list of squads shows these points";
}

TEST_F(InstancesTest, ComputerPlayersGoOnWhenAPlayerReconnects) {
  StartRun();
  backend.AddTime(60);
  EXPECT_EQ(backend.State("island-mates").Size(), 0u) << "they must rest while nobody is connected";
  // Registering the connection must be enough to wake them. The player has not joined the squad in
  // this test.
  ResultOf("SOCKET portal/register");
  EXPECT_TRUE(backend.State("island-mates").Has(squad));
}

TEST_F(InstancesTest, RewardsForBossesCanBeClaimedOnceAfterTheRun) {
  StartRun();
  Join();
  for (int i = 0; i < 2; ++i) ChangeRunByScript(Json::Table({{"do", "boss"}}));
  EXPECT_EQ(Run().killedBosses, 2);
  const Json said = backend.State(ChatPart())["items"];
  ASSERT_EQ(said.Size(), 2u) << "the squad's chat room must report each master";
  EXPECT_EQ(said[1]["attributes"]["data"]["nt"].Text(), "Boss");
  ChangeRunByScript(Json::Table({{"do", "end"}}));
  // The end is scheduled, so the clock has to move before the run can be Resolved.
  backend.AddTime(1);
  const AvE::AvEData endedRun = Run();
  ASSERT_EQ(endedRun.status, AvE::AvEStatus::Resolved);
  // Computer players took part as well, but the only result is that of the player.
  ASSERT_EQ(endedRun.results.size(), 1u);
  const auto count = [&](const char* kind) {
    return std::ranges::count_if(endedRun.results[0].rewards, [&](const auto& good) { return good.context.Has(kind); });
  };
  EXPECT_EQ(count("ftr"), 1) << "the first time on this tier must be rewarded";
  EXPECT_EQ(count("ucr"), 3) << "the rewards must include those that were not claimed on the islands";
  for (const NodeData& node : Map().nodes) {
    // The results already contain the rewards of the islands, so each island is marked as claimed,
    // exactly once.
    EXPECT_EQ(std::ranges::count(node.claimed, uid), 1) << "islands must not offer what the results contain";
  }
  const double coins = AccountValue("inventory.sc");
  const Json which = Json::Table({{"aveId", run}});
  EXPECT_FALSE(ResultOf("GET /ave/claimRewards/", which).Has("refused"));
  EXPECT_GT(AccountValue("inventory.sc"), coins);
  EXPECT_TRUE(ResultOf("GET /ave/claimRewards/", which).Has("refused"));
  // Both requests check whether the run is open before anything else, so it does not matter that
  // the player is already in the squad or which island is named.
  for (const Json& late : {Join(), Attack(0)}) {
    EXPECT_EQ(late["refused"].Text(), "ID_AVE_HAS_ENDED_TITLE") << "players who are late must read that it is over";
  }
}

TEST_F(InstancesTest, ClientsWithoutAConnectionLearnLaterThatTheRunIsOver) {
  StartRun();
  Join();
  // Begins a session without a connection. Other pushes would skip this player, but the one with
  // "AvEResolved" must be kept for them.
  backend.Transact([&](Call& call) { call.players.BeginSession(call.players.Find(uid)); });
  ChangeRunByScript(Json::Table({{"do", "end"}}));
  backend.AddTime(1);
  backend.Transact([&](Call& call) {
    const auto isEnd = [](const Json& push) { return push["message"].Text() == "AvEResolved"; };
    EXPECT_TRUE(std::ranges::any_of(call.players.Pushes(uid), isEnd));
  });
}

TEST_F(InstancesTest, LeavingTheAllianceClaimsRewards) {
  StartRun();
  Join();
  ChangeRunByScript(Json::Table({{"do", "boss"}}));
  ChangeRunByScript(Json::Table({{"do", "end"}}));
  backend.AddTime(1);
  ASSERT_TRUE(SendRequest("POST /user_logs/claimAllRewards/*", {}, "reward"));  // leaving would claim these, too
  // Read after the other rewards were claimed, so that the difference comes from the run.
  const double coins = AccountValue("inventory.sc");
  ASSERT_TRUE(SendRequest("POST /alliances/leave", Json::Table()));
  EXPECT_GT(AccountValue("inventory.sc"), coins);
}

TEST_F(InstancesTest, PlayersWhoLeaveTheAllianceDuringARunAreRewardedAtItsEnd) {
  const auto coinsAfterLeaving = [&] {
    const Json startedRun = ResultOf("SCRIPT ave", Json::Table({{"do", "start"}, {"seconds", 600}}));
    run = startedRun["aveId"].Text();
    squad = startedRun["instanceIds"][0].Text();
    EXPECT_FALSE(Join().Has("refused"));
    ChangeRunByScript(Json::Table({{"do", "boss"}}));
    EXPECT_TRUE(SendRequest("POST /alliances/leave", Json::Table()));
    backend.AddTime(300);
    // Read after the player has left but before the run of 600 seconds ends. Rewards for leaving
    // are already included, so the difference is what the end of the run gives: 300 + 301 seconds
    // pass its end.
    const double coins = AccountValue("inventory.sc");
    backend.AddTime(301);
    return AccountValue("inventory.sc") - coins;
  };
  EXPECT_GT(coinsAfterLeaving(), 0);
  // Here the player is the only member, so the alliance disappears when they leave, while its run
  // must go on.
  ASSERT_TRUE(SendRequest("POST /alliances/create", Json::Table({{"name", "Dry Feet"}, {"tag", "DRY"}})));
  EXPECT_GT(coinsAfterLeaving(), 0) << "the run must go on even if its alliance has lost its last member";
  // Without an alliance, nobody could fetch the map after the end, so it must be gone from the
  // state.
  backend.Transact([&](Call& call) { EXPECT_FALSE(call.state.Has("ave-map-" + squad)); });
}

TEST_F(InstancesTest, PlayersTakePartInOneRunAtATime) {
  StartRun();
  Join();
  // Half of the 7200 seconds of the first run. It must still be under way when the player changes
  // to another alliance.
  backend.AddTime(3600);
  backend.Transact([&](Call& call) { SetMembership(call, uid, FindAllianceIdByTag(call, "MOON"), "officer"); });
  // Overwrites the stored ids, so the requests below concern the run of the new alliance.
  StartRun();
  ASSERT_NE(run, "");
  EXPECT_EQ(Join()["refused"].Text(), "ID_AVE_NEW_MEMBER_PROBATION_WARNING");
  // 7201 seconds after its start, the first run is over. The second one began 3600 seconds later
  // and is still open.
  backend.AddTime(3601);  // ends the first run
  EXPECT_FALSE(Join().Has("refused"));
}

TEST_F(InstancesTest, FightsAreCanceledWhenTheRunEnds) {
  StartRun();
  const auto isFought = [&] {
    return std::ranges::any_of(Map().nodes, [](const NodeData& node) {
      return std::ranges::any_of(node.npcData, [](const AvE::NPCData& enemy) { return !enemy.combatId.empty(); });
    });
  };
  const std::int32_t island = Find(NodeType::Combat).nodeId;
  backend.Transact([&](Call& call) {
    auto ownSquad = FindSquad(call, squad);
    AvE::NPCData& enemy = ownSquad->map.FindNode(island)->npcData.at(0);
    // Makes it look as if a computer player were fighting here. No battle with this id exists, so
    // nothing but the end of the run can clear it. The player has not joined, so the first
    // participant is a computer player.
    enemy.combatId = "x";
    enemy.attacker = ownSquad->map.participants.begin()->first;
    SaveSquad(call, *ownSquad);
  });
  EXPECT_TRUE(isFought());
  backend.AddTime(86401);
  ASSERT_EQ(Run().status, AvE::AvEStatus::Resolved);
  EXPECT_FALSE(isFought());
}

TEST_F(InstancesTest, NobodyCanKeepARunFromEnding) {
  StartRun();
  Join();
  Attack(Find(NodeType::Combat).nodeId);
  LogIn();
  ChangeRunByScript(Json::Table({{"do", "end"}}));
  backend.AddTime(60);
  EXPECT_EQ(Run().status, AvE::AvEStatus::Ending) << "the run must wait for a fight";
  EXPECT_FALSE(IsCommanderAway()) << "clients show commanders as free once the time of a run is up";
  // The player stays active for 19 more minutes without finishing the fight. The run must stop
  // waiting for it at some point.
  for (int minutes = 1; minutes < 20; ++minutes) {
    LogIn();
    backend.AddTime(60);
  }
  EXPECT_EQ(Run().status, AvE::AvEStatus::Resolved);
}

TEST_F(InstancesTest, UnclaimedRewardsAreGivenWhenTheRunIsRemoved) {
  StartRun();
  Join();
  // Has to be stored now, because the name is built from the map, which disappears together with
  // the run.
  const std::string chat = ChatPart();
  ChangeRunByScript(Json::Table({{"do", "boss"}}));
  ChangeRunByScript(Json::Table({{"do", "end"}}));
  backend.AddTime(1);
  const double coins = AccountValue("inventory.sc");
  const auto raid = [&] {
    ChangeRunByScript(Json::Table({{"do", "start"}, {"seconds", 1}}));
    backend.AddTime(2);
  };
  // With the first run, these make five, which are all kept. The next one is the sixth and pushes
  // out the first, whose rewards are then given.
  for (int i = 0; i < 4; ++i) raid();
  EXPECT_EQ(AccountValue("inventory.sc"), coins) << "the rewards must wait while their run is among the last five";
  EXPECT_GT(backend.State(chat).Size(), 0u);
  raid();
  EXPECT_GT(AccountValue("inventory.sc"), coins);
  EXPECT_EQ(backend.State(chat).Size(), 0u) << "the squad's chat room must go with its run";
}

// A new player with "--ave quick" finds a run under way.
TEST(QuickRunTest, IsReadyForANewPlayer) {
  Backend backend(Backend::Options{.alliance = "member", .ave = "quick"});
  backend.Transact([&](Call& call) {
    call.data = Json::Table({{"authenticator", "device"}, {"credentials", Json::Table({{"udid", "d"}})}});
    Routes::Find("POST /auth/login")->handler(call);
    // The run must exist as soon as the login has been handled, so it is looked up in the same
    // transaction.
    const auto runs = RunsOf(call, OwnAid(call));
    ASSERT_EQ(runs.size(), 1u);
    EXPECT_EQ(runs[0].endTS - runs[0].startTS, 300);
  });
}

}  // namespace
}  // namespace standins
