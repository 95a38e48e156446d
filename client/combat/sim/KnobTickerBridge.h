/*
 * Gives access to the library's functions for a battle's logic; KnobTicker calls
 * SimTicker_LogicContextProcess with the battle's id, the time step and the frame's two blobs.
 */
#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// Steps and pauses a battle's simulation.
struct KnobTickerBridge {
  SIM_ENTRY_POINT(SimTicker_LogicContextProcess);
  SIM_ENTRY_POINT(SimTicker_LogicContextProcessD);
  SIM_ENTRY_POINT(SimTicker_PauseLogic);
  SIM_ENTRY_POINT(SimTicker_IsLogicPaused);  // 1: paused
  SIM_ENTRY_POINT(SimTicker_TestSimLogicStruct);
  SIM_ENTRY_POINT(SimTicker_TestFablerInfo);
  SIM_ENTRY_POINT(SimTicker_TestSimLogicStructDebug);
};

}  // namespace SimBridge
