#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Holds the connections to the battle server.
class PortalCombat : public WylCommon::Cog<PortalCombat> {};

}  // namespace WylGameplay
