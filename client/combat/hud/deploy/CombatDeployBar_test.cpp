/*
 * Tests the deploy bar with simulated touches in a window opened through the window manager. The
 * fixture deals a hand into a BattleForTest, opens the bar and lets it settle; the tests then tap,
 * drag or raise events. They check the selection in the manager, the transforms of the cards and
 * the calls that reached the battle. Changes to `battle` show up in the bar only after frames have
 * run, so frames are run before each check of them.
 */
#include "client/combat/hud/deploy/CombatDeployBar.h"

#include <gmock/gmock.h>

#include "client/combat/hud/deploy/EnergyBar.h"
#include "client/combat/hud/deploy/UnitDeployButton.h"
#include "client/combat/session/BattleForTest.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/rules/data/EntityRows.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "engine/core/Screen.h"
#include "engine/scene/World.h"

namespace {

using testing::Each;
using testing::ElementsAre;

struct CombatDeployBarTest : KitTest {
  // Opens a bar with a hand of four cards.
  CombatDeployBar& OpenBar(float energy) {
    // Energy and hand are set before the bar opens, so its first update already finds four slots.
    battle.energy = energy;
    battle.Deal({"wasp", "spear", "giant", "spy"}, "spear");
    battle.Apply(1);
    CombatDeployBar::Open(battle.knob, 0, camera);
    Settle();
    // Gives the animations of the dealt cards time to end. Tests read card positions for their
    // touches, which would be wrong while a card still moves.
    game.RunFrames(90);
    // Takes the top window of the layer, so nothing else may have been opened above the bar.
    return static_cast<CombatDeployBar&>(*windows->Peek(QueltWindowLayer::Overlay())->window);
  }
  engine::Vector2 ScreenPosition(const UnitDeployButton& card) {
    // Uses the camera of the UI, where the cards are, and not `camera`, which shows the
    // battlefield.
    return engine::Vector2(windows->GetUiRoot()->Get<engine::Camera>()->WorldToScreen(card.Owner().Position()));
  }
  static std::vector<bool> Ready(const CombatDeployBar& bar) {
    std::vector<bool> ready;
    for (const auto& card : bar.Buttons()) ready.push_back(card->LooksReady());
    return ready;
  }
  // Notifies the bar that the player has won.
  void SendVictory(CombatDeployBar& bar) {
    WylCombatSim::SimEvent decided;
    decided.eventType = SimBridge::kSET_VictoryChanged;
    decided.intParam0 = SimBridge::kVS_PlayerWon;
    bar.SimEvent_Hear(*battle.knob, decided);
  }
  // Asks the manager and not the bar, so tests see what the bar has passed on. -1 means that no
  // card is selected.
  std::int32_t Selected() { return battle.bars().GetCurrentUnitIndex(*battle.knob, 0); }

  BattleForTest battle;
  // Stands above and behind the origin and looks down at 60 degrees, so that screen positions can
  // be mapped to the field.
  engine::Ref<engine::Camera> camera = [] {
    auto* eye = engine::SceneObject::Create("Eye")->Add<engine::Camera>();
    eye->Owner().SetPosition({0, 30, -20});
    eye->Owner().SetRotation(engine::FromEuler({60, 0, 0}));
    return eye;
  }();
};

TEST_F(CombatDeployBarTest, ShowsWhichCardsAreAffordable) {
  CombatDeployBar& bar = OpenBar(3.5f);
  EXPECT_THAT(Ready(bar), ElementsAre(true, false, false, true));
  // The spear costs 4. With 3.5 energy, 0.5 of 4 is missing, so the fill is 1 - 0.875 = 0.125.
  EXPECT_EQ(bar.Buttons()[1]->RadialFill->FillAmount(), 1 - 3.5f / 4);
  // At 3.5 energy three pips are full and the fourth, index 3, is half full.
  EXPECT_EQ(bar.energyBar()->Pips()[3]->FillAmount(), 0.5f);
  // The update runs each frame, so it must not allocate memory while nothing changes.
  EXPECT_TRUE(StopsAllocating());
  battle.energy = 10;
  game.RunFrames(60);
  EXPECT_THAT(Ready(bar), Each(true));
  battle.energy = 0;
  game.RunFrames(60);
  EXPECT_THAT(Ready(bar), ElementsAre(false, false, false, true));

  CombatDeployBar::Open(battle.knob, 0, camera);  // already open: does nothing
  Settle();
  EXPECT_EQ(windows->GetStack(QueltWindowLayer::Overlay()).size(), 1u);
}

TEST_F(CombatDeployBarTest, SelectsOneCardAtATime) {
  CombatDeployBar& bar = OpenBar(10);
  game.Tap(ScreenPosition(*bar.Buttons()[1]));
  EXPECT_EQ(Selected(), 1);
  game.RunFrames(60);
  game.Tap(ScreenPosition(*bar.Buttons()[2]));
  EXPECT_EQ(Selected(), 2);
  EXPECT_FALSE(bar.Buttons()[1]->IsSelected());
  game.RunFrames(60);
  // A second tap on the selected card deselects it, unlike the tap on a different card above.
  game.Tap(ScreenPosition(*bar.Buttons()[2]));
  EXPECT_EQ(Selected(), -1);
  game.RunFrames(60);
  // Cards are children of their slot's anchor, so a local position of 0 means that the card is
  // back in its slot.
  EXPECT_EQ(bar.Buttons()[2]->Owner().LocalPosition(), engine::Vector3(0));
}

TEST_F(CombatDeployBarTest, CardsAreDeployedWhereTheyAreDropped) {
  CombatDeployBar& bar = OpenBar(10);
  const UnitDeployButton& card = *bar.Buttons()[1];
  const engine::Vector2 home = ScreenPosition(card);
  const engine::Vector2 field(engine::screen::Width() / 2, engine::screen::Height() * 0.7f);
  // Whether or not the drop deploys, the card must end up deselected and at its slot.
  const auto drag = [&](engine::Vector2 to) {
    game.Drag(home, to, 10);
    game.RunFrames(60);
    EXPECT_EQ(Selected(), -1);
    EXPECT_TRUE(engine::Near(card.Owner().LocalPosition(), engine::Vector3(0)));
  };
  drag(home + engine::Vector2(30, 20));  // still within the tray
  battle.isDeployValid = false;
  drag(field);
  // Covers both drags so far: one that ended in the tray and one onto the field while deploying
  // was not allowed.
  EXPECT_TRUE(battle.calls.empty());
  EXPECT_EQ(card.Owner().LocalScale().x, 1);
  battle.isDeployValid = true;
  drag(field);
  // Exactly one call after three drags, for slot 1 of player 0.
  EXPECT_THAT(battle.calls, ElementsAre("deploy slot 1 of 0 at 16"));
  EXPECT_LT(card.Owner().LocalScale().x, 0.01f);  // hidden until the next card is dealt
  // Slot 1 changes from spear to giant, which makes the hidden card appear again with its new
  // unit.
  battle.Deal({"wasp", "giant", "giant", "spy"}, "wasp");
  battle.Apply(2);
  game.RunFrames(60);
  EXPECT_EQ(card.EntityConfig()->id, "giant");
  EXPECT_EQ(card.Owner().LocalScale().x, 1);
}

TEST_F(CombatDeployBarTest, OnlyATapOnTheFieldDeploys) {
  CombatDeployBar& bar = OpenBar(10);
  game.Tap(ScreenPosition(*bar.Buttons()[0]));
  // A press that is not a tap, followed by a tap on another card: the selection moves on and
  // nothing is deployed.
  CombatDeployBar::OnPressDeploy(0, {}, false);
  game.RunFrames(2);
  game.Tap(ScreenPosition(*bar.Buttons()[1]));  // selects another card
  EXPECT_EQ(Selected(), 1);
  CombatDeployBar::OnPressDeploy(0, {}, false);
  game.RunFrames(60);
  // Scale 0 means that the card in the bar is hidden while its unit is shown on the field.
  EXPECT_EQ(bar.Buttons()[1]->Owner().LocalScale().x, 0) << "a press must put the card on the field";
  EXPECT_TRUE(battle.calls.empty()) << "a press must not deploy";
  CombatDeployBar::OnPressDeploy(0, {}, true);
  EXPECT_EQ(battle.calls.size(), 1u);
  EXPECT_EQ(Selected(), -1);
}

TEST_F(CombatDeployBarTest, InterruptedDragReturnsTheCard) {
  CombatDeployBar& bar = OpenBar(10);
  const engine::Vector2 home = ScreenPosition(*bar.Buttons()[1]);
  const engine::Vector2 field(engine::screen::Width() / 2, engine::screen::Height() * 0.7f);
  const auto dragUntil = [&](const auto& happens) {
    game.Press(home);
    // Moves in steps with frames between them, so that the bar sees a drag under way before it is
    // interrupted.
    for (const engine::Vector2 position : {home, (home + field) * 0.5f, field}) {
      game.Move(position);
      game.RunFrames(2);
    }
    EXPECT_EQ(Selected(), 1);
    happens();
    game.RunFrames(2);
    EXPECT_EQ(Selected(), -1);
    // The finger is lifted over the field after the interruption, which must not count as a drop.
    game.Release(field);
    game.RunFrames(60);
    EXPECT_TRUE(battle.calls.empty());
  };
  // Three interruptions: the dragged card is replaced by another, the game is paused, and the
  // battle ends. The victory comes last because the bar hides when the battle is over.
  dragUntil([&] {
    battle.Deal({"wasp", "giant", "giant", "spy"}, "wasp");
    battle.Apply(2);
  });
  dragUntil([] { engine::World::Instance().Pause(true); });
  dragUntil([&] { SendVictory(bar); });
}

TEST_F(CombatDeployBarTest, StaysUntilAServerConfirmsTheEndOfTheBattle) {
  CombatDeployBar& bar = OpenBar(10);
  const auto init = std::make_shared<WylGameplay::CombatModeInit>();
  init->combatData = std::make_shared<CombatInstanceData>();
  init->CombatType = SimBridge::SIMCTXT_Combat_SimClient;
  const auto lord = std::make_shared<WylGameplay::CombatLordContext>(init);
  lord->simKnob = battle.knob;
  WylGameplay::CombatLordCog::GetInstance()->AddContext(lord);
  // In a SimClient battle, the victory event alone must leave the bar open. It closes only after
  // the lord has the victory state too and the UI is told to hide.
  SendVictory(bar);
  game.RunFrames(60);
  EXPECT_EQ(bar.GetState(), Hux::Window::State::Open);
  lord->victoryState = SimBridge::kVS_PlayerWon;
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
  game.RunFrames(60);
  EXPECT_EQ(bar.GetState(), Hux::Window::State::Closed);
  // The context was added to a singleton that outlives this test, so it is removed for the tests
  // that follow.
  WylApp::SimulacrumAdmin::GetInstance()->DetachEarlobe(lord.get());
}

}  // namespace
