/*
 * Checks when Replay passes on its events and in which order, by setting the frame on the screen
 * by hand and reading the calls that the test battle has recorded.
 */
#include "client/combat/sim/Replay.h"

#include <gmock/gmock.h>

#include "client/combat/scene/EventManager.h"
#include "client/combat/session/BattleForTest.h"
#include "engine/scene/World.h"

namespace WylCombatSim {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Deploys take effect 15 frames after they are sent.
TEST(Replay, PlaysEventsAsEarlyAsTheyWereSent) {
  const engine::World world;
  BattleForTest battle(SimBridge::SIMCTXT_Combat_Replay);
  battle.cogs.CogMgr_RegisterCog<WylGameplay::EventManager>(WylCommon::WANT_None);
  std::vector<std::string> emotes;
  battle.cogs.CogMgr_GetCog<WylGameplay::EventManager>()->Register(
      WylGameplay::EventManager::COMBAT_EMOTE,
      [&](const engine::Json& emote) { emotes.emplace_back(emote["faction"].Text()); });
  Replay replay(*battle.knob);
  replay.AddEvent({.playerIdx = 1, .frame = 400, .deployBarIndex = 2});
  // Due long before the deploys, so the first update plays it. It reaches the listener and not
  // battle.calls, which is why that update still shows no calls.
  replay.AddEvent({.replayType = ReplayType::Emote, .frame = 300, .type = 1, .data = "Kovant"});
  replay.AddEvent({.frame = 400, .deployBarIndex = 3});

  const auto playAt = [&](int frame) {
    battle.knob->frameInfoGameplay.frameNumber = frame;
    replay.Update();
    // Empties the record, so each step sees only its own calls.
    return std::exchange(battle.calls, {});
  };
  EXPECT_THAT(playAt(385), IsEmpty());
  // The third event leaves playerIdx at its default, hence "of 0".
  EXPECT_THAT(playAt(386), ElementsAre("deploy slot 2 of 1 at 400", "deploy slot 3 of 0 at 400"));
  // Played events are gone from the list, so nothing repeats.
  EXPECT_THAT(playAt(500), IsEmpty());
  EXPECT_THAT(emotes, ElementsAre("Kovant"));
}

}  // namespace
}  // namespace WylCombatSim
