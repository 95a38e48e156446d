#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// Lets developers choose what the game shows.
class ModeSelectMode : public GameMode {
 public:
  void Unregister(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
};

}  // namespace WylGameplay
