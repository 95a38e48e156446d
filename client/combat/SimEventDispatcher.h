#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Hands the simulation's events to their listeners.
class SimEventDispatcher : public WylCommon::Cog<SimEventDispatcher> {};

}  // namespace WylGameplay
