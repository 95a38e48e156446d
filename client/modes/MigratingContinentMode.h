#pragma once

#include "client/modes/GameMode.h"
#include "client/world/data/PrepareContinentContextWorker.h"

namespace WylGameplay {

// On the way from the island of the tutorial to the continent that all share: as soon as that is known, the map shows it.
class MigratingContinentMode : public GameMode {
 public:
  Result Update(float dt) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;

 private:
  PrepareContinentContextWorker prepareContinentWorker;
};

}  // namespace WylGameplay
