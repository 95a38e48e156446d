#pragma once

#include "client/modes/GameMode.h"
#include "client/world/data/PrepareContinentContextWorker.h"

namespace WylGameplay {

// The move from the tutorial's island to the shared continent. Opens the world map as soon as the continent is loaded.
class MigratingContinentMode : public GameMode {
 public:
  Result Update(float dt) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;

 private:
  PrepareContinentContextWorker prepareContinentWorker;
};

}  // namespace WylGameplay
