/*
 * Counts the references to loaded assets by path. Add and Find each take a reference, and both
 * forms of Unload give one back through ReleaseReference, which drops the entry with the last one.
 */
#include "client/assets/CoreAssets.h"

#include <algorithm>

#include "engine/assets/AssetBundle.h"
#include "engine/core/Find.h"
#include "engine/scene/World.h"

namespace Hux {

REGISTER_CLASS(CoreAssets, engine::Component);

CoreAssets& CoreAssets::Instance() {
  static engine::Ref<CoreAssets> _this;
  // Creates the host again if the earlier component no longer exists.
  if (!_this) {
    engine::SceneObject* host = engine::SceneObject::Create("_Assets");
    host->hideFlags = 61;  // nonzero, so developer tools ignore the object
    host->KeepAcrossScenes();
    _this = host->Add<CoreAssets>();
  }
  return *_this;
}

void CoreAssets::Add(const std::string& path, engine::Object* asset, AssetSource source) {
  const auto [entry, isNew] = mLoadedAssets.try_emplace(path);
  // A living asset stays in place. If it is gone, the entry is refilled but keeps its count,
  // because earlier holders will still unload it.
  if (isNew || !entry->second.asset) entry->second = {path, asset, entry->second.refCount, source};
  ++entry->second.refCount;
}

engine::Object* CoreAssets::Find(const std::string& path) {
  Info* info = engine::FindByKey(mLoadedAssets, path);
  // An entry whose asset is gone counts as unknown, and its count is unchanged.
  if (!info || !info->asset) return nullptr;
  ++info->refCount;
  return info->asset.Get();
}

const CoreAssets::Info* CoreAssets::GetLoadedAsset(const std::string& path) const {
  return engine::FindByKey(mLoadedAssets, path);
}

bool CoreAssets::Unload(const engine::Object* asset) {
  // Null must match nothing, or it would find an entry whose asset is gone.
  const auto holds = [asset](const auto& entry) { return asset && entry.second.asset.Get() == asset; };
  return ReleaseReference(std::ranges::find_if(mLoadedAssets, holds));
}

bool CoreAssets::Unload(const std::string& name) { return ReleaseReference(mLoadedAssets.find(name)); }

bool CoreAssets::ReleaseReference(std::map<std::string, Info>::iterator entry) {
  if (entry == mLoadedAssets.end() || --entry->second.refCount > 0) return false;
  // Copied before the erase, which destroys the entry and its hold on the asset. The holder count
  // below relies on that hold being gone.
  const engine::Ref<engine::Object> asset = entry->second.asset;
  const AssetSource source = entry->second.source;
  mLoadedAssets.erase(entry);
  // Destroys only simple assets whose last holder is the engine's address table. The engine takes care of templates,
  // bundles, and assets in use.
  const bool isSingle = dynamic_cast<engine::Asset*>(asset.Get()) && !dynamic_cast<engine::AssetBundle*>(asset.Get());
  if (source == AssetSource::Resources && isSingle && asset->Holders() <= 1) engine::Destroy(asset);
  return true;
}

}  // namespace Hux
