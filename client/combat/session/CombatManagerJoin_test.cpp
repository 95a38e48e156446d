#include "client/combat/session/CombatManager.h"
#include "client/combat/session/KeptBattle.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Util.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "toolkit/text/Label.h"

namespace {

using CombatManagerJoinTest = LocalBackendTest;

TEST_F(CombatManagerJoinTest, TellsLatecomersThatTheBattleIsOver) {
  LogIn();
  const engine::time::FixedStep step{0.1f};
  const engine::LogForTest log;  // missing sounds are logged as errors
  ToasterManager::Initialize();
  const auto& shown =
      *Hux::Util::GetObjectExactMatch(&ToasterManager::Instance()->Owner(), "Header")->Get<toolkit::Label>();
  hub().GetManager<CombatManager>()->JoinCombat("0f8fad5b-d9cb-469f-a165-70867728950e", true, 0);
  EXPECT_TRUE(Until([&] { return shown.Text() == "This battle is over."; })) << shown.Text();
}

TEST_F(CombatManagerJoinTest, SoloBattleOfAnotherPlayerCannotBeWatched) {
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  const auto battle = std::make_shared<CombatInstanceData>();
  battle->BattleKnobId = "alone";
  battles.AddCombat(battle);
  int refusals = 0;
  battles.JoinCombat("alone", true, 0, SimBridge::SIMCTXT_None, [&](bool isThere) { refusals += isThere ? 0 : 1; });
  EXPECT_EQ(refusals, 1);
  EXPECT_TRUE(battles.ActiveBattleKnobId().empty());
}

// The client keeps a record of a battle from the moment when leaving it counts.
struct SoloBattleTest : LocalBackendTest {
  void Enter(bool isOnTutorialIsland) {
    LogIn();
    hub().GetManager<WorldManager>()->SetPrimaryContinentContext(ClientContinentForTest(16, 4, isOnTutorialIsland));
    battle->BattleKnobId = "0f8fad5b-d9cb-469f-a165-70867728950e";
    battle->Players.emplace_back().Uid = LocalPlayerUtils::uid();
    battle->WorldData.emplace().combatType = WorldCombatType::LocalPVE;
    auto& battles = *hub().GetManager<CombatManager>();
    battles.AddCombat(battle);
    battles.JoinCombat(battle->BattleKnobId, false, 0);
    ASSERT_EQ(battles.ActiveBattleKnobId(), battle->BattleKnobId);
  }
  static std::string Key() { return "combat.keptResults" + std::to_string(LocalPlayerUtils::uid()); }
  static bool Counts() { return engine::preferences::Has(Key()); }

  const std::shared_ptr<CombatInstanceData> battle = std::make_shared<CombatInstanceData>();
};

TEST_F(SoloBattleTest, CountsOnceTheFightHasBegun) {
  Enter(false);
  EXPECT_FALSE(Counts()) << "a battle that is still loading must not count";
  KeptBattle::Begin(*battle);
  EXPECT_TRUE(Counts());
}

TEST_F(SoloBattleTest, StaysStoredWhenAnotherOneIsOver) {
  Enter(false);
  KeptBattle::Begin(*battle);
  KeptBattle::Forget("another");
  EXPECT_TRUE(Counts());
  KeptBattle::Forget(battle->BattleKnobId);
  EXPECT_FALSE(Counts());
}

TEST_F(SoloBattleTest, CountsAtOnceInTheTutorial) {
  Enter(true);
  EXPECT_TRUE(Counts()) << "the guide would wait for the outcome of a battle that fails to load";
}

TEST_F(SoloBattleTest, IsStoredAfterTheBackendHasHeardOfTheBattleBefore) {
  Enter(false);
  const std::string before = R"({"cid":"c1","battleKnobId":"before","results":null,"standing":{"frame":90}})";
  engine::preferences::SetText(Key(), before);
  KeptBattle::Begin(*battle);
  KeptBattle::SetStanding(*battle, engine::Json::Table({{"frame", 30}}));
  EXPECT_EQ(engine::preferences::Text(Key()), before);

  KeptBattle::Forget("before");
  KeptBattle::SetStanding(*battle, engine::Json::Table({{"frame", 120}}));
  const engine::Json kept = Hux::JSON::Parse(engine::preferences::Text(Key()));
  EXPECT_EQ(kept["battleKnobId"].Text(), battle->BattleKnobId);
  EXPECT_EQ(kept["standing"]["frame"].Integer(), 120);

  hub().GetManager<CombatManager>()->RemoveCombat(battle->BattleKnobId);
  KeptBattle::Forget(battle->BattleKnobId);
  KeptBattle::SetStanding(*battle, engine::Json::Table({{"frame", 150}}));
  EXPECT_FALSE(Counts()) << "a late snapshot must not report a finished battle again";
}

}  // namespace
