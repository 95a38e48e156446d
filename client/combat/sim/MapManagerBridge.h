#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// The map of a battle's simulation, and the grid on which its units walk.
struct MapManagerBridge {
  SIM_ENTRY_POINT(LibraryMapManagerSetMapName);
  SIM_ENTRY_POINT(LibrarySimGetGridDims);
  SIM_ENTRY_POINT(LibrarySimGetGridMapData);
  SIM_ENTRY_POINT(LibrarySimSetMapData);
};

}  // namespace SimBridge
