#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// Sets up a battle's simulation in stages. If a stage returns false, the library is not ready yet, and the caller
// starts over with the first stage.
struct InitBridge {
  SIM_ENTRY_POINT(LibraryInit);
};

}  // namespace SimBridge
