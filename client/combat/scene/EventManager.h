#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Hands on the battle scene's own events.
class EventManager : public WylCommon::Cog<EventManager> {};

}  // namespace WylGameplay
