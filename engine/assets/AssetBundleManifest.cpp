#include "engine/assets/AssetBundleManifest.h"

#include "engine/core/Class.h"
#include "engine/core/Find.h"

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
      if (!Contains(all, next.Text())) all.emplace_back(next.Text());
    }
  }
  all.erase(all.begin());
  return all;
}

}  // namespace engine
