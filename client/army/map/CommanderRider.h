#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

// The saddle of a mount, where its commander sits as the person that he is.
class CommanderRider : public engine::Component {
 public:
  static void Seat(const engine::SceneObject& mount, std::string_view commanderId);  // empty: nobody
};
