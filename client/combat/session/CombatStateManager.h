#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Knows the battle's state and where units may be deployed.
class CombatStateManager : public WylCommon::Cog<CombatStateManager> {};

}  // namespace WylGameplay
