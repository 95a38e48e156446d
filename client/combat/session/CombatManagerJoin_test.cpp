#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Util.h"
#include "client/session/SessionTest.h"
#include "client/ui/hud/ToasterManager.h"
#include "engine/core/Log.h"
#include "toolkit/text/Label.h"

namespace {

using CombatManagerJoinTest = SessionTest;

TEST_F(CombatManagerJoinTest, WhoComesTooLateHearsThatTheBattleIsOver) {
  LogIn();
  engine::time::SetFixedStep(0.1f);
  engine::log::ToConsole(false);  // there are no sounds
  ToasterManager::Initialize();
  const auto& shown =
      *Hux::Util::GetObjectExactMatch(&ToasterManager::Instance()->Owner(), "Header")->Get<toolkit::Label>();
  hub().GetManager<CombatManager>()->JoinCombat("gone", true, 0);
  EXPECT_TRUE(Until([&] { return shown.Text() == "This battle is over."; })) << shown.Text();
  engine::log::ToConsole(true);
}

}  // namespace
