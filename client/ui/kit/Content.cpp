/*
 * Borrows an object from the shared cache, switches it on, and switches it off again before giving
 * it back.
 */
#include "client/ui/kit/Content.h"

REGISTER_CLASS(PooledObject, engine::Component);

engine::SceneObject* Content::Load() {
  if (m_instance) return m_instance.Get();
  if (!m_cache.IsLoaded(PrefabPath)) {
    m_cache.LoadPrototype(PrefabPath, m_loadAsync);
    // An asynchronous request ends here, so a later call must fetch the object; a synchronous one
    // ends here only if loading failed.
    if (m_loadAsync || !m_cache.IsLoaded(PrefabPath)) return nullptr;
  }
  m_instance = m_cache.PickInstance(PrefabPath);
  if (m_instance) m_instance->SetActive(true);
  return m_instance.Get();
}

void Content::Destroy() {
  if (!m_instance) return;
  m_instance->SetActive(false);
  m_cache.PutBackInstance(PrefabPath, *m_instance);
  m_instance = nullptr;
}
