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
  static constexpr std::int32_t kGameFlowBase = 2000;  // added to the client's own numbers
  static constexpr std::int32_t kSceneFlowBase = 3001;

  SIM_ENTRY_POINT(AppFlowEventRelay);
  SIM_ENTRY_POINT(GameFlowEventRelay);
  SIM_ENTRY_POINT(SceneFlowEventRelay);

  // Game and scene events for which the library has no number are sent as 0.
  void SendAppFlowEventRelay(WylCommon::enAppFlowEvent flowEvent);
  void SendGameFlowEventRelay(WylCommon::enGameFlowEvent flowEvent);
  void SendSceneFlowEventRelay(WylCommon::enSceneFlowEvent flowEvent);
};

}  // namespace SimBridge
