#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Moves simulation time on and hands due frames to its listeners.
class SimulacrumAdmin : public WylCommon::Cog<SimulacrumAdmin> {};

}  // namespace WylApp
