#include "client/world/render/TerrainPrefabPool.h"

#include "client/kernel/WylLogger.h"

using engine::Ref;
using engine::SceneObject;

REGISTER_CLASS(TerrainPrefabPool, engine::Component);

void TerrainPrefabPool::PoolTracker::Show(bool shown) const {
  for (const Ref<engine::Renderer>& renderer : renderers) {
    if (renderer) renderer->SetEnabled(shown);
  }
}

SceneObject* TerrainPrefabPool::Acquire(SceneObject& prefab) {
  Pool& pool = pools[prefab.InstanceId()];
  while (!pool.empty() && !pool.back().gameObject) pool.pop_back();  // somebody has ended it
  if (pool.empty()) pool.push_back(Make(prefab));
  SceneObject* object = pool.back().gameObject.Get();
  pool.back().Show(true);
  trackedObjects.insert_or_assign(object, Lent{std::move(pool.back()), &pool});
  pool.pop_back();
  return object;
}

TerrainPrefabPool::PoolTracker TerrainPrefabPool::Make(const SceneObject& prefab) {
  SceneObject* object = prefab.Instantiate({0, 0, 0}, engine::kNoRotation, &Owner());
  std::vector<engine::Renderer*> found;
  object->GetAllInChildren(found, true);
  return {object, {found.begin(), found.end()}};
}

void TerrainPrefabPool::Release(Ref<SceneObject>& object) {
  if (!object) return;
  const auto lent = trackedObjects.find(object.Get());
  if (lent == trackedObjects.end()) {
    WylCommon::WylLogger::GetLogger<TerrainPrefabPool>().Error("GameObject {0} isn't from a pool! Can't Release",
                                                               object->Name());
    return;
  }
  auto& [tracker, pool] = lent->second;
  tracker.Show(false);
  pool->push_back(std::move(tracker));
  trackedObjects.erase(lent);
  object = nullptr;
}
