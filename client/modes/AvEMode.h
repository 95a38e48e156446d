#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// The game's mode in which an alliance fights together.
class AvEMode : public GameMode {
 public:
  static inline bool Ready = false;  // all that it shows is there
};

}  // namespace WylGameplay
