#pragma once

#include <memory>
#include <string>

#include "client/modes/TransitionType.h"
#include "engine/core/Value.h"
#include "engine/scene/Routine.h"

namespace WylGameplay {

// One change from a mode to another. All hooks of that change share it.
struct TransitionState {
  engine::Value Data;          // from the caller of TransitionTo; each mode documents its type
  engine::Routine Enumerator;  // the routine of the hook that is running
  std::string FromModeName, ToModeName;
  WylGameplay::TransitionType TransitionType = WylGameplay::TransitionType::None;
};
using TransitionStatePtr = std::shared_ptr<TransitionState>;

}  // namespace WylGameplay
