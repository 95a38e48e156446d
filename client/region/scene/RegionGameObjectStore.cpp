/*
 * Keeps the lookup from ids to scene objects, and notifies when Set changes it.
 */
#include "client/region/scene/RegionGameObjectStore.h"

#include "engine/core/Find.h"

void RegionGameObjectStore::Set(std::string_view id, engine::SceneObject* go) {
  auto& lookup = MutableState().lookup;
  const auto found = lookup.find(id);
  // Setting the same object again must not trigger a needless notification.
  if (found != lookup.end() && found->second.Get() == go) return;
  lookup.insert_or_assign(std::string(id), go);
  Notify();
}

engine::SceneObject* RegionGameObjectStore::Get(std::string_view id) const {
  return engine::FindByKey(GetState()->lookup, id);
}
