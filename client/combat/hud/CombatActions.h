#pragma once

#include <cstdint>
#include <string>

#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"

struct EntityConfig;

// What others in the client hear of a battle, through the dispatcher.

struct CombatReady {};  // its HUD stands

struct CombatPhase {  // it has begun
  SimBridge::eCombatPhase phase = SimBridge::kCP_Uninitialized;
};

struct CombatDeploy {};  // the player has deployed a unit in a battle on this device

struct CombatEntityDestroyed {  // in a battle on this device
  const EntityConfig* Config = nullptr;
};

struct CombatResultsClosed {  // the player has seen what came of a battle in which he fought
  SimBridge::eVictoryState victoryState = SimBridge::kVS_None;  // kVS_None: he has lost
  CombatType combatType = CombatType::World;
};

struct CombatResultsNoRewards {};  // the results end, and the player has gained nothing

struct CombatSubscriberEvent {  // who watches has changed
  std::string appId;            // of the battle's simulation
  std::int32_t numWatchers = 0;
};
