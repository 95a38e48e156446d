#pragma once

#include "client/modes/GameMode.h"

// Modes that show nothing of their own yet.
namespace WylGameplay {

class UserSelectMode : public GameMode {};

}  // namespace WylGameplay
