#pragma once

#include <map>
#include <string>
#include <string_view>

#include "client/kernel/Cog.h"
#include "client/startup/ShaderVariantCollection.h"

namespace WylApp {

// Knows the collections of shader variants that have been compiled, by their asset path, for starts after the first.
class ShaderVariantHelper : public WylCommon::Cog<ShaderVariantHelper> {
 public:
  using Collection = engine::Held<ShaderVariantCollection>;

  void TrackShaderCollection(const std::string& path, const Collection& collection) {
    mapShaderCollections[path] = collection;
  }
  bool IsCollectionTracked(std::string_view path) const { return mapShaderCollections.contains(path); }
  Collection GetTrackedCollectionAsset(std::string_view path) const {  // absent: nobody has compiled it
    const auto found = mapShaderCollections.find(path);
    return found == mapShaderCollections.end() ? Collection() : found->second;
  }

 private:
  std::map<std::string, Collection, std::less<>> mapShaderCollections;
};

}  // namespace WylApp
