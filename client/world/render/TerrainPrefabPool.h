#pragma once

#include <unordered_map>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

// Lends copies of templates. A returned copy stays where it is with its renderers disabled, which costs less than
// deactivating it; the last one returned is the first to be lent again. All copies are destroyed with this component's
// object.
class TerrainPrefabPool : public engine::Component {
 public:
  engine::SceneObject* Acquire(engine::SceneObject& prefab);
  // Puts the object back into the pool, and clears the reference. If the object isn't from this pool, only logs an
  // error.
  void Release(engine::Ref<engine::SceneObject>& object);
  // Like Release, but returns false for an object that isn't from this pool. True if there is no object.
  bool TryToRelease(engine::Ref<engine::SceneObject>& object);
  void DestroyAll();  // destroys all copies, including those that are still lent

 private:
  struct PoolTracker {
    engine::Ref<engine::SceneObject> gameObject;
    std::vector<engine::Ref<engine::Renderer>> renderers;
  };
  using Pool = std::vector<PoolTracker>;  // available copies of one template
  struct Lent {
    PoolTracker tracker;
    Pool* pool;
  };
  PoolTracker Make(const engine::SceneObject& prefab);

  std::unordered_map<int, Pool> pools;  // by the instance ids of their templates
  std::unordered_map<const engine::SceneObject*, Lent> trackedObjects;
};
