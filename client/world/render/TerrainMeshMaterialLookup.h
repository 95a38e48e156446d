#pragma once

#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

// Assigns an index to each pair of mesh and material that the terrain uses. Main thread.
class TerrainMeshMaterialLookup {
 public:
  static constexpr int INVALID = -1;  // the part can only be drawn as a separate object

  struct MeshMaterialPair {
    engine::Held<engine::Mesh> mesh;
    engine::Held<engine::Material> material;
    engine::Renderer::Shadows shadowCastingMode;  // from the first renderer with this pair
  };

  // Returns the index for the mesh and material of a template's part, and adds them if they are new. Logs an error and
  // returns INVALID if the part can't be drawn together with others of its kind.
  int GetMeshMaterialIndex(const engine::SceneObject& part);
  const std::vector<MeshMaterialPair>& Pairs() const { return meshMaterialPairs_; }

 private:
  std::vector<MeshMaterialPair> meshMaterialPairs_;
};
