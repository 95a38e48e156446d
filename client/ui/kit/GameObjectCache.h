#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

// A pool of copies of templates. Returned copies are kept and reused.
class GameObjectCache {
 public:
  void LoadPrototype(std::string_view path, bool async);  // does nothing if `path` is known already
  bool IsLoaded(std::string_view path) const;
  engine::SceneObject* PickInstance(std::string_view path);  // the last returned copy, or a new one; null until loaded
  void PutBackInstance(std::string_view path, engine::SceneObject& copy);

 private:
  struct Entry {
    engine::Held<engine::SceneObject> Prototype;  // null until loaded
    std::vector<engine::Ref<engine::SceneObject>> Instances;
  };
  std::map<std::string, std::shared_ptr<Entry>, std::less<>> m_entries;
};
