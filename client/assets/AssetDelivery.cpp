/*
 * Chooses the source of a bundle by its address: URLs go through the engine's bundle cache, other
 * names are read from the raw files folder.
 */
#include "client/assets/AssetDelivery.h"

#include "engine/assets/AssetBundle.h"
#include "engine/assets/BundleCache.h"
#include "engine/platform/Directories.h"

static constexpr const char* kOnlyVersion = "1";  // constant, because a changed bundle gets a new name

std::shared_ptr<engine::WebRequest> AssetDelivery::RetrieveAssetBundle(const std::string& address) {
  if (address.starts_with("http")) return engine::bundle_cache::Load(address, kOnlyVersion);
  return engine::WebRequest::Send({.url = engine::directories::RawFiles() + "/" + address,
                                   .asset = engine::AssetKind::Find(typeid(engine::AssetBundle))});
}

// Must use the same version as the download, or the invalid entry would stay cached.
void AssetDelivery::Forget(const std::string& address) { engine::bundle_cache::Delete(address, kOnlyVersion); }
