#pragma once

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylCommon {

enum enGameFlowEvent {
  GAMEFLOW_CloseCombatUI = 0,
  GAMEFLOW_Temp_MenuPause = 1,
  GAMEFLOW_Temp_MenuResume = 2,
  GAMEFLOW_Temp_TransitionToWorldView = 3,
  GAMEFLOW_Temp_TransitionToRegionView = 4,
  GAMEFLOW_Temp_TransitionToCombatView = 5,
  GAMEFLOW_Temp_TransitionFromCombatView = 6,
  GAMEFLOW_Temp_TransitionFromCombatLoaderView = 7,
  GAMEFLOW_Temp_TransitionToZooView = 8,
  GAMEFLOW_Temp_TransitionFromZooView = 9,
  GAMEFLOW_Temp_TransitionFromZooLoaderView = 10,
  GAMEFLOW_HideCombatUI = 11,
  GAMEFLOW_ShowCombatUI = 12,
  GAMEFLOW_ShowCombatFullScreenTimer = 13,
  GAMEFLOW_EnteredBackground = 14,
  GAMEFLOW_EnteredForegroundForAI = 15,
  GAMEFLOW_EnteredForegroundForHuman = 16,
};

class IGameFlowEarlobe {
 public:
  virtual ~IGameFlowEarlobe() = default;
  virtual void GameFlow_Event(enGameFlowEvent flowEvent) = 0;
};

// Notifies listeners of changes to the game's view and to the windows of a battle. If a listener throws, the others are
// skipped and the caller gets the exception.
class GameFlowEvents : public Cog<GameFlowEvents>, public TShouter<IGameFlowEarlobe> {
 public:
  void ShoutEvent(enGameFlowEvent flowEvent) {
    Shout([&](IGameFlowEarlobe& ear) { ear.GameFlow_Event(flowEvent); });
  }
};

}  // namespace WylCommon
