#pragma once

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylCommon {

enum enSceneFlowEvent {
  SCENEFLOW_SceneLoadBegun = 0,
  SCENEFLOW_SceneLoadEnded = 1,
  SCENEFLOW_SceneUnloadBegun = 2,
  SCENEFLOW_SceneUnloadEnded = 3,
};

class ISceneFlowEarlobe {
 public:
  virtual ~ISceneFlowEarlobe() = default;
  virtual void SceneFlow_Event(enSceneFlowEvent flowEvent, int SceneId, bool isPoppable) = 0;
};

// Notifies listeners when scenes load and unload. If a listener throws, the others are skipped and the caller gets the
// exception.
class SceneFlowEvents : public Cog<SceneFlowEvents>, public TShouter<ISceneFlowEarlobe> {
 public:
  void ShoutEvent(enSceneFlowEvent flowEvent, bool isPoppable) {
    Shout([&](ISceneFlowEarlobe& ear) { ear.SceneFlow_Event(flowEvent, 0, isPoppable); });  // listeners expect id 0
  }
};

}  // namespace WylCommon
