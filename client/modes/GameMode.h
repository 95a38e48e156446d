#pragma once

#include "client/kernel/StateMachine.h"
#include "client/modes/ITransitionable.h"

namespace WylGameplay {

// What the player is in: the base, the world, a battle. Each is made once, with the GameModeCog.
class GameMode : public WylStateMachine::State, public ITransitionable {};

}  // namespace WylGameplay
