#pragma once

#include "client/modes/ModeSelectMode.h"

// Modes that show nothing of their own yet. From those to which a start leads the game goes on to the base.
namespace WylGameplay {

class NUEChooseFactionMode : public ModeSelectMode {};

class UserSelectMode : public GameMode {};
class MigratingContinentMode : public GameMode {};

}  // namespace WylGameplay
