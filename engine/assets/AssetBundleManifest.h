#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Json.h"

namespace engine {

// Which bundles each bundle depends on. It ships in a bundle of its own, as data/AssetBundleManifest.json:
//
//   { "AssetBundleManifest": { "bundles": { "battle": ["common", "effects"], "common": [] } } }
class AssetBundleManifest : public Asset {
 public:
  std::vector<std::string> Bundles() const;
  std::vector<std::string> Dependencies(std::string_view bundle) const;  // returns direct and indirect dependencies

  static void describe(auto& type) { Fields<&AssetBundleManifest::bundles_>(type); }

 private:
  Json bundles_;
};

}  // namespace engine
