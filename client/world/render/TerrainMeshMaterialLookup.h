#pragma once

#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

// The meshes of the terrain, each with its material, by numbers. Main thread.
class TerrainMeshMaterialLookup {
 public:
  static constexpr int INVALID = -1;  // what cannot be drawn without an object of its own

  struct MeshMaterialPair {
    engine::Held<engine::Mesh> mesh;
    engine::Held<engine::Material> material;
    engine::Renderer::Shadows shadowCastingMode;  // of the renderer that had them first
  };

  // The number of what that part of a template shows, which is a new one where no other part shows the same. INVALID,
  // and a log line, for one that does not fit into a call with all others of its kind.
  int GetMeshMaterialIndex(const engine::SceneObject& part);
  const std::vector<MeshMaterialPair>& Pairs() const { return meshMaterialPairs_; }

 private:
  std::vector<MeshMaterialPair> meshMaterialPairs_;
};
