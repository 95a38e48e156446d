#pragma once

#include "engine/scene/Component.h"

// Makes one mesh of all that stands still below it and shares a material, once, for each square of the ground: fewer
// things to look at and to draw. What cannot be joined stays as it is.
struct StaticBatcher : engine::Component {
  static constexpr int CHUNK_SIZE = 100;           // the side of a square
  static constexpr int CHUNK_INCLUDE_AREA = 1000;  // of the ground that is cut into them, from the origin on

  void Calculate();

 protected:
  void OnStart() override { Calculate(); }
};
