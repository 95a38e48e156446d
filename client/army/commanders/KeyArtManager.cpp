/*
 * Keeps a map from tag to picture, filled from the login data when the hub connects the manager,
 * and serves lookups, loading and unloading from it. Everything goes through GetAsset, so an
 * unknown tag is handled alike: lookups come back empty, loading reports failure and unloading
 * does nothing.
 */
#include "client/army/commanders/KeyArtManager.h"

#include <vector>

#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"

using Log = WylCommon::WylLogger;

KeyArtManager& KeyArtManager::Instance() {
  static KeyArtManager offline;  // has no pictures
  auto* manager = Hux::Zentro::Hub::Find<KeyArtManager>();
  return manager ? *manager : offline;
}

void KeyArtManager::Connect() {
  Log::GetLogger<KeyArtManager>().Debug("Connect KEYART");
  const auto* login = Hux::Zentro::Hub::Find<Hux::Zentro::LoginManager>();
  const engine::Json assets = login ? login->LoginData()["keyart"]["assets"] : engine::Json();
  for (KAAsset& asset : engine::ReadRecord<std::vector<KAAsset>>(assets)) {
    // The tag is copied first because the asset is moved in the same call. Moving its own tag out
    // would leave the stored asset with an empty one.
    std::string tag = asset.tag;
    // If a tag is listed twice, the later entry replaces the earlier one.
    m_assetPaths.insert_or_assign(std::move(tag), std::move(asset));
  }
  // Runs last, so the map is filled before the base class finishes connecting.
  ReadySubSystem::Connect();
}

const KeyArtManager::KAAsset* KeyArtManager::GetAsset(std::string_view tag) const {
  return tag.empty() ? nullptr : engine::FindByKey(m_assetPaths, tag);
}

std::string KeyArtManager::GetPath(std::string_view tag) const {
  const KAAsset* asset = GetAsset(tag);
  return asset ? asset->path : std::string();
}

Hux::Coroutines::RoutineHandle KeyArtManager::LoadImage(std::string_view tag, const ImageUtils::Widget& texture,
                                                        const ImageUtils::Loaded& callback) const {
  if (const KAAsset* asset = GetAsset(tag)) {
    return ImageUtils::LoadCachedImageFromURL(asset->path, asset->url, texture, callback);
  }
  Log::GetLogger<KeyArtManager>().Warn("Couldn't find asset for tag {}", tag);
  // The callback runs before LoadImage returns, so a caller hears of an unknown tag the same way
  // as of a failed load.
  if (callback) callback(false, nullptr);
  return {};
}

void KeyArtManager::UnloadImage(std::string_view tag, const ImageUtils::Widget& texture) const {
  if (const KAAsset* asset = GetAsset(tag)) ImageUtils::Unload(asset->path, texture);
}
