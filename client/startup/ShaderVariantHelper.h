#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/kernel/Cog.h"
#include "client/startup/ShaderVariantCollection.h"
#include "engine/core/Find.h"

namespace WylApp {

// Keeps compiled shader variant collections, by asset path, so that a restart of the client need not compile them
// again.
class ShaderVariantHelper : public WylCommon::Cog<ShaderVariantHelper> {
 public:
  using Collection = engine::Held<ShaderVariantCollection>;

  void TrackShaderCollection(const std::string& path, const Collection& collection) {
    mapShaderCollections[path] = collection;
  }
  bool IsCollectionTracked(std::string_view path) const { return mapShaderCollections.contains(path); }
  Collection GetTrackedCollectionAsset(std::string_view path) const {  // null if not compiled yet
    return engine::FindByKey(mapShaderCollections, path);
  }

 private:
  std::map<std::string, Collection, std::less<>> mapShaderCollections;
};

}  // namespace WylApp
