#pragma once

#include "engine/scene/Component.h"

// A part of a sign on the map, such as the level of a camp. It shrinks away below the HUD, whose numbers it could be taken for.
class MapSign : public engine::Component {
 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  engine::Vector3 full_{1};  // its scale elsewhere
  float share_ = 1;
};
