#include "client/combat/session/CombatManager.h"
#include "client/session/LocalBackendTest.h"

namespace {

using CombatManagerJoinTest = LocalBackendTest;

TEST_F(CombatManagerJoinTest, OnlyExistingBattlesCanBeWatched) {
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e";
  int refusals = 0;
  battles.JoinCombat(id, true, 0, SimBridge::SIMCTXT_None, [&](bool isThere) { refusals += isThere ? 0 : 1; });
  EXPECT_TRUE(Until([&] { return refusals == 1; }));
  EXPECT_TRUE(battles.ActiveBattleKnobId().empty());

  const auto battle = std::make_shared<CombatInstanceData>();  // of other players
  battle->BattleKnobId = id;
  battles.AddCombat(battle);
  battles.JoinCombat(id, true, 0);
  EXPECT_EQ(battles.ActiveBattleKnobId(), id);
}

}  // namespace
