#pragma once

#include <cstddef>
#include <vector>

#include "client/world/render/TerrainMeshMaterialLookup.h"
#include "engine/scene/SceneObject.h"

// The meshes of a terrain template: those on its direct children and below its child "LOD_0", and simpler ones below
// "LOD_1".
struct PrefabRenderingData {
  struct DrawCall {
    int meshMaterialIndex = TerrainMeshMaterialLookup::INVALID;
    std::vector<engine::Matrix> transforms;  // one for each copy, relative to the template
  };
  engine::Held<engine::SceneObject> prefab;
  std::vector<DrawCall> drawCalls;
  std::vector<DrawCall> drawCallsLowLOD;  // with less detail; same as `drawCalls` if there is no "LOD_1"
};

// Gives each terrain template an index, which the worker thread can compare and store. Main thread.
class TerrainPrefabLookup {
 public:
  static constexpr int INVALID = -1;  // no template

  int GetPrefabIndex(engine::SceneObject* prefab);  // adds new templates; returns INVALID for null
  const PrefabRenderingData& GetRenderingData(int index) const { return prefabs_.at(index); }
  engine::SceneObject* GetPrefab(int index) const { return GetRenderingData(index).prefab.Get(); }
  const std::vector<TerrainMeshMaterialLookup::MeshMaterialPair>& Pairs() const { return meshMaterialLookup_.Pairs(); }

 private:
  int Find(const engine::SceneObject* prefab) const;
  int Add(engine::SceneObject* prefab);

  TerrainMeshMaterialLookup meshMaterialLookup_;
  std::vector<PrefabRenderingData> prefabs_;
};
