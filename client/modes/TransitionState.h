#pragma once

#include <memory>
#include <string>

#include "client/modes/TransitionType.h"
#include "engine/core/Value.h"
#include "engine/scene/Routine.h"

namespace WylGameplay {

// Who wants to hear of a change of modes that is still to come.
class IPendingTransition {
 public:
  virtual ~IPendingTransition() = default;
  virtual void TransitionStart() = 0;
  virtual void TransitionComplete() = 0;
};

// One change from a mode to another. All hooks of that change share it.
struct TransitionState {
  float PercentComplete = 0;
  engine::Value Data;  // from who asked for the change; each mode says of which class it is
  std::shared_ptr<IPendingTransition> TransitionData;
  engine::Routine Enumerator;  // the hook that runs
  std::string FromModeName, ToModeName;
  WylGameplay::TransitionType TransitionType = WylGameplay::TransitionType::None;
  bool disableCloudTransition = false;

  void Clear() {
    Enumerator = {};
    PercentComplete = 0;
  }
};
using TransitionStatePtr = std::shared_ptr<TransitionState>;

}  // namespace WylGameplay
