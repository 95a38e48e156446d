#pragma once

#include <unordered_map>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

// Lends copies of templates. One that comes back stays where it is and is no longer drawn, which costs less than to
// switch it off; the last one back is the first to go out again. All of them end with this component's object.
class TerrainPrefabPool : public engine::Component {
 public:
  static constexpr const char* kFarLook = "StrategyLOD";  // this child, if there is one, is all that is drawn from afar

  engine::SceneObject* Acquire(engine::SceneObject& prefab);
  // Clears the reference, if there is an object. One that was not lent here stays as it is, and the log says so.
  void Release(engine::Ref<engine::SceneObject>& object);
  void SetFar(bool isFar);

 private:
  using Renderers = std::vector<engine::Ref<engine::Renderer>>;
  struct PoolTracker {
    engine::Ref<engine::SceneObject> gameObject;
    Renderers near, far;
    void Show(bool shown, bool isFar) const;
  };
  using Pool = std::vector<PoolTracker>;  // of one template: those that wait
  struct Lent {
    PoolTracker tracker;
    Pool* pool;
  };
  PoolTracker Make(const engine::SceneObject& prefab);

  bool isFar_ = false;

  std::unordered_map<int, Pool> pools;  // by the instance ids of their templates
  std::unordered_map<const engine::SceneObject*, Lent> trackedObjects;
};
