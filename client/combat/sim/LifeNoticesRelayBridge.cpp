/*
 * Translates the client's event numbers to the library's and calls the matching entry point.
 * Application events are mapped one by one, the others by their distance from the first known
 * event.
 */
#include "client/combat/sim/LifeNoticesRelayBridge.h"

namespace SimBridge {

void LifeNoticesRelayBridge::SendAppFlowEventRelay(WylCommon::enAppFlowEvent flowEvent) {
  switch (flowEvent) {
    case WylCommon::APPFLOW_AppConstruction: return AppFlowEventRelay(id_APPFLOW_AppStarted);
    case WylCommon::APPFLOW_AppPausing: return AppFlowEventRelay(id_APPFLOW_AppPausing);
    case WylCommon::APPFLOW_AppResuming: return AppFlowEventRelay(id_APPFLOW_AppResuming);
    // Any application event not named above is reported as a stop.
    default: return AppFlowEventRelay(id_APPFLOW_AppStopped);
  }
}

void LifeNoticesRelayBridge::SendGameFlowEventRelay(WylCommon::enGameFlowEvent flowEvent) {
  const bool isKnown =
      flowEvent >= WylCommon::GAMEFLOW_Temp_MenuPause && flowEvent <= WylCommon::GAMEFLOW_Temp_TransitionToCombatView;
  // Both enums must list these events in the same order: the event 4 places after Temp_MenuPause
  // is sent as 2001 + 4 = 2005, Temp_TransitionToCombatView.
  GameFlowEventRelay(isKnown ? id_GAMEFLOW_Temp_MenuPause + (flowEvent - WylCommon::GAMEFLOW_Temp_MenuPause) : 0);
}

void LifeNoticesRelayBridge::SendSceneFlowEventRelay(WylCommon::enSceneFlowEvent flowEvent) {
  const bool isKnown =
      flowEvent >= WylCommon::SCENEFLOW_SceneLoadBegun && flowEvent <= WylCommon::SCENEFLOW_SceneUnloadEnded;
  SceneFlowEventRelay(isKnown ? id_SCENEFLOW_SceneLoadBegun + (flowEvent - WylCommon::SCENEFLOW_SceneLoadBegun) : 0);
}

}  // namespace SimBridge
