#include "engine/assets/AssetBundleManifest.h"

#include <algorithm>

#include "engine/core/Class.h"

namespace engine {

REGISTER_CLASS(AssetBundleManifest, Asset);

std::vector<std::string> AssetBundleManifest::Bundles() const {
  std::vector<std::string> names;
  for (const auto& [name, dependencies] : bundles_.Members()) names.emplace_back(name);
  return names;
}

std::vector<std::string> AssetBundleManifest::Dependencies(std::string_view bundle) const {
  std::vector<std::string> all{std::string(bundle)};
  for (std::size_t i = 0; i < all.size(); ++i) {
    for (const Json& next : bundles_[all[i]].Items()) {
      if (std::ranges::find(all, next.Text()) == all.end()) all.emplace_back(next.Text());
    }
  }
  all.erase(all.begin());
  return all;
}

}  // namespace engine
