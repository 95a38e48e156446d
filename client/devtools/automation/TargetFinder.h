#pragma once

#include "client/devtools/automation/GorvaneCommand.h"

namespace Vardel::Gorvane {

// Determines how a script can find a touched object again: by its text, otherwise by its name, otherwise by the
// position of the touch.
struct TargetFinder {
  virtual ~TargetFinder() = default;
  static engine::SceneObject* ObjectAt(engine::Vector2 position);  // or null
  virtual GorvaneCommand::Ptr CommandAt(engine::Vector2 position) const;
};

}  // namespace Vardel::Gorvane
