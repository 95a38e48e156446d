/*
 * Keeps one entry per path, with a prototype and a stack of returned copies. A prototype must have
 * arrived before PickInstance or PutBackInstance can use its path; until then both only log an
 * error.
 */
#include "client/ui/kit/GameObjectCache.h"

#include "client/assets/BundleManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

using engine::SceneObject;

void GameObjectCache::LoadPrototype(std::string_view path, bool async) {
  const auto [iterator, isNew] = m_entries.try_emplace(std::string(path));
  if (!isNew) return;
  const auto entry = std::make_shared<Entry>();
  iterator->second = entry;
  if (!async) {
    entry->Prototype = BundleManager::Load(path);
    return;
  }
  // The weak pointer lets a load that ends after the cache is gone drop its result instead of
  // writing to a freed entry.
  BundleManager::LoadAsync<SceneObject>(path, [weakEntry = std::weak_ptr(entry)](SceneObject* prototype) {
    if (const auto entry = weakEntry.lock()) entry->Prototype = prototype;
  });
}

bool GameObjectCache::IsLoaded(std::string_view path) const {
  const auto entry = engine::FindByKey(m_entries, path);
  return entry && entry->Prototype;
}

SceneObject* GameObjectCache::PickInstance(std::string_view path) {
  if (!IsLoaded(path)) {
    engine::log::Error("No entry for {} GetPrototype first", path);
    return nullptr;
  }
  Entry& entry = *m_entries.find(path)->second;
  // Copies may be destroyed while they lie in the pool, so dead references are dropped until a
  // live one turns up. With A and B stored and B destroyed, B is popped and A is returned.
  while (!entry.Instances.empty()) {
    const auto instance = entry.Instances.back();
    entry.Instances.pop_back();
    if (instance) return instance.Get();
  }
  return entry.Prototype->Instantiate();
}

void GameObjectCache::PutBackInstance(std::string_view path, SceneObject& copy) {
  if (!IsLoaded(path)) {
    engine::log::Error("No entry for {} Unknown instance pool", path);
    return;
  }
  m_entries.find(path)->second->Instances.emplace_back(&copy);
}
