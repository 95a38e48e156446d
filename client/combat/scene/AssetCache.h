#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/scene/SceneObject.h"

namespace WylGameplay {

// Caches the templates of one battle by their paths.
class AssetCache {
 public:
  AssetCache() = default;
  AssetCache(const AssetCache&) = delete;
  AssetCache& operator=(const AssetCache&) = delete;
  ~AssetCache() { dispose(); }

  engine::SceneObject* get(std::string_view path);  // null if it cannot be loaded; does not try again
  void dispose();                                   // call at the end of the battle

 private:
  std::unordered_map<std::string, engine::Ref<engine::SceneObject>> m_cache;
};

}  // namespace WylGameplay
