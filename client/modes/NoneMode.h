#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// The mode until startup is complete, and after a failed transition.
class NoneMode : public GameMode {
 public:
  Routine OnTransitioningOut(TransitionStatePtr state) override;
};

}  // namespace WylGameplay
