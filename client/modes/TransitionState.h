#pragma once

#include <memory>
#include <string>

#include "client/modes/TransitionType.h"
#include "engine/core/Value.h"
#include "engine/scene/Routine.h"

namespace WylGameplay {

// The state of one transition from a mode to another, which all its hooks share.
struct TransitionState {
  engine::Value Data;          // `data` passed to TransitionTo; each mode documents its type
  engine::Routine Enumerator;  // the routine of the hook that is running
  std::string FromModeName, ToModeName;
  WylGameplay::TransitionType TransitionType = WylGameplay::TransitionType::None;
};
using TransitionStatePtr = std::shared_ptr<TransitionState>;

}  // namespace WylGameplay
