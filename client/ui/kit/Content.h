#pragma once

#include <string>
#include <utility>

#include "client/ui/kit/GameObjectCache.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

// A part of a large scene that exists only while it is in view. Its object comes from a cache that many parts share,
// and returns to that cache.
class Content {
 public:
  Content(std::string id, GameObjectCache& cache, bool loadAsync, engine::Value customData = {})
      : Id(std::move(id)), CustomData(std::move(customData)), m_cache(cache), m_loadAsync(loadAsync) {}

  const std::string Id;
  engine::Value CustomData;
  std::string PrefabPath;

  // Where the owner of this content places the object.
  bool IsWorldPosition = false;
  engine::Vector3 Position{0}, Scale{1};

  bool IsLoaded() const { return m_instance != nullptr; }
  engine::SceneObject* Instance() const { return m_instance.Get(); }
  engine::SceneObject* Load();  // takes an object from the cache; null until the template is loaded, so call it again
  void Destroy();

 private:
  GameObjectCache& m_cache;
  const bool m_loadAsync;
  engine::Ref<engine::SceneObject> m_instance;
};

// Pass this as `CustomData` if the scene must not be shown without the content.
struct RenderCriticalContentData {};

// Records which template a copy was made from.
class PooledObject : public engine::Component {
 public:
  std::string prefabPath;

  static void describe(auto& type) { Fields<&PooledObject::prefabPath>(type); }
};
