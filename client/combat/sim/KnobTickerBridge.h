#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// Steps a battle's simulation, and holds it still.
struct KnobTickerBridge {
  SIM_ENTRY_POINT(SimTicker_LogicContextProcess);
  SIM_ENTRY_POINT(SimTicker_PauseLogic);
  SIM_ENTRY_POINT(SimTicker_IsLogicPaused);  // 1: it is
};

}  // namespace SimBridge
