#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// The templates of the terrain by numbers, which the worker can compare and keep. Main thread.
class TerrainPrefabLookup {
 public:
  static constexpr int INVALID = -1;  // no template

  int GetPrefabIndex(engine::SceneObject* prefab);  // the number that it has, or a new one; INVALID for null
  engine::SceneObject* GetPrefab(int index) const { return prefabs_.at(static_cast<std::size_t>(index)).Get(); }

 private:
  int Find(const engine::SceneObject* prefab) const;
  int Add(engine::SceneObject* prefab);

  std::vector<engine::Held<engine::SceneObject>> prefabs_;
};
