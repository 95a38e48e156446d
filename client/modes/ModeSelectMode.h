#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// Where a start leads during which the player holds the screen. There is nothing to choose from yet, so the game goes
// on to the base.
class ModeSelectMode : public GameMode {
 public:
  Result Update(float dt) override;
};

}  // namespace WylGameplay
