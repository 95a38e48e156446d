#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

// Sparks over a part of a screen: a count that has grown, a good that was collected.
class VFXUI_SparkleBlast : public engine::Component {
 public:
  // Once, in the middle of the object; it goes by itself. The templates are UI/SharedComponents/VFXUI_SparkleBlast, and
  // those with 2, 3 and 4 behind that name. Throws when there is none at the address.
  static engine::SceneObject* Play(engine::SceneObject& parent, std::string_view path);
};
