#pragma once

#include "client/kernel/StateMachine.h"
#include "client/modes/ITransitionable.h"

namespace WylGameplay {

// A mode of the game, such as the base, the world or a battle. GameModeCog creates each of them once.
class GameMode : public WylStateMachine::State, public ITransitionable {};

}  // namespace WylGameplay
