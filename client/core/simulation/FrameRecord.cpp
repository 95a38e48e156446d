/*
 * Prepares the records for a step and makes the returned counts usable as loop limits. Resetenizer
 * mostly zeroes counts and leaves the array elements stale, so readers must go by the counts.
 * ClampCountsToArrays belongs between the library's step and the first read.
 */
#include "client/core/simulation/FrameRecord.h"

#include <algorithm>
#include <iterator>

namespace WylCombatSim {

void SimLogicStruct::Resetenizer() {
  headerInfo.oskelSimLogicStruct = FrameHeader::SIMLOGICSTRUCT_OSKEL_VERSION;
  entitiesSnapshot.m_numEntityInfos = 0;
  entitiesSnapshot.m_numEntitiesDestroyed = 0;
  entitiesSnapshot.m_deserialized = 0;
  playerFrameDataInfo.m_numLoadouts = 0;
  playerFrameDataInfo.m_numPlayers = 0;
  playerFrameDataInfo.m_numTimedDeploys = 0;
  // Visits all slots rather than m_numPlayers, which has just become 0.
  for (PlayerInfo& player : playerFrameDataInfo.m_players) {
    player.GateTowersDestroyed = player.DefensiveTowersDestroyed = player.MainBuildingsDestroyed = 0;
    player.GateTowersKilled = player.DefensiveTowersKilled = player.MainBuildingsKilled = 0;
    player.NumPersistentBuildingsDestroyed = player.NumPersistentBuildingsDamaged = player.NumBuildingMaxHealths = 0;
  }
  for (PlayerUnitUpgradeInfo& upgrades : playerFrameDataInfo.m_playerUnitUpgrades) upgrades.numIds = 0;
  for (LoadoutInfo& loadout : playerFrameDataInfo.m_loadouts) loadout.m_numDeploySlotInfos = 0;
  // Set before the library gets the frame, so a marker that differs afterwards has been
  // overwritten.
  for (FrameCheckOff* mark : {&CKPT_check_25, &CKPT_check_50, &CKPT_check_75, &CKPT_check_100}) {
    mark->checkValue = FrameCheckOff::MARKER;
  }
  simEventInfo.m_numSimEvents = 0;
}

// Takes the array by reference, so the limit comes from its declared size: with 175 elements, -3
// becomes 0 and 200 becomes 175.
static void ClampCount(std::int32_t& count, const auto& array) {
  count = std::clamp(count, 0, static_cast<std::int32_t>(std::size(array)));
}

void SimLogicStruct::ClampCountsToArrays() {
  ClampCount(entitiesSnapshot.m_numEntityInfos, entitiesSnapshot.m_entityInfos);
  ClampCount(entitiesSnapshot.m_numEntitiesDestroyed, entitiesSnapshot.m_entitiesDestroyed);
  ClampCount(simEventInfo.m_numSimEvents, simEventInfo.m_simEvents);
  // deployBarIndices has as many elements as percents, so this limit fits both.
  for (DeployInfo& deploys : entityDeployInfo.deploys) ClampCount(deploys.numDeploys, deploys.percents);
  PlayerFrameDataInfo& players = playerFrameDataInfo;
  ClampCount(players.m_numPlayers, players.m_players);
  ClampCount(players.m_numLoadouts, players.m_loadouts);
  ClampCount(players.m_numTimedDeploys, players.m_timedDeployIds);
  // Includes players beyond m_numPlayers, so their counts are in range too if someone looks them
  // up by index.
  for (PlayerInfo& player : players.m_players) {
    ClampCount(player.NumPersistentBuildingsDestroyed, player.PersistentBuildingsDestroyed);
    ClampCount(player.NumPersistentBuildingsDamaged, player.PersistentBuildingIds);
    ClampCount(player.NumBuildingMaxHealths, player.BuildingMaxHealth);
  }
  for (PlayerUnitUpgradeInfo& upgrades : players.m_playerUnitUpgrades) ClampCount(upgrades.numIds, upgrades.levels);
  for (LoadoutInfo& loadout : players.m_loadouts) ClampCount(loadout.m_numDeploySlotInfos, loadout.m_deploySlotInfos);
}

void FablerInfo::SIMDATA_ResetMinimalist() {
  // The assignment below restores all defaults, including a null buffer pointer, so the pointer
  // has to be saved first and put back.
  void* const buffer = ptrSymbioteBuffer;
  *this = {};
  ptrSymbioteBuffer = buffer;
}

}  // namespace WylCombatSim
