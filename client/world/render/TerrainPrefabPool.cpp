/*
 * Keeps a stack of hidden copies for each template and remembers which copies are lent. Acquire
 * moves an entry from the stack to `trackedObjects`, making a copy if the stack is empty, and
 * TryToRelease moves it back. The list of renderers travels with the entry, so the hierarchy is
 * searched just once per copy.
 */
#include "client/world/render/TerrainPrefabPool.h"

#include <utility>

#include "client/kernel/WylLogger.h"
#include "engine/scene/World.h"

using engine::Ref;
using engine::SceneObject;
using WylCommon::WylLogger;

REGISTER_CLASS(TerrainPrefabPool, engine::Component);

SceneObject* TerrainPrefabPool::Acquire(SceneObject& prefab) {
  Pool& pool = pools[prefab.InstanceId()];
  while (!pool.empty() && !pool.back().gameObject) pool.pop_back();  // destroyed by other code
  if (pool.empty()) pool.push_back(Make(prefab));
  SceneObject* object = pool.back().gameObject.Get();
  for (const Ref<engine::Renderer>& renderer : pool.back().renderers) {
    if (renderer) renderer->SetEnabled(true);
  }
  // The pointer to the pool stays valid when other templates are added, because an unordered_map
  // doesn't move its elements. If a lent copy was destroyed elsewhere and a new one has the same
  // address, the stale entry is replaced.
  trackedObjects.insert_or_assign(object, Lent{std::move(pool.back()), &pool});
  pool.pop_back();
  return object;
}

TerrainPrefabPool::PoolTracker TerrainPrefabPool::Make(const SceneObject& prefab) {
  SceneObject* object = prefab.Instantiate({0, 0, 0}, engine::kNoRotation, &Owner());
  std::vector<engine::Renderer*> found;
  object->GetAllInChildren(found, engine::Inactive::Included);
  return {object, {found.begin(), found.end()}};
}

void TerrainPrefabPool::Release(Ref<SceneObject>& object) {
  if (TryToRelease(object)) return;
  WylLogger::GetLogger<TerrainPrefabPool>().Error("GameObject {0} isn't from a pool! Can't Release", object->Name());
}

bool TerrainPrefabPool::TryToRelease(Ref<SceneObject>& object) {
  if (!object) return true;
  const auto lentObject = trackedObjects.find(object.Get());
  if (lentObject == trackedObjects.end()) return false;
  // These are references into the map entry, so the tracker must be moved out before the entry is
  // erased.
  auto& [tracker, pool] = lentObject->second;
  for (const Ref<engine::Renderer>& renderer : tracker.renderers) {
    if (renderer) {
      renderer->SetEnabled(false);
    } else {
      WylLogger::GetLogger<TerrainPrefabPool>().Error("Pool Release mr == null");
    }
  }
  pool->push_back(std::move(tracker));
  trackedObjects.erase(lentObject);
  object = nullptr;
  return true;
}

void TerrainPrefabPool::DestroyAll() {
  // Both maps are emptied before the copies in them are destroyed, and together, since lent
  // entries point into `pools`.
  for (const auto& [object, lent] : std::exchange(trackedObjects, {})) engine::DestroyNow(lent.tracker.gameObject);
  for (const auto& [prefab, pool] : std::exchange(pools, {})) {
    for (const PoolTracker& tracker : pool) engine::DestroyNow(tracker.gameObject);
  }
}
