#pragma once

#include "engine/scene/Component.h"

// A part of a sign on the map, such as the level of a camp. It shrinks away below the HUD, where it could be mistaken
// for one of the HUD's numbers.
class MapSign : public engine::Component {
 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  engine::Vector3 fullScale_{1};  // scale where the HUD doesn't cover it
  float visibleFraction_ = 1;
};
