/*
 * Turns a battle's record into a simulation, and a simulation into results. Prepare fills an empty
 * simulation, ResultsOf reads one that was prepared from the same setup, whether it has ended or
 * not, and SimulateToEnd does both with the steps in between. They share one numbering: a player's
 * place in battle.Players is the player's index in the simulation.
 */
#include "standins/backend/battle/BattleSetup.h"

#include "client/kernel/HashUtils.h"
#include "engine/core/Text.h"

namespace standins {

using WylCommon::HashUtils;
using Player = CombatInstanceData::Player;

// Makes the same calls as clients do, in the same order.
bool BattleSetup::Prepare(Simulation::Battle& simulation) const {
  if (!simulation.LoadRules(rules)) return false;
  // The seed follows from the battle's id, so everybody who prepares this battle gets the same
  // random numbers.
  simulation.SetRandomSeed(HashUtils::sGenHash(battle.BattleKnobId));
  simulation.SetConfig(HashUtils::sGenHash(battle.CombatStateConfigId));
  simulation.SetMapName(battle.MapName.empty() ? "GroundA13" : battle.MapName);
  simulation.EnableEnergy(usesEnergy);
  for (const Player& player : battle.Players) simulation.AddPlayer(player.Type, player.Side);
  int index = 0;
  for (const Player& player : battle.Players) {
    if (!player.Loadout.empty()) simulation.InitLoadout(index, handSize, player.Loadout, isHandShuffled);
    if (!player.Buffs.empty()) simulation.InitBuffs(index, player.Buffs);
    simulation.SetEnergyRateMultiplier(index, player.EnergyMultiplier);
    if (!player.Layout.empty())
      simulation.SetCommander(index, player.Layout, player.BaseLayout, player.CommanderLevel, player.GateLevel);
    for (const int id : player.PersistentBuildingStates) simulation.SetPersistentBuildingState(index, id, 0);
    for (const auto& [id, health] : player.BuildingHealth) {
      simulation.SetPersistentBuildingHealth(index, engine::TextToInteger(id).value_or(0), health);
    }
    ++index;
  }
  return true;
}

BattleResults BattleSetup::ResultsOf(const Simulation::Battle& simulation) const {
  WylCombatSim::SimLogicStruct frame;
  simulation.Write(frame);
  BattleResults results;
  const int winner = simulation.Winner();
  // A negative winner means a tie. Otherwise the side counts, not the player: if player 0 wins, an
  // ally with the same side gets a victory as well.
  const int winners = winner < 0 ? SimBridge::Side_Invalid : battle.Players[winner].Side;
  for (int index = 0; index < std::ssize(battle.Players); ++index) {
    const Player& player = battle.Players[index];
    if (player.Uid == CombatInstanceData::UID_NEUTRAL) continue;
    const WylCombatSim::PlayerInfo& info = frame.playerFrameDataInfo.m_players[index];
    CombatParticipantResultData& result = results[player.Uid];
    result.outcome = winner < 0               ? CombatOutcome::Tie
                     : winners == player.Side ? CombatOutcome::Victory
                                              : CombatOutcome::Defeat;
    result.stars = static_cast<int>(info.NumStars);
    ArmyCombatResultData& army = result.armyResult;
    army.uid = player.Uid;
    army.armyId = player.ArmyId;
    army.gateTowersLost = info.GateTowersDestroyed;
    army.defenseTowersLost = info.DefensiveTowersDestroyed;
    army.mainBuildingsLost = info.MainBuildingsDestroyed;
    army.gateTowersKilled = info.GateTowersKilled;
    army.defenseTowersKilled = info.DefensiveTowersKilled;
    army.mainBuildingsKilled = info.MainBuildingsKilled;
    army.commanderHealth = info.CommanderHealth;
    // A zero marks an unused entry. Ids, health and maximum health are added together, so the same
    // position in these three lists means the same building. The list of lost buildings is
    // independent of them.
    for (int i = 0; i < WylCombatSim::PlayerInfo::NUM_PERSISTENT_BUILDINGS; ++i) {
      if (info.PersistentBuildingsDestroyed[i] != 0)
        army.persistentBuildingsLost.push_back(info.PersistentBuildingsDestroyed[i]);
      if (info.PersistentBuildingIds[i] == 0) continue;
      army.persistentBuildingIds.push_back(info.PersistentBuildingIds[i]);
      army.persistentBuildingHealth.push_back(info.PersistentBuildingHealth[i]);
      army.buildingMaxHealths.push_back(info.BuildingMaxHealth[i]);
    }
  }
  return results;
}

BattleResults BattleSetup::SimulateToEnd() const {
  // Changes a copy, so that the players of this setup keep their types. The neutral player keeps
  // its type even in the copy.
  BattleSetup unattended = *this;
  for (Player& player : unattended.battle.Players) {
    if (CombatInstanceData::IsPlayer(player.Uid)) player.Type = static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI);
  }
  Simulation::Battle simulation;
  if (!unattended.Prepare(simulation)) return {};
  // This makes 54'000 frames. It ends the loop if nobody wins, and the battle then has no results,
  // rather than a tie.
  constexpr std::int32_t kMaxFrames = 30 * 60 * 30;  // no battle lasts that long
  while (simulation.Victory() == SimBridge::kVS_None && simulation.Frame() < kMaxFrames) simulation.Step();
  return simulation.Victory() == SimBridge::kVS_None ? BattleResults() : ResultsOf(simulation);
}

}  // namespace standins
