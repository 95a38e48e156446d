#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// The game's mode of the world map.
class WorldMode : public GameMode {
 public:
  static inline bool Ready = false;  // all that it shows is there
};

}  // namespace WylGameplay
