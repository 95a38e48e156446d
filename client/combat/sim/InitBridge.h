#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// Sets up a battle's simulation in stages. One that answers false is not ready: the caller begins again with the first.
struct InitBridge {
  SIM_ENTRY_POINT(LibraryInit);
};

}  // namespace SimBridge
