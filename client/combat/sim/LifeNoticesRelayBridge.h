#pragma once

#include <cstdint>

#include "client/combat/sim/EntryPoint.h"
#include "client/kernel/AppFlowEvents.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/kernel/SceneFlowEvents.h"

namespace SimBridge {

// Sends events of the application, its views and its scenes to the simulation library, converted to the library's
// numbers.
struct LifeNoticesRelayBridge {
  enum enLibAppFlowEvent : std::int32_t {
    id_APPFLOW_AppPausing = 1001,
    id_APPFLOW_AppResuming,
    id_APPFLOW_AppStarted,
    id_APPFLOW_AppStopped
  };
  enum enLibGameFlowEvent : std::int32_t {
    id_GAMEFLOW_Temp_MenuPause = 2001,
    id_GAMEFLOW_Temp_MenuResume,
    id_GAMEFLOW_Temp_TransitionToWorldView,
    id_GAMEFLOW_Temp_TransitionToRegionView,
    id_GAMEFLOW_Temp_TransitionToCombatView,
    id_GAMEFLOW_Temp_TransitionFromCombatView,
    id_GAMEFLOW_Temp_TransitionFromCombatLoaderView,
    id_GAMEFLOW_Temp_TransitionToZooView,
    id_GAMEFLOW_Temp_TransitionFromZooView,
    id_GAMEFLOW_Temp_TransitionFromZooLoaderView
  };
  enum enLibSceneFlowEvent : std::int32_t {
    id_SCENEFLOW_SceneLoadBegun = 3001,
    id_SCENEFLOW_SceneLoadEnded,
    id_SCENEFLOW_SceneUnloadBegun,
    id_SCENEFLOW_SceneUnloadEnded
  };

  SIM_ENTRY_POINT(AppFlowEventRelay);
  SIM_ENTRY_POINT(GameFlowEventRelay);
  SIM_ENTRY_POINT(SceneFlowEventRelay);

  void SendAppFlowEventRelay(WylCommon::enAppFlowEvent flowEvent);
  // Sends events from Temp_MenuPause to Temp_TransitionToCombatView with their number, all others as 0.
  void SendGameFlowEventRelay(WylCommon::enGameFlowEvent flowEvent);
  void SendSceneFlowEventRelay(WylCommon::enSceneFlowEvent flowEvent);  // unknown events are sent as 0
};

}  // namespace SimBridge
