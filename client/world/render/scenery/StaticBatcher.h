#pragma once

#include "engine/scene/Component.h"

// Combines all static meshes below it that share a material, once, for each square of the ground, so that there is less
// to cull and to draw. What can't be combined stays unchanged.
struct StaticBatcher : engine::Component {
  static constexpr int CHUNK_SIZE = 100;           // the side of a square
  static constexpr int CHUNK_INCLUDE_AREA = 1000;  // side length of the ground that is divided, starting at the origin

  void Calculate();

 protected:
  void OnStart() override { Calculate(); }
};
