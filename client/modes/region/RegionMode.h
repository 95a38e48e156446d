#pragma once

#include "client/modes/GameMode.h"

namespace WylGameplay {

// The mode of the player's home base, where every start ends.
class RegionMode : public GameMode {
 public:
  Routine Prepare(TransitionStatePtr) override;
  Routine OnTransitioningIn(TransitionStatePtr) override;
  void Register(TransitionStatePtr) override;
  void Unregister(TransitionStatePtr) override;
};

}  // namespace WylGameplay
