#pragma once

#include "client/modes/ModeSelectMode.h"

namespace WylGameplay {

// The game's mode of the world map, which shows nothing yet: the game goes on to the base.
class WorldMode : public ModeSelectMode {
 public:
  static inline bool Ready = false;  // all that it shows is there
};

}  // namespace WylGameplay
