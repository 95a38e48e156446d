/*
 * Checks how PlayerManager sets up the simulation, reads player data from frames and treats
 * requested types. Recorders stand in for the library's functions and write each call as a line of
 * text into the current BattleForTest, so a test can compare the whole sequence, including its
 * order. The fixture provides a fresh battle, log and headless game for each test.
 */
#include "client/combat/session/PlayerManager.h"

#include <gmock/gmock.h>

#include "client/combat/session/BattleForTest.h"
#include "client/rules/data/CombatRows.h"
#include "client/sdk/hub/Config.h"
#include "engine/app/Driver.h"
#include "engine/core/LogForTest.h"

namespace WylGameplay {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Records each call of a simulation function: the given name, and all arguments except the battle's ID.
template <auto& entryPoint>
struct Recorder {
  explicit Recorder(const char* name) {
    called = name;
    // Passing the entry point as an argument lets the compiler deduce the parameter types in Args.
    Replace(entryPoint);
  }
  // The replacement belongs to the entry point and would outlast the test if it were not withdrawn
  // here.
  ~Recorder() { entryPoint.Replace(nullptr); }

  // Leaves out the battle's ID and adds each further argument after a space, so index 0 with
  // building 102 and state 0 becomes "building 0 102 0".
  template <class... Args>
  static void Replace(SimBridge::EntryPoint<void(std::int32_t, Args...)>& function) {
    function.Replace([](std::int32_t, Args... args) {
      std::string call = called;
      ((call += fmt::format(" {}", args)), ...);
      BattleForTest::current->calls.push_back(call);
    });
  }
  // Static, because the lambda captures nothing. Each entry point has its own copy, as it is a
  // template argument.
  static inline const char* called;
};

struct PlayerManagerTest : testing::Test {
  using Bridge = SimBridge::PlayerManagerBridge;

  // Members are destroyed in reverse order, so the log outlives the game and the battle.
  engine::LogForTest log;
  engine::Headless game;
  BattleForTest battle;
};

TEST_F(PlayerManagerTest, CanSetUpTheSimulationRepeatedly) {
  const Recorder<Bridge::LibraryPlayerManagerAddPlayer> add("add");
  const Recorder<Bridge::LibraryPlayerManagerInitLoadout> loadout("loadout");
  const Recorder<Bridge::LibraryPlayerManagerInitBuffs> buffs("buffs");
  const Recorder<Bridge::LibraryPlayerManagerSetEnergyRateMultiplier> energy("energy");
  const Recorder<Bridge::LibraryPlayerManagerSetCommander> commander("commander");
  const Recorder<Bridge::LibraryPlayerManagerPostInitPlayer> ready("ready");
  const Recorder<Bridge::LibraryPlayerManagerSetImmortal> immortal("immortal");
  const Recorder<Bridge::LibraryPlayerManagerSetPersistentBuildingState> building("building");
  const Recorder<Bridge::LibraryPlayerManagerSetPersistentBuildingHealth> health("health");

  CombatInstanceData::Player player, computer;
  player.Uid = 1001;
  player.Loadout = "spear|1";
  player.Layout = "camp";
  player.CommanderLevel = 3;
  player.PersistentBuildingStates = {102};
  player.BuildingHealth["100"] = 0.5f;
  // This key is not a number, so no health call is expected for it.
  player.BuildingHealth["gate"] = 1;
  computer.Uid = 1;
  computer.EnergyMultiplier = 2;
  CombatStateConfig config;
  config.LocalPVE = 1;
  battle.players().InitPlayer(*battle.knob, player, config);
  battle.players().InitPlayer(*battle.knob, computer, config);
  for (int i = 0; i < 2; ++i) {
    // Each round is compared on its own. The second must give the same list as the first, which
    // shows that setting up does not use up the recorded data.
    battle.calls.clear();
    PlayerManager::AddPlayersToSimulation(*battle.knob);
    PlayerManager::InitPlayersInSimulation(*battle.knob);
    // The loadout line has type 1 because 1001 is above 102. "camp  3" has two spaces around the
    // empty base layout. There is no buffs line since both texts are empty, and the computer,
    // without loadout or layout, gets only its energy.
    EXPECT_THAT(battle.calls, ElementsAre("add 1 100 0", "add 2 101 1", "loadout 0 1 4 spear|1 0", "energy 0 1",
                                          "commander 0 camp  3 0", "ready 0", "immortal 0 0", "building 0 102 0",
                                          "health 0 100 0.5", "energy 1 2"));
  }
}

TEST_F(PlayerManagerTest, TakesPlayerDataFromFrames) {
  auto& data = battle.frame.simBlob.playerFrameDataInfo;
  data.m_numPlayers = 2;
  data.m_players[0].PlayerType = PlayerManager::PLAYER_TYPE_AI;
  data.m_players[1].PlayerType = PlayerManager::PLAYER_TYPE_AI;
  data.m_playerUnitUpgrades[0].numIds = 1;
  // The values are the unit's hash, its level and its buffs, which the expectations below read
  // back as 4 and 1.
  data.m_playerUnitUpgrades[0].levels[0] = {WylCommon::HashUtils::sGenHash("spear"), 4, 1};
  battle.players().ApplyLogicSnapshot(*battle.knob, battle.frame);
  EXPECT_EQ(battle.players().GetPlayerTypeByIndex(*battle.knob, 0), PlayerManager::PLAYER_TYPE_AI);
  EXPECT_EQ(battle.players().GetUnitLevelForPlayer(*battle.knob, 0, "spear"), 4);
  EXPECT_EQ(battle.players().GetUnitBuffsForPlayer(*battle.knob, 0, "spear"), 1);
  // No frame has listed this unit, so its level is 0.
  EXPECT_EQ(battle.players().GetUnitLevelForPlayer(*battle.knob, 0, "wasp"), 0);

  // Discards earlier messages, so that the text checked below can only come from the next call.
  log.Take();
  // The battle has players 0 and 1, so 2 is the first invalid index.
  EXPECT_EQ(battle.players().GetPlayerTypeByIndex(*battle.knob, 2), 0);
  EXPECT_THAT(log.TakeText(), HasSubstr("Error, specified invalid player index=2"));
}

// A player who returns counts as human immediately, even before a frame shows it.
TEST_F(PlayerManagerTest, RequestedTypeCountsBeforeFramesShowIt) {
  battle.knob->phaseStatus = WylCombatSim::PHASE_Dissolve;  // so the simulation is not called
  const auto order = [&](std::int32_t type) {
    battle.players().ReplaceSimPlayer(*battle.knob, 0, type, 1, /*broadcast=*/true);
  };
  // Nothing has been requested yet, so the answer comes from m_type.
  EXPECT_TRUE(battle.players().IsHumanControlled(*battle.knob, 0));
  order(PlayerManager::PLAYER_TYPE_AI);
  // No frame has arrived since the request, so m_type still says human and the request alone
  // decides.
  EXPECT_FALSE(battle.players().IsHumanControlled(*battle.knob, 0));
  battle.frame.simBlob.playerFrameDataInfo.m_numPlayers = 1;
  battle.frame.simBlob.playerFrameDataInfo.m_players[0].PlayerType = PlayerManager::PLAYER_TYPE_AI;
  // Now m_type says computer as well. The last expectation can therefore hold only because of the
  // new request.
  battle.players().ApplyLogicSnapshot(*battle.knob, battle.frame);
  order(PlayerManager::PLAYER_TYPE_HUMAN);
  EXPECT_TRUE(battle.players().IsHumanControlled(*battle.knob, 0));
}

}  // namespace
}  // namespace WylGameplay
