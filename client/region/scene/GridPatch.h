#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Marks a part of the ground of the home base. Its template says where that lies, in units of the world from its
// object, which may also stretch it.
class GridPatch : public engine::Component {
 public:
  engine::Vector2 offset{0}, size{1};

  engine::Rect GetRect() const;  // all cells that it touches

  static void describe(auto& type) { Fields<&GridPatch::offset, &GridPatch::size>(type); }
};
