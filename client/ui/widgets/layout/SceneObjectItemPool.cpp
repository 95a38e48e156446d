#include "client/ui/widgets/layout/SceneObjectItemPool.h"

#include <algorithm>

#include "client/core/runtime/Util.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux {

using engine::SceneObject;

void SceneObjectItemPool::SetActive(const Item& item) const {
  if (!skipSceneObjectActiveToggle && item.sceneObject) item.sceneObject->SetActive(item.inUse);
}

SceneObjectItemPool::Item* SceneObjectItemPool::UseItem(int index) {
  Item* found = engine::Find(poolItems, /*value=*/false, [](const auto& item) { return item->inUse; });
  if (!found) {
    engine::log::Error("Use Item > {} ({}/{})", index, useCount_, resourceCount());
    return nullptr;
  }
  Item& item = *found;
  item.inUse = true;
  item.index = index;
  SetActive(item);
  if (item.sceneObject) item.sceneObject->SetName(fmt::format("poolitem_{}", index));
  ++useCount_;
  return &item;
}

SceneObjectItemPool::Item* SceneObjectItemPool::ReleaseItem(int index) {
  Item* found = engine::Find(poolItems, index, [](const auto& item) { return item->index; });
  if (!found) {
    engine::log::Error("Release Item > {} ({}/{})", index, useCount_, resourceCount());
    return nullptr;
  }
  Item& item = *found;
  item.inUse = false;
  item.index = -1;
  SetActive(item);
  --useCount_;
  return &item;
}

void SceneObjectItemPool::ReleaseAll(const Action<Item&>& onReleaseCallback) {
  for (const auto& item : poolItems) {
    item->index = -1;
    const bool wasInUse = std::exchange(item->inUse, false);
    if (wasInUse && onReleaseCallback) onReleaseCallback(*item);
    SetActive(*item);
  }
  useCount_ = 0;
}

SceneObjectItemPool::Item& SceneObjectItemPool::AddResource(SceneObject& object) {
  Item& item = *poolItems.emplace_back(std::make_unique<Item>());
  item.sceneObject = &object;
  SetActive(item);
  return item;
}

bool SceneObjectItemPool::RemoveResource(const SceneObject* object) {
  const auto found = std::ranges::find_if(poolItems, [=](const auto& item) { return item->sceneObject == object; });
  if (found == poolItems.end()) return false;
  poolItems.erase(found);
  return true;
}

void SceneObjectItemPool::DestroyAll() {
  for (const auto& item : poolItems) Util::Destroy(item->sceneObject);
  poolItems.clear();
  useCount_ = 0;
}

std::vector<SceneObject*> SceneObjectItemPool::GetResources() const {
  std::vector<SceneObject*> objects;
  for (const auto& item : poolItems) {
    if (item->sceneObject) objects.push_back(item->sceneObject.Get());
  }
  return objects;
}

void SceneObjectItemPool::UpdateActiveResources() {
  for (const auto& item : poolItems) SetActive(*item);
}

}  // namespace Hux
