#pragma once

#include "client/devtools/automation/GorvaneCommand.h"

namespace Vardel::Gorvane {

// Says how a script reaches again what a touch meets: by its text, by its name, or else by the point.
struct TargetFinder {
  static engine::SceneObject* ObjectAt(engine::Vector2 place);  // or null
  static GorvaneCommand::Ptr CommandAt(engine::Vector2 place);
};

}  // namespace Vardel::Gorvane
