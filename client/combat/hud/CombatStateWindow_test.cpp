#include "client/combat/hud/CombatStateWindow.h"

#include <gmock/gmock.h>

#include "client/combat/session/BattleForTest.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using namespace SimBridge;
using testing::ElementsAre;

struct CombatStateWindowTest : KitTest {
  CombatStateWindowTest() {
    battle.players().AddPlayer(*battle.knob, 0, 3, WylGameplay::PlayerManager::PLAYER_TYPE_NEUTRAL, Side_Invalid);
    ReactiveViewLayer::Dispatcher::RegisterHandler(this, &CombatStateWindowTest::OnPhase);
  }
  ~CombatStateWindowTest() override {
    ReactiveViewLayer::Dispatcher::UnregisterHandler(this, &CombatStateWindowTest::OnPhase);
  }
  void OnPhase(const CombatPhase& action) { phases.push_back(action.phase); }

  CombatStateWindow& Open() {
    CombatStateWindow::Create(battle.knob);
    Settle();
    return *CombatStateWindow::Instance();
  }
  void Enter(eCombatPhase phase, float secondsLeft) {
    battle.knob->userData.combatState = {phase, secondsLeft};
    game.Frames(2);
  }
  static std::string NameAt(const CombatStateWindow& window, std::size_t place) {
    return window.PlayerNameAnchors.at(place)->GetInChildren<toolkit::Label>(true)->Text();
  }

  BattleForTest battle;
  std::vector<eCombatPhase> phases;
};

TEST_F(CombatStateWindowTest, TellsTheTimeAndWhatBegins) {
  CombatStateWindow& window = Open();
  Enter(kCP_Preview, 2.9f);
  EXPECT_EQ(window.FullScreenTimerLabel->Text(), "0:03");
  Enter(kCP_Combat1, 125.3f);
  EXPECT_FALSE(window.FullScreenTimerLabel->Owner().IsActive());
  EXPECT_EQ(window.TimerLabel->Text(), "2:06");
  game.Frames(30);
  EXPECT_TRUE(window.PhaseMessageWidget->Owner().IsActive());
  game.Frames(90);
  EXPECT_FALSE(window.PhaseMessageWidget->Owner().IsActive()) << "for a moment only";

  Enter(kCP_Overtime, 59.5f);
  EXPECT_EQ(window.TimerLabel->Text(), "1:00");
  EXPECT_FALSE(window.PhaseMessageWidget->Owner().IsActive()) << "not yet";
  game.Frames(40);
  EXPECT_TRUE(window.PhaseMessageWidget->Owner().IsActive());
  Enter(kCP_Summary, 0);
  EXPECT_FALSE(window.TimerLabel->Owner().IsActive());
  EXPECT_THAT(phases, ElementsAre(kCP_Preview, kCP_Combat1, kCP_Overtime, kCP_Summary));
}

TEST_F(CombatStateWindowTest, ThePlayerIsAlwaysOnTheLeft) {
  battle.players().SetLocalPlayerIndex(1);
  battle.knob->userData.playerManagerInfos[0].m_userId = 77;
  battle.knob->userData.playerManagerInfos[0].m_name = "Ashmane";
  CombatStateWindow& window = Open();
  for (const int player : {0, 0, 2}) CombatStateWindow::UpdatePlayer(player);
  game.Frames(2);
  EXPECT_EQ(NameAt(window, 0), "") << "the neutral player has no panel";
  EXPECT_EQ(NameAt(window, 1), "Ashmane");
  EXPECT_EQ(window.PlayerHealthColors[1]->GetColor(), window.EnemyColor[0]);
}

TEST_F(CombatStateWindowTest, TheNextBattlesHudTakesThePlaceOfOneThatFades) {
  CombatStateWindow& old = Open();
  const engine::Ref<CombatStateWindow> first = &old;
  const auto next = std::make_shared<BattleForTest::Knob>(nullptr, battle.pool, 8, battle.knob->combatInitData,
                                                          SIMCTXT_Combat_Local, std::make_shared<WylCommon::KnobProfiler>());
  CombatStateWindow::Create(next);
  Settle();
  EXPECT_NE(CombatStateWindow::Instance(), first.Get());
  first->CloseWindow();
  Settle();
  EXPECT_FALSE(first);
  EXPECT_TRUE(CombatStateWindow::Instance());
}

TEST_F(CombatStateWindowTest, UnitsThatComeLaterLineUpByTheirTime) {
  CombatStateWindow& window = Open();
  auto& info = battle.frame.simBlob.playerFrameDataInfo;
  info.m_numTimedDeploys = 2;
  for (int i = 0; i < 2; ++i) {
    info.m_timedDeploySlots[i] = i;
    info.m_timedDeployTotalFrames[i] = 90;
    info.m_timedDeployRemainingFrames[i] = i == 0 ? 90 : 30;
  }
  battle.knob->userData.deployBarInfo.cachedRef_lastAppliedLogicFrame = &battle.frame;
  game.Frames(60);
  const auto slots = window.SpecialDeployRoot->Children();
  ASSERT_EQ(slots.size(), 2u);
  EXPECT_NEAR(slots[0]->LocalScale().x, 0.75f, 0.02f) << "the next one";
  EXPECT_NEAR(slots[1]->LocalPosition().x, -110, 1);
  info.m_numTimedDeploys = 0;
  game.Frames(2);
  EXPECT_FALSE(window.SpecialDeployRoot->IsActive());
}

}  // namespace
