#pragma once

#include <cstdint>
#include <string>

#include "client/core/simulation/FrameRecord.h"

// What others in the client hear of a battle, through the dispatcher.

struct CombatReady {};  // its HUD stands

struct CombatPhase {  // it has begun
  SimBridge::eCombatPhase phase = SimBridge::kCP_Uninitialized;
};

struct CombatDeploy {};  // the player has deployed a unit in a battle on this device

struct CombatResultsClosed {};

struct CombatSubscriberEvent {  // who watches has changed
  std::string appId;            // of the battle's simulation
  std::int32_t numWatchers = 0;
};
