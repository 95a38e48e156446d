#include "client/progression/levelups/WorldCombatRewardsManager.h"

#include "client/combat/session/CombatManager.h"
#include "client/sdk/hub/TestSession.h"

namespace {

struct BattleRewardsTest : Hux::Zentro::TestSession {
  BattleRewardsTest() { config.GameComponents = {Hux::Zentro::ManagerOf<CombatManager>}; }
};

TEST_F(BattleRewardsTest, RemembersTheLastThreeBattles) {
  Login();
  WorldCombatRewardsManager::Init();
  for (const char* id : {"a", "b", "c", "d"}) {
    CombatOutcomeEvent outcome;
    outcome.battleKnobId = id;
    Hux::Zentro::Hub::Find<CombatManager>()->CombatOutcome(outcome);
  }
  EXPECT_EQ(WorldCombatRewardsManager::GetBufferedEvent("a"), nullptr);
  for (const char* id : {"b", "c", "d"}) {
    const auto event = WorldCombatRewardsManager::GetBufferedEvent(id);
    EXPECT_TRUE(event && event->battleKnobId == id);
  }
}

}  // namespace
