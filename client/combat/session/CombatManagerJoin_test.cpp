#include "client/combat/session/CombatManager.h"
#include "client/core/data/JSON.h"
#include "client/session/LocalBackendTest.h"

namespace {

using CombatManagerJoinTest = LocalBackendTest;

TEST_F(CombatManagerJoinTest, OnlyExistingBattlesCanBeWatched) {
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e";
  int refusals = 0;
  battles.JoinCombat(id, /*observer=*/true, 0, SimBridge::SIMCTXT_None,
                     [&](bool isThere) { refusals += isThere ? 0 : 1; });
  EXPECT_TRUE(Until([&] { return refusals == 1; }));
  EXPECT_TRUE(battles.ActiveBattleKnobId().empty());

  const auto battle = std::make_shared<CombatInstanceData>();  // a battle between other players
  battle->BattleKnobId = id;
  battles.AddCombat(battle);
  battles.JoinCombat(id, /*observer=*/true, 0);
  EXPECT_EQ(battles.ActiveBattleKnobId(), id);
}

TEST_F(CombatManagerJoinTest, BattleCanBeJoinedAfterAFailedRequest) {
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e";
  for (const char* reply : {R"({"err": "^Busy.", "result": {"fatal": false}})",
                            R"({"err": null, "result": {"BattleKnobId": "0f8fad5b-d9cb-469f-a165-70867728950e"}})"}) {
    backend.AddFault({.route = "/combat/fetchCombat", .reply = Hux::JSON::Parse(reply)});
  }
  std::vector<bool> answers;
  const auto join = [&] {
    const std::size_t before = answers.size();
    battles.JoinCombat(id, /*observer=*/true, 0, SimBridge::SIMCTXT_None,
                       [&](bool isThere) { answers.push_back(isThere); });
    return Until([&] { return answers.size() > before; });
  };
  ASSERT_TRUE(join());
  ASSERT_TRUE(join());
  EXPECT_EQ(answers, (std::vector{false, true}));
}

TEST_F(CombatManagerJoinTest, PlayersWhoHaveGoneElsewhereAreNotTakenToTheBattle) {
  using WylGameplay::GameModeCog;
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  backend.AddFault({.route = "/combat/fetchCombat",
                    .reply = Hux::JSON::Parse(R"({"err": null, "result": {"BattleKnobId": "duel"}})"),
                    .delayMS = 1000});
  bool isThere = false;
  battles.JoinCombat("duel", /*observer=*/true, 0, SimBridge::SIMCTXT_None, [&](bool isFound) { isThere = isFound; });
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_MODE_SELECT, {}, WylGameplay::TransitionType::None);
  ASSERT_TRUE(Until([&] { return isThere; }));
  EXPECT_EQ(battles.ActiveBattleKnobId(), "");
}

}  // namespace
