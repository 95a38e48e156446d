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
  static constexpr const char* kFarLook = "StrategyLOD";  // optional child; if present, only it is drawn from far away

  engine::SceneObject* Acquire(engine::SceneObject& prefab);
  // Returns the object and clears the reference. If the object isn't from this pool, only logs an error.
  void Release(engine::Ref<engine::SceneObject>& object);
  void SetFar(bool isFar);

 private:
  using Renderers = std::vector<engine::Ref<engine::Renderer>>;
  struct PoolTracker {
    engine::Ref<engine::SceneObject> gameObject;
    Renderers near, far;
    void Show(bool shown, bool isFar) const;
  };
  using Pool = std::vector<PoolTracker>;  // available copies of one template
  struct Lent {
    PoolTracker tracker;
    Pool* pool;
  };
  PoolTracker Make(const engine::SceneObject& prefab);

  bool isFar_ = false;

  std::unordered_map<int, Pool> pools;  // by the instance ids of their templates
  std::unordered_map<const engine::SceneObject*, Lent> trackedObjects;
};
