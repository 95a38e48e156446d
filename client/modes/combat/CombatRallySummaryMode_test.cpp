/*
 * Tests the wait between two battles of a rally, from the choice of the next battle to the closing
 * of the summary. The choice is a static function and is checked on plain data. Another test goes
 * through real mode transitions and watches the battle that CombatManager caches. The remaining
 * ones skip the mode: they put a battle into that cache themselves, open the popup and close its
 * window, then look at what closing it caused. Cache and listeners are shared state, so these
 * tests reset them at their end.
 */
#include "client/modes/combat/CombatRallySummaryMode.h"

#include "client/army/rallies/RallySummaryStore.h"
#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/rules/CombatConfigManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/world/data/ClientContinentForTest.h"

namespace WylGameplay {
namespace {

// Supplies the tests with small battles and with transitions that have ended by the time the next
// line runs.
struct RallyModeTest : LocalBackendTest {
  // Fills in just what FindNextLocalCombatOnHex reads: an id, a position and a single participant.
  static std::shared_ptr<CombatInstanceData> Battle(const char* id, HexPos hex, std::int64_t fighter) {
    auto battle = std::make_shared<CombatInstanceData>();
    battle->BattleKnobId = id;
    battle->WorldData.emplace().pos = hex;
    battle->Players.emplace_back().Uid = fighter;
    return battle;
  }
  void GoTo(std::string_view mode, engine::Value data = {}) {
    auto& modes = *GameModeCog::GetInstance();
    modes.TransitionTo(mode, std::move(data), TransitionType::None);
    // A failed ASSERT leaves only this helper, so the calling test still runs on after a
    // transition that did not end.
    ASSERT_TRUE(Until([&] { return !modes.IsTransitioning(); }));
  }
};

TEST_F(RallyModeTest, PlayerContinuesWithOwnBattlesOfTheRally) {
  LogIn();
  const std::int64_t me = LocalPlayerUtils::uid();
  // Any value but the player's own uid would do here.
  const std::int64_t other = me + 1;
  const HexPos here{3, 4}, there{4, 4};
  RallySummaryState rally;
  rally.Pos = here;
  // The order matters, because the first match wins. "far" and "others" stand before "next", so a
  // search that ignored the position or the participants would return one of them instead.
  const std::vector<std::shared_ptr<const CombatInstanceData>> battles{
      Battle("last", here, me), Battle("far", there, me), Battle("others", here, other), Battle("next", here, me)};
  const auto next = [&](const std::set<std::string>& known) {
    return CombatRallySummaryMode::FindNextLocalCombatOnHex(rally, battles, known);
  };
  EXPECT_EQ(next({"last"}), "next");
  EXPECT_EQ(next({"last", "next"}), "");
  rally.Entity = EntityForTest(WorldShared::EntityType::Base, "b", here, other);
  // No battle in the list has this id, so "gate" can only come from the fallback to the rally's
  // entity.
  rally.Entity->combatId = "gate";
  EXPECT_EQ(next({"last", "next"}), "gate") << "the battle that the base itself is in must come next";
  EXPECT_EQ(next({"last", "next", "gate"}), "");
}

TEST_F(RallyModeTest, BattlefieldStaysUntilPlayerLeavesTheRally) {
  LogIn();
  auto init = std::make_shared<CombatModeInit>();
  init->combatData = Battle("last", {3, 4}, LocalPlayerUtils::uid());
  const auto battle = std::make_shared<CombatLordContext>(init);
  const auto& combats = *hub().GetManager<CombatManager>();
  GoTo(GameModeCog::MODE_COMBAT_RALLY_SUMMARY, CombatRallySummaryInit{battle});
  EXPECT_EQ(combats.CachedCombatContext, battle);
  EXPECT_TRUE(Until([] { return CombatRallySummaryPopup::IsShowing(); }));
  Settle();                    // a window that is still opening would close at once, not when the player leaves
  NoxPopup::CloseAllPopups();  // like a button that leads elsewhere
  // This destination is not MODE_COMBAT, so OnTransitioningOut clears the cached battle and
  // unloads its scene.
  GoTo(GameModeCog::MODE_STARTUP);
  Settle();
  EXPECT_FALSE(combats.CachedCombatContext);
  EXPECT_FALSE(CombatRallySummaryPopup::IsShowing());
  battle->Dispose();
}

TEST_F(RallyModeTest, ClosingTheSummaryDuringABattleShowsItsHud) {
  struct Hud : WylCommon::IGameFlowEarlobe {
    void GameFlow_Event(WylCommon::enGameFlowEvent event) override {
      // Once set, the flag stays set. The won battle therefore has to come first in the loop: it
      // must leave the flag false, and the undecided one must then raise it.
      isShown |= event == WylCommon::GAMEFLOW_ShowCombatUI;
    }
    bool isShown = false;
  } hud;
  LogIn();
  auto init = std::make_shared<CombatModeInit>();
  init->combatData = Battle("first", {3, 4}, LocalPlayerUtils::uid());
  const auto battle = std::make_shared<CombatLordContext>(init);
  auto& combats = *hub().GetManager<CombatManager>();
  // Stands in for OnTransitioningIn, which would cache the battle when the mode is entered.
  combats.CachedCombatContext = battle;
  WylCommon::GameFlowEvents::GetInstance()->AttachEarlobe(&hud);
  for (const auto outcome : {SimBridge::kVS_PlayerWon, SimBridge::kVS_None}) {
    battle->victoryState = outcome;
    CombatRallySummaryPopup::Open();
    Settle();
    windows->CloseTop(QueltWindowLayer::Popup());
    Settle();
    EXPECT_EQ(hud.isShown, outcome == SimBridge::kVS_None);
  }
  // The listener is a local variable and must be detached before it goes out of scope.
  WylCommon::GameFlowEvents::GetInstance()->DetachEarlobe(&hud);
  combats.CachedCombatContext = nullptr;
  battle->Dispose();
}

TEST_F(RallyModeTest, PlayerTakesOverWhenTheSummaryCloses) {
  config::CombatConfigManager::Init();
  LogIn();
  auto init = std::make_shared<CombatModeInit>();
  init->combatData = Battle("first", {3, 4}, LocalPlayerUtils::uid());
  // Declared before the battle because locals are destroyed in reverse order: the pool is still
  // there when the test gives up its pointer to the battle and the simKnob made from the pool.
  WylCombatSim::DepotFramePool frames;
  const auto battle = std::make_shared<CombatLordContext>(init);
  battle->Dispose();  // drops the error that there is no opponent
  battle->simKnob = std::make_shared<WylCombatSim::SimContextKnob>(nullptr, frames, 7, init->combatData,
                                                                   SimBridge::SIMCTXT_Combat_SimClient, nullptr);
  WylCombatSim::SimContextKnob& knob = *battle->simKnob;
  PlayerManager& players = *PlayerManager::GetInstance();
  // The local player starts under computer control, so a later change to human control must come
  // from closing the summary.
  players.AddPlayer(knob, LocalPlayerUtils::uid(), 1, PlayerManager::PLAYER_TYPE_AI, SimBridge::Side_0);
  auto& combats = *hub().GetManager<CombatManager>();
  combats.CachedCombatContext = battle;
  CombatRallySummaryPopup::Open();
  Settle();
  knob.epochInfo.PrepareForBattle(false);
  battle->lordState = enLordState::LORD_LetTheMayhemBegin;
  battle->Update(0);
  knob.phaseStatus = WylCombatSim::PHASE_DullOld;  // keeps Update from calling the simulation
  EXPECT_FALSE(players.IsHumanControlled(knob, 0));
  // Starts as true so that the check for false proves that the call has written to it.
  bool wasHuman = true;
  players.EndCombatForLocalPlayer(knob, wasHuman);  // as if the game's window is minimized
  EXPECT_FALSE(wasHuman);
  windows->CloseTop(QueltWindowLayer::Popup());
  Settle();
  EXPECT_TRUE(players.IsHumanControlled(knob, 0));

  // Repeats the opening and closing from above, but now the computer was put in charge by
  // ReplaceSimPlayer during the battle. Closing the summary must tell this case from the first
  // one.
  players.ReplaceSimPlayer(knob, 0, PlayerManager::PLAYER_TYPE_AI, 1, /*broadcast=*/true);
  CombatRallySummaryPopup::Open();
  Settle();
  windows->CloseTop(QueltWindowLayer::Popup());
  Settle();
  EXPECT_FALSE(players.IsHumanControlled(knob, 0)) << "a player who has chosen the computer must keep it";
  combats.CachedCombatContext = nullptr;
  battle->Dispose();
}

}  // namespace
}  // namespace WylGameplay
