#pragma once

#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

// Holds the mesh that the object's MeshRenderer draws.
struct MeshFilter : Component {
  Held<Mesh> mesh;

  static void describe(auto& type) { type.field("mesh", &MeshFilter::mesh).main(); }
};

}  // namespace engine
