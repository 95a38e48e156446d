#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {
class Mesh;
}

// Sorts the triangles of all meshes below its object once, for transparency: those farthest from one position come
// first.
struct MeshTriangleSorter : engine::Component {
  engine::Vector3 ViewPosition{0, 1000, 0};
  bool UseCamera = false;  // uses the main camera's position instead

  // `sourcePosition` is in the mesh's local space.
  static void TriangleSort(engine::Mesh& mesh, int subMeshIndex, const engine::Vector3& sourcePosition);

  static void describe(auto& type) { Fields<&MeshTriangleSorter::ViewPosition, &MeshTriangleSorter::UseCamera>(type); }

 protected:
  void OnStart() override;
};
