#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {
class Mesh;
}

// Brings the triangles of all meshes below it into the order in which one can see through them: the farthest first,
// once, as seen from one place.
struct MeshTriangleSorter : engine::Component {
  engine::Vector3 ViewPosition{0, 1000, 0};
  bool UseCamera = false;  // the main camera's place instead

  // The place is one in the mesh's own space.
  static void TriangleSort(engine::Mesh& mesh, int subMeshIndex, const engine::Vector3& sourcePosition);

  static void describe(auto& type) { Fields<&MeshTriangleSorter::ViewPosition, &MeshTriangleSorter::UseCamera>(type); }

 protected:
  void OnStart() override;
};
