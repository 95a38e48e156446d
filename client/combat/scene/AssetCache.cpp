/*
 * Loads a template on the first request for its path and keeps the result, even a null one, until
 * dispose unloads and forgets them all.
 */
#include "client/combat/scene/AssetCache.h"

#include "client/assets/BundleManager.h"

namespace WylGameplay {

engine::SceneObject* AssetCache::get(std::string_view path) {
  const auto [entry, isNew] = m_cache.try_emplace(std::string(path));
  if (isNew) entry->second = BundleManager::Load(path);
  return entry->second.Get();
}

void AssetCache::dispose() {
  for (const auto& [path, prefab] : m_cache) {
    if (prefab) Hux::Assets::Unload(prefab.Get());
  }
  m_cache.clear();
}

}  // namespace WylGameplay
