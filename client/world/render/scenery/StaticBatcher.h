#pragma once

#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

// Combines the static meshes below its object once, to reduce culling and draw calls. Each combined mesh has one
// material and covers one square of the ground. What can't be combined stays unchanged.
struct StaticBatcher : engine::Component {
  static constexpr int CHUNK_SIZE = 100;           // side length of a square
  static constexpr int CHUNK_INCLUDE_AREA = 1000;  // side length of the area to combine, which starts at the origin

  void Calculate();
  // Returns a mesh that contains only this submesh; `mesh` itself if it has no other.
  static engine::Held<engine::Mesh> ExtractSubMesh(engine::Mesh& mesh, int subMesh);

 protected:
  void OnStart() override;
};
