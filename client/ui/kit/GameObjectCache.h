#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

// Lends copies of templates, and keeps those that come back for the next one who asks.
class GameObjectCache {
 public:
  void LoadPrototype(std::string_view path, bool async);  // once for each path
  bool IsLoaded(std::string_view path) const;
  engine::SceneObject* PickInstance(std::string_view path);  // the one that came back last; null before it is loaded
  void PutBackInstance(std::string_view path, engine::SceneObject& copy);

 private:
  struct Entry {
    engine::Held<engine::SceneObject> Prototype;  // null until it has come
    std::vector<engine::Ref<engine::SceneObject>> Instances;
  };
  std::map<std::string, std::shared_ptr<Entry>, std::less<>> m_entries;
};
