#pragma once

#include <vector>

#include "engine/render/CommandList.h"
#include "engine/render/Renderer.h"

class TerrainChunk;

// Shows a window of the terrain without an object for each piece. Main thread.
class TerrainDrawer {
 public:
  static constexpr int kMaxMeshCount = 128;  // combined ones
  static constexpr int MaxInstances = 500;   // in each of them

  // Cameras draw the meshes from lists, until others take their place. Shadows need combined meshes.
  void UpdateCommandBuffers(const TerrainChunk& chunk, const std::vector<engine::Camera*>& cameras);
  // Many become one, which is an object like any other; or only throws its shadow.
  void UpdateMeshes(const TerrainChunk& chunk, bool onlyShadows);
  void Clear();

 private:
  engine::MeshRenderer& CombinedMesh(std::size_t index);

  engine::CommandList beforeOpaqueBuffer_, afterOpaqueBuffer_;
  std::vector<engine::Ref<engine::MeshRenderer>> combinedMeshes_;
};
