#pragma once

#include <cstdint>
#include <string>

#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"

struct EntityConfig;

// Actions that inform the rest of the client about a battle.

struct CombatReady {};  // the battle's HUD is open

struct CombatPhase {  // a phase has begun
  SimBridge::eCombatPhase phase = SimBridge::kCP_Uninitialized;
};

struct CombatDeploy {};  // the player has deployed a unit in a battle on this device

struct CombatEntityDestroyed {  // an entity was destroyed in a battle on this device
  const EntityConfig* Config = nullptr;
};

struct CombatResultsClosed {                                    // the player has seen the results of their battle
  SimBridge::eVictoryState victoryState = SimBridge::kVS_None;  // kVS_None: defeat
  CombatType combatType = CombatType::World;
};

struct CombatResultsNoRewards {};  // the battle's results show no rewards

struct CombatSubscriberEvent {  // the number of observers has changed
  std::string appId;            // id of the battle's simulation
  std::int32_t numWatchers = 0;
};
