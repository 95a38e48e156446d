#include "client/combat/sim/LifeNoticesRelayBridge.h"

namespace SimBridge {

void LifeNoticesRelayBridge::SendAppFlowEventRelay(WylCommon::enAppFlowEvent flowEvent) {
  switch (flowEvent) {
    case WylCommon::APPFLOW_AppConstruction: return AppFlowEventRelay(id_APPFLOW_AppStarted);
    case WylCommon::APPFLOW_AppPausing: return AppFlowEventRelay(id_APPFLOW_AppPausing);
    case WylCommon::APPFLOW_AppResuming: return AppFlowEventRelay(id_APPFLOW_AppResuming);
    default: return AppFlowEventRelay(id_APPFLOW_AppStopped);
  }
}

void LifeNoticesRelayBridge::SendGameFlowEventRelay(WylCommon::enGameFlowEvent flowEvent) {
  const bool isKnown =
      flowEvent >= WylCommon::GAMEFLOW_Temp_MenuPause && flowEvent <= WylCommon::GAMEFLOW_Temp_TransitionToCombatView;
  GameFlowEventRelay(isKnown ? kGameFlowBase + flowEvent : 0);
}

void LifeNoticesRelayBridge::SendSceneFlowEventRelay(WylCommon::enSceneFlowEvent flowEvent) {
  const bool isKnown =
      flowEvent >= WylCommon::SCENEFLOW_SceneLoadBegun && flowEvent <= WylCommon::SCENEFLOW_SceneUnloadEnded;
  SceneFlowEventRelay(isKnown ? kSceneFlowBase + flowEvent : 0);
}

}  // namespace SimBridge
