#pragma once

#include <string>
#include <utility>

#include "client/ui/kit/GameObjectCache.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

// A piece of a large scene that is there only while it is in sight. Its copy comes from a cache that many pieces share,
// and goes back there.
class Content {
 public:
  Content(std::string id, GameObjectCache& cache, bool loadAsync, engine::Value customData = {})
      : Id(std::move(id)), CustomData(std::move(customData)), m_cache(cache), m_loadAsync(loadAsync) {}

  const std::string Id;
  engine::Value CustomData;
  std::string PrefabPath;

  // Where its user puts the copy.
  bool IsWorldPosition = false;
  engine::Vector3 Position{0}, Scale{1};

  bool IsLoaded() const { return m_instance != nullptr; }
  engine::SceneObject* Instance() const { return m_instance.Get(); }
  engine::SceneObject* Load();  // null while the template is on its way: ask again
  void Destroy();

 private:
  GameObjectCache& m_cache;
  const bool m_loadAsync;
  engine::Ref<engine::SceneObject> m_instance;
};

// Marks what a scene cannot be seen without.
struct RenderCriticalContentData {};

// Says on a copy which template it was made from.
class PooledObject : public engine::Component {
 public:
  std::string prefabPath;

  static void describe(auto& type) { Fields<&PooledObject::prefabPath>(type); }
};
