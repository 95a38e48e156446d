#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// Where who works on the game chooses what it shows.
class ModeSelectMode : public GameMode {
 public:
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
};

}  // namespace WylGameplay
