#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"

namespace WylGameplay {

// A player's settings for the simulation. Written once on the main thread before the battle begins, then read by the
// simulation's thread.
struct PlayerSetup {
  std::int32_t type = 0;
  std::int32_t loadoutAiType = 0;
  std::int32_t handSize = 0;
  bool isHandShuffled = false;
  bool isImmortal = false;
  std::string loadout;  // empty: none
  std::string buffs;
  std::string simplifiedBuffs;
  float energyMultiplier = 1;
  std::string layout;  // layout of the commander's buildings; empty: none
  std::string baseLayout;
  std::int32_t commanderLevel = 0;
  std::int32_t gateLevel = 0;
  std::vector<std::int32_t> destroyedBuildings;                 // persistent ids
  std::vector<std::pair<std::int32_t, float>> buildingHealths;  // by persistent id
  bool isReady = false;                                         // whether InitPlayer has filled in these settings
};

// A player of a battle. The index in the list is also the player's index in the simulation.
struct PlayerManagerInfo {
  std::int32_t m_type = 0;                      // see CombatPlayerType
  std::optional<std::int32_t> m_requestedType;  // type last requested by this device; a later frame updates `m_type`
  WylCombatSim::UniqId m_teamHash;
  SimBridge::Side m_side = SimBridge::Side_0;
  std::int64_t m_userId = 0;
  bool m_deploying = false;  // whether the no-deploy area is shown
  // By the hash of the unit's ID.
  std::unordered_map<WylCombatSim::UniqId, std::int32_t> m_unitLevels;
  std::unordered_map<WylCombatSim::UniqId, std::int32_t> m_unitBuffs;
  std::optional<CombatInstanceData::Player> m_combatInstanceDataPlayer;
  std::string m_name;
  PlayerSetup m_setup;
  WylCombatSim::PlayerUnitUpgradeInfo m_upgrades;  // source of the levels and buffs above
};

}  // namespace WylGameplay
