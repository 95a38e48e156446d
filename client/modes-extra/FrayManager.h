#pragma once

#include "client/kernel/Cog.h"

namespace Vivu {

// Holds the battle lobbies.
class FrayManager : public WylCommon::Cog<FrayManager> {};

}  // namespace Vivu
