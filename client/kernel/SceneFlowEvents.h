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

// Tells of scenes that load and unload. What a listener throws ends the shout and reaches who shouted.
class SceneFlowEvents : public Cog<SceneFlowEvents>, public TShouter<ISceneFlowEarlobe> {
 public:
  void ShoutEvent(enSceneFlowEvent flowEvent, bool isPoppable) {
    Shout([&](ISceneFlowEarlobe& ear) { ear.SceneFlow_Event(flowEvent, 0, isPoppable); });  // listeners expect id 0
  }
};

}  // namespace WylCommon
