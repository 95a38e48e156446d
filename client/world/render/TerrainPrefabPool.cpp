#include "client/world/render/TerrainPrefabPool.h"

#include <utility>

#include "client/kernel/WylLogger.h"

using engine::Ref;
using engine::SceneObject;

REGISTER_CLASS(TerrainPrefabPool, engine::Component);

void TerrainPrefabPool::PoolTracker::Show(bool shown, bool isFar) const {
  const bool showsFar = isFar && !far.empty();
  for (const auto* renderers : {&near, &far}) {
    for (const Ref<engine::Renderer>& renderer : *renderers) {
      if (renderer) renderer->SetEnabled(shown && (renderers == &far) == showsFar);
    }
  }
}

void TerrainPrefabPool::SetFar(bool isFar) {
  if (std::exchange(isFar_, isFar) == isFar) return;
  for (const auto& [object, lent] : trackedObjects) lent.tracker.Show(true, isFar);
}

SceneObject* TerrainPrefabPool::Acquire(SceneObject& prefab) {
  Pool& pool = pools[prefab.InstanceId()];
  while (!pool.empty() && !pool.back().gameObject) pool.pop_back();  // destroyed by other code
  if (pool.empty()) pool.push_back(Make(prefab));
  SceneObject* object = pool.back().gameObject.Get();
  pool.back().Show(true, isFar_);
  trackedObjects.insert_or_assign(object, Lent{std::move(pool.back()), &pool});
  pool.pop_back();
  return object;
}

TerrainPrefabPool::PoolTracker TerrainPrefabPool::Make(const SceneObject& prefab) {
  SceneObject* object = prefab.Instantiate({0, 0, 0}, engine::kNoRotation, &Owner());
  SceneObject* farLook = object->Find(kFarLook);
  if (farLook) farLook->SetActive(true);
  PoolTracker tracker{object, {}, {}};
  std::vector<engine::Renderer*> found;
  object->GetAllInChildren(found, true);
  for (engine::Renderer* renderer : found) {
    const bool isFar = farLook && renderer->Owner().IsBelow(*farLook);
    (isFar ? tracker.far : tracker.near).emplace_back(renderer);
  }
  return tracker;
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
  tracker.Show(false, isFar_);
  pool->push_back(std::move(tracker));
  trackedObjects.erase(lent);
  object = nullptr;
}
