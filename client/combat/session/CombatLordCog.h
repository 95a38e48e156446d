#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Takes a battle from its preparation to its end.
class CombatLordCog : public WylCommon::Cog<CombatLordCog> {};

}  // namespace WylGameplay
