#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// What the game is in until its start has ended, and after a change of modes that failed.
class NoneMode : public GameMode {
 public:
  Routine OnTransitioningOut(TransitionStatePtr state) override;
};

}  // namespace WylGameplay
