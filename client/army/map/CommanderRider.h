#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

// The saddle of a mount, which shows the model of its commander.
class CommanderRider : public engine::Component {
 public:
  static void SetRider(const engine::SceneObject& mount, std::string_view commanderId);  // empty: no rider
};
