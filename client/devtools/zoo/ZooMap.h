#pragma once

#include "engine/scene/Component.h"

// What developers look at in the viewer of units, in a scene of its own. It shows nothing yet.
class ZooMap : public engine::Component {
 public:
  void Init() {}
  bool IsReady() const { return true; }  // its screen shows what it has
};
