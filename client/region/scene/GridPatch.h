#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Marks an area on the ground of the home base. `offset`, from the object, and `size` are in world units. The object's
// scale stretches the size.
class GridPatch : public engine::Component {
 public:
  engine::Vector2 offset{0}, size{1};

  engine::Rect GetRect() const;  // all cells that the area touches

  static void describe(auto& type) { Fields<&GridPatch::offset, &GridPatch::size>(type); }
};
