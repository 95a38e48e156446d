#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Util.h"
#include "client/session/SessionTest.h"
#include "client/ui/hud/ToasterManager.h"
#include "engine/core/Log.h"
#include "toolkit/text/Label.h"

namespace {

using CombatManagerJoinTest = SessionTest;

TEST_F(CombatManagerJoinTest, TellsLatecomersThatTheBattleIsOver) {
  LogIn();
  engine::time::SetFixedStep(0.1f);
  engine::log::ToConsole(false);  // missing sounds are logged as errors
  ToasterManager::Initialize();
  const auto& shown =
      *Hux::Util::GetObjectExactMatch(&ToasterManager::Instance()->Owner(), "Header")->Get<toolkit::Label>();
  hub().GetManager<CombatManager>()->JoinCombat("0f8fad5b-d9cb-469f-a165-70867728950e", true, 0);
  EXPECT_TRUE(Until([&] { return shown.Text() == "This battle is over."; })) << shown.Text();
  engine::log::ToConsole(true);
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

}  // namespace
