/*
 * Runs the battle HUD against a prepared battle and checks what a player would see: clock, phase
 * messages, panels, emotes, notifications and timed units. The tests write straight into the
 * battle's shared state, then run frames so that the window picks up the change. Two fixtures
 * supply the battles: one with two fighters, the other with three on each side. In both, a neutral
 * player is added last, because the window treats the last index as neutral. Many checks depend on
 * frame counts, so a change to an animation's length can break them.
 */
#include "client/combat/hud/CombatStateWindow.h"

#include <gmock/gmock.h>

#include "client/combat/hud/CombatEmote.h"
#include "client/combat/session/BattleForTest.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using namespace SimBridge;
using testing::ElementsAre;

struct CombatStateWindowTest : KitTest {
  explicit CombatStateWindowTest(enSimContextTypes type = SIMCTXT_Combat_Local) : battle(type) {
    // The neutral player needs the last index, here 2. Without them, the window would take the
    // second fighter for neutral and give them no panel.
    battle.players().AddPlayer(*battle.knob, 0, 3, WylGameplay::PlayerManager::PLAYER_TYPE_NEUTRAL, Side_Invalid);
    ReactiveViewLayer::Dispatcher::RegisterHandler(this, &CombatStateWindowTest::OnPhase);
  }
  // The dispatcher holds a pointer to this fixture, so the handler must go before the fixture
  // does.
  ~CombatStateWindowTest() override {
    ReactiveViewLayer::Dispatcher::UnregisterHandler(this, &CombatStateWindowTest::OnPhase);
  }
  // Records each announced phase in order, so that a test can also notice one that is announced
  // twice.
  void OnPhase(const CombatPhase& action) { phases.push_back(action.phase); }

  CombatStateWindow& Open() {
    CombatStateWindow::Create(battle.knob);
    Settle();
    return *CombatStateWindow::Instance();
  }
  void Enter(eCombatPhase phase, float secondsLeft) {
    battle.knob->userData.combatState = {phase, secondsLeft};
    // The window reads the state as frames run, so a check right after the assignment would still
    // see the old display.
    game.RunFrames(2);
  }
  static std::string NameAt(const CombatStateWindow& window, std::size_t hudPosition) {
    // Hidden labels are included, so a position without a player gives its text instead of a null
    // label.
    return window.PlayerNameAnchors.at(hudPosition)->GetInChildren<toolkit::Label>(engine::Inactive::Included)->Text();
  }

  void SendEmote(int player, int type, const char* faction = "Kovant") {
    WylGameplay::EventManager::GetInstance()->DispatchEvent(
        WylGameplay::EventManager::COMBAT_EMOTE,
        engine::Json::Table({{"playerIdx", player}, {"emoteType", type}, {"faction", faction}}));
  }
  // Returns the HUD positions that show an emote.
  static std::vector<std::int32_t> SeenEmotes(const CombatStateWindow& window) {
    std::vector<CombatEmote*> emotes;
    window.Owner().GetAllInChildren(emotes);
    std::vector<std::int32_t> playerIndices;
    for (const CombatEmote* emote : emotes) {
      if (emote->Icon->IsActive()) playerIndices.push_back(emote->PlayerIndex);
    }
    return playerIndices;
  }
  // Joins the two texts of each card, as in "Reed, leaves it to the commander", so that one
  // comparison covers both the player and the event.
  std::vector<std::string> CardsSeen(const CombatStateWindow& window) {
    std::vector<PlayerJoinedNotification*> cards;
    window.Owner().GetAllInChildren(cards);
    std::vector<std::string> names;
    for (const auto* card : cards) {
      names.push_back(
          card->Owner().Find("Description")->GetInChildren<toolkit::Label>(engine::Inactive::Included)->Text() + ", " +
          card->Owner().Find("TimerLabel")->GetInChildren<toolkit::Label>(engine::Inactive::Included)->Text());
    }
    return names;
  }

  BattleForTest battle;
  std::vector<eCombatPhase> phases;
};

// Three players fight on each side. The local player is the last one on their side.
struct TeamBattleWindowTest : CombatStateWindowTest {
  TeamBattleWindowTest() : CombatStateWindowTest(SIMCTXT_Combat_Fray) {
    auto& infos = battle.knob->userData.playerManagerInfos;
    // Removes the neutral player that the base fixture added. They are added again after the six
    // fighters, because they must stay last.
    infos.pop_back();
    for (int i = 0; i < 6; ++i) {
      // The battle already has players 0 and 1, so only 2 to 5 are added. Even and odd indices
      // alternate between the sides, as the HUD expects.
      if (i > 1)
        battle.players().AddPlayer(*battle.knob, 2000 + i, 1, WylGameplay::PlayerManager::PLAYER_TYPE_AI, Side(i % 2));
      infos[i].m_userId = 2000 + i;  // ids that no other test has signed in with
      infos[i].m_name = std::string(1, static_cast<char>('A' + i));
    }
    battle.players().AddPlayer(*battle.knob, 0, 3, WylGameplay::PlayerManager::PLAYER_TYPE_NEUTRAL, Side_Invalid);
    // Players 0, 2 and 4 form one side. A local player other than 0 makes the window swap two
    // positions, which the panel test relies on.
    battle.players().SetLocalPlayerIndex(4);
  }
};

TEST_F(CombatStateWindowTest, ShowsClockAndAnnouncesPhases) {
  CombatStateWindow& window = Open();
  Enter(kCP_Preview, 2.9f);
  // The clock rounds up, so 2.9 seconds show as 0:03. In the same way 125.3 becomes 2:06 and 59.5
  // becomes 1:00.
  EXPECT_EQ(window.FullScreenTimerLabel->Text(), "0:03");
  Enter(kCP_Combat1, 125.3f);
  EXPECT_FALSE(window.FullScreenTimerLabel->Owner().IsActive());
  EXPECT_EQ(window.TimerLabel->Text(), "2:06");
  EXPECT_EQ(window.PhaseLabel->Text(), "First half") << "players must know that the battle goes on after this time";
  game.RunFrames(30);
  EXPECT_TRUE(window.PhaseMessageWidget->Owner().IsActive());
  game.RunFrames(90);
  EXPECT_FALSE(window.PhaseMessageWidget->Owner().IsActive()) << "the phase message must vanish after a moment";

  Enter(kCP_Overtime, 59.5f);
  EXPECT_EQ(window.TimerLabel->Text(), "1:00");
  EXPECT_FALSE(window.PhaseMessageWidget->Owner().IsActive()) << "the overtime message must be delayed";
  game.RunFrames(40);
  EXPECT_TRUE(window.PhaseMessageWidget->Owner().IsActive());
  Enter(kCP_Summary, 0);
  EXPECT_FALSE(window.TimerLabel->Owner().IsActive());
  Enter(kCP_Overtime, 40.5f);
  EXPECT_TRUE(window.TimerLabel->Owner().IsActive()) << "the clock must return if the battle is not over after all";
  // Many frames run in each phase, but only changes are announced. Overtime is listed twice
  // because the battle returned to it.
  EXPECT_THAT(phases, ElementsAre(kCP_Preview, kCP_Combat1, kCP_Overtime, kCP_Summary, kCP_Overtime));
}

TEST_F(CombatStateWindowTest, LocalPlayerIsAlwaysOnTheLeft) {
  // An odd local index turns the natural order around: player 1 gets position 0, and player 0 gets
  // position 1.
  battle.players().SetLocalPlayerIndex(1);
  battle.knob->userData.playerManagerInfos[0].m_userId = 77;
  battle.knob->userData.playerManagerInfos[0].m_name = "Ashmane";
  CombatStateWindow& window = Open();
  // Player 0 is queued twice to cover the check for duplicates, and player 2 is the neutral one.
  for (const int player : {0, 0, 2}) CombatStateWindow::UpdatePlayer(player);
  game.RunFrames(2);
  EXPECT_EQ(NameAt(window, 0), "") << "the neutral player must not have a panel";
  EXPECT_EQ(NameAt(window, 1), "Ashmane");
  // Player 0 has rank 0 on the enemy's side and HUD position 1, which is low enough to color that
  // side's health bar.
  EXPECT_EQ(window.PlayerHealthColors[1]->GetColor(), window.EnemyColor[0]);
}

TEST_F(TeamBattleWindowTest, SixPlayersHavePanelsWithLocalPlayerFirst) {
  CombatStateWindow& window = Open();
  // The local player 4 is left out, and 6 is the neutral one.
  for (const int player : {0, 1, 2, 3, 5, 6}) CombatStateWindow::UpdatePlayer(player);
  game.RunFrames(2);
  std::vector<std::string> names;
  for (std::size_t hudPosition = 1; hudPosition < 6; ++hudPosition) {
    EXPECT_TRUE(window.PlayerRootContainers[hudPosition]->IsActive()) << hudPosition;
    names.push_back(NameAt(window, hudPosition));
  }
  // Players 0 and 4 have swapped positions, so A is at position 4. The local player's position 0
  // is not read here.
  EXPECT_THAT(names, ElementsAre("B", "C", "D", "A", "F")) << "the player's own side must have the even HUD positions";
}

TEST_F(TeamBattleWindowTest, EmotesAppearNextToTheirSender) {
  const CombatStateWindow& window = Open();
  // Each case has one thing wrong: a neutral sender, a sender below or above the valid range, a
  // type above or below it, or an unknown faction.
  for (const auto& [player, type, faction] : {std::tuple(6, 0, "Kovant"),
                                              {-1, 0, "Kovant"},
                                              {1 << 20, 0, "Kovant"},
                                              {1, 2, "Kovant"},
                                              {1, -1, "Kovant"},
                                              {1, 0, "Nobody"}}) {
    SendEmote(player, type, faction);
    EXPECT_THAT(SeenEmotes(window), ElementsAre()) << player << " " << type << " " << faction;
  }
  SendEmote(4, 1);
  SendEmote(3, 0);
  // Player 4 is local and has position 0, while player 3 keeps position 3.
  EXPECT_THAT(SeenEmotes(window), testing::UnorderedElementsAre(0, 3));
  game.RunFrames(60);
  SendEmote(3, 1);  // restarts the animation
  game.RunFrames(60);
  // 120 frames after the start the first emote is gone, but the one restarted at frame 60 still
  // shows. After 100 frames of its own it has vanished as well.
  EXPECT_THAT(SeenEmotes(window), ElementsAre(3));
  game.RunFrames(40);
  EXPECT_THAT(SeenEmotes(window), ElementsAre());
}

TEST_F(CombatStateWindowTest, ShowsLeavingAndReturningPlayersOneByOne) {
  const CombatStateWindow& window = Open();
  CombatStateWindow::CreatePlayerJoinedNotification(0, "Reed", /*joined=*/false);
  CombatStateWindow::CreatePlayerJoinedNotification(1, "Ash", /*joined=*/false);
  // The return replaces the waiting card about Ash's departure, so that one is never shown.
  CombatStateWindow::CreatePlayerJoinedNotification(1, "Ash", /*joined=*/true);  // returns before the card is shown
  game.RunFrames(2);
  // Only one card shows at a time, and Ash's waits until Reed's has gone.
  EXPECT_THAT(CardsSeen(window), ElementsAre("Reed, leaves it to the commander"));
  game.RunFrames(60 * 5);
  EXPECT_THAT(CardsSeen(window), ElementsAre("Ash, takes the lead"));
  game.RunFrames(60 * 5);
  EXPECT_THAT(CardsSeen(window), ElementsAre());
}

TEST_F(CombatStateWindowTest, NextBattleReplacesFadingHud) {
  // This reference doesn't keep the window alive. It becomes empty once the window is destroyed,
  // which the test checks below.
  const engine::Ref<CombatStateWindow> first = &Open();
  const auto next =
      std::make_shared<BattleForTest::Knob>(nullptr, battle.pool, 8, battle.knob->combatInitData, SIMCTXT_Combat_Local,
                                            std::make_shared<WylCommon::KnobProfiler>());
  // The next window is created while this one is still closing, so for a moment both battles
  // compete for the HUD.
  first->CloseWindow();
  CombatStateWindow::Create(next);
  Settle();
  EXPECT_FALSE(first);
  EXPECT_TRUE(CombatStateWindow::Instance());
}

TEST_F(CombatStateWindowTest, TimedUnitsAreSortedByRemainingTime) {
  CombatStateWindow& window = Open();
  auto& info = battle.frame.simBlob.playerFrameDataInfo;
  info.m_numTimedDeploys = 2;
  for (int i = 0; i < 2; ++i) {
    info.m_timedDeploySlots[i] = i;
    info.m_timedDeployTotalFrames[i] = 90;
    // The unit in slot 0 has its full 90 frames left and the one in slot 1 only 30, so the data
    // arrives in the opposite order to the one expected on screen.
    info.m_timedDeployRemainingFrames[i] = i == 0 ? 90 : 30;
  }
  // The window finds the prepared frame through this pointer.
  battle.knob->userData.deployBarInfo.cachedRef_lastAppliedLogicFrame = &battle.frame;
  game.RunFrames(60);
  const auto slots = window.SpecialDeployRoot->Children();
  ASSERT_EQ(slots.size(), 2u);
  EXPECT_NEAR(slots[0]->LocalScale().x, 0.75f, 0.02f) << "the unit that is due next must have the larger icon";
  EXPECT_NEAR(slots[1]->LocalPosition().x, -110, 1);
  // Only the count is reset. The slots keep their old data, which must no longer be shown.
  info.m_numTimedDeploys = 0;
  game.RunFrames(2);
  EXPECT_FALSE(window.SpecialDeployRoot->IsActive());
}

}  // namespace
