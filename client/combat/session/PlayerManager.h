#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Holds the players of each simulation context.
class PlayerManager : public WylCommon::Cog<PlayerManager> {};

}  // namespace WylGameplay
