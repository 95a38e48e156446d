#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Gives each of the simulation's entities its view.
class SimEntityManager : public WylCommon::Cog<SimEntityManager> {};

}  // namespace WylGameplay
