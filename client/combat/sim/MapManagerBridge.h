#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// The map of a battle's simulation, and the grid on which its units walk.
struct MapManagerBridge {
  SIM_ENTRY_POINT(LibraryMapManagerSetMapName);
  SIM_ENTRY_POINT(LibrarySimGetGridDims);
  SIM_ENTRY_POINT(LibrarySimGetGridMapData);

  // ---- A grid that belongs to no battle
  SIM_ENTRY_POINT(LibrarySimSetMapData);
  SIM_ENTRY_POINT(LibrarySimGetMapData);
  SIM_ENTRY_POINT(LibrarySimGetNeighbors);
  SIM_ENTRY_POINT(LibrarySimGetPath);
  SIM_ENTRY_POINT(LibrarySimGetVectors);
};

}  // namespace SimBridge
