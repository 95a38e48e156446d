#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/scene/SceneObject.h"

namespace WylGameplay {

// The templates of one battle by their names, each of which is loaded once.
class AssetCache {
 public:
  AssetCache() = default;
  AssetCache(const AssetCache&) = delete;
  AssetCache& operator=(const AssetCache&) = delete;
  ~AssetCache() { dispose(); }

  engine::SceneObject* get(std::string_view path);  // null, and no second try, for one that there is not
  void dispose();                                   // at the end of the battle

 private:
  std::unordered_map<std::string, engine::Ref<engine::SceneObject>> m_cache;
};

}  // namespace WylGameplay
