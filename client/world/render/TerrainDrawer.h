#pragma once

#include <cstddef>
#include <vector>

#include "engine/render/CommandList.h"
#include "engine/render/Renderer.h"

class TerrainChunk;

// Shows a window of the terrain without an object for each piece. Main thread.
class TerrainDrawer {
 public:
  static constexpr int kMaxMeshCount = 128;  // maximum number of combined meshes
  static constexpr int MaxInstances = 500;   // maximum number of instances in each mesh

  // Replaces the command lists with which the cameras draw the meshes. Meshes drawn this way cast no shadows;
  // UpdateMeshes adds the shadows.
  void UpdateCommandBuffers(const TerrainChunk& chunk, const std::vector<engine::Camera*>& cameras);
  // Combines the meshes into a few objects. `onlyShadows`: the objects are invisible, but cast shadows.
  void UpdateMeshes(const TerrainChunk& chunk, bool onlyShadows);
  void Clear();

 private:
  engine::MeshRenderer& FindOrCreateMesh(std::size_t index);

  engine::CommandList beforeOpaqueBuffer_, afterOpaqueBuffer_;
  std::vector<engine::Ref<engine::MeshRenderer>> combinedMeshes_;
};
