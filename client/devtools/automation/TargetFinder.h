#pragma once

#include "client/devtools/automation/GorvaneCommand.h"

namespace Vardel::Gorvane {

// Says how a script reaches again what a touch meets: by its text, by its name, or else by the point.
struct TargetFinder {
  virtual ~TargetFinder() = default;
  static engine::SceneObject* ObjectAt(engine::Vector2 place);  // or null
  virtual GorvaneCommand::Ptr CommandAt(engine::Vector2 place) const;
};

}  // namespace Vardel::Gorvane
