#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

class StartupMode : public GameMode {};
class ModeSelectMode : public GameMode {};
class UserSelectMode : public GameMode {};
class DebugSceneMode : public GameMode {};
class DebugWindowMode : public GameMode {};

}  // namespace WylGameplay
