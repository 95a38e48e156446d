/*
 * Keeps the bundles that packs register, and loads them with coroutines. Register fills one table
 * by id and one by asset path, and lookups convert their keys to lower case to match. LoadBundle
 * turns an id into an ordered list for _LoadBundles, which hands the bundles to LoadOne; there the
 * driver and the compression flags select on-demand delivery, LoadInPlace or Request. These report
 * back through the shared AssetBundleInfo, whose bundle, retries and isLoading fields steer the
 * next pass. Entries are not removed while the manager lives, so routines can keep plain pointers
 * to them across frames.
 */
#include "client/assets/AssetBundleManager.h"

#include <algorithm>
#include <filesystem>
#include <ranges>

#include "client/assets/Assets.h"
#include "client/assets/CoreAssets.h"
#include "client/assets/download/Download.h"
#include "client/assets/ODRLink.h"
#include "client/assets/vfs/Manager.h"
#include "client/core/data/Dot.h"
#include "client/core/data/Hash.h"
#include "client/core/data/Serialization.h"
#include "engine/assets/BundleCache.h"
#include "engine/core/Find.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux {

using engine::AssetBundle;
using RoutineHandle = Coroutines::RoutineHandle;
using Routine = Coroutines::Routine;

// The Ref is checked on each call because it becomes empty when the component is destroyed. The
// next call then adds a new manager, which knows no bundles.
AssetBundleManager& AssetBundleManager::Instance() {
  static engine::Ref<AssetBundleManager> instance;
  if (!instance) instance = CoreAssets::Instance().Owner().Add<AssetBundleManager>();
  return *instance;
}

// ---- Registration and lookup

std::string AssetBundleManager::PathName(std::string_view path) {
  std::string name = engine::ToLower(path);
  std::ranges::replace(name, '\\', '/');
  return name;
}

std::string AssetBundleManager::AssetName(std::string_view path) {
  return std::to_string(Hash::StringHash(PathName(path)));
}

void AssetBundleManager::Register(const std::string& name, std::string url, const engine::Json& entry,
                                  FileSystem::Driver* driver) {
  auto info = std::make_unique<AssetBundleInfo>();
  if (!Serialization::Deserialize(entry, *info)) {
    return Debug::LogError("[AssetBundleDriver] Failed to deserialize bundle data: {0}", entry);
  }
  // Ids are compared in lower case, so "uI" is refused after "Ui". The refused entry is freed on
  // return, before the path table or _bundles could refer to it.
  const auto [found, isNew] = _byId.try_emplace(engine::ToLower(name), info.get());
  if (!isNew) {
    return Debug::LogError("[AssetBundleDriver] Failed to mount assetbundle {0}: Already mounted.  driver: {1}", name,
                           driver);
  }
  info->id = name;
  info->url = std::move(url);
  info->driver = driver;
  info->dependencies = Dot::StringList("deps", entry);
  // The query makes the URL differ for each version of the bundle: hash 7 and size 0 add
  // "?hash=7&size=0".
  if (info->url.starts_with("http")) {
    info->url += "?hash=" + std::to_string(info->hash) + "&size=" + std::to_string(info->size);
  }
  // If several bundles declare the same path, the one registered last is found, unlike with ids.
  for (const auto& [path, asset] : info->paths.Members()) _pathToAssetBundleInfo[PathName(path)] = info.get();
  _bundles.push_back(std::move(info));
}

std::string AssetBundleManager::GetSceneUrl(const std::string& sceneName) const {
  const std::string* url = engine::FindByKey(_scenes, sceneName);
  return url ? *url : "";
}

AssetBundleInfo* AssetBundleManager::GetBundleInfo(std::string_view id) const {
  return engine::FindByKey(_byId, engine::ToLower(id));
}

AssetBundleInfo* AssetBundleManager::GetBundleInfoCaseSensitve(std::string_view id) const {
  AssetBundleInfo* info = GetBundleInfo(id);
  return info && info->id == id ? info : nullptr;
}

AssetBundleInfo* AssetBundleManager::FindBundleInfo(std::string_view path) const {
  return engine::FindByKey(_pathToAssetBundleInfo, PathName(path));
}

bool AssetBundleManager::IsBundleLoaded(std::string_view id) const {
  const AssetBundleInfo* info = GetBundleInfo(id);
  return info && info->isLoaded();
}

// ---- Assets of bundles

const AssetBundleInfo* AssetBundleManager::FindLoadedBundle(std::string_view path) const {
  const AssetBundleInfo* info = FindBundleInfo(path);
  if (info && !info->isLoaded()) {
    Debug::LogWarning("[AssetBundleDriver] Sync load failed for path:{0} because bundle {1} is not loaded!", path,
                      info->id);
  }
  // A bundle without a file counts as loaded but has a null `bundle`. Callers dereference that
  // pointer, so they must get null instead of the info.
  return info && info->bundle ? info : nullptr;
}

// With the entry "ui/star": "a", the path "UI\Star" gives "a". A null entry selects the hashed
// default name. The path is lowered before the lookup, so the keys of `paths` must be in lower
// case.
std::string AssetBundleManager::NameInBundle(const AssetBundleInfo& info, std::string_view path) {
  const engine::Json& name = info.paths[PathName(path)];
  return name.IsNull() ? AssetName(path) : engine::Printable(name).ToText();
}

// Compares plain text, not folders: "ui/st" finds "ui/star". An asset that two loaded bundles
// declare is returned twice. The views point to existing keys, so the path tables must outlive the
// result.
std::vector<std::pair<const AssetBundleInfo*, std::string_view>> AssetBundleManager::FindAll(
    std::string_view path) const {
  const std::string prefix = PathName(path);
  std::vector<std::pair<const AssetBundleInfo*, std::string_view>> found;
  for (const auto& info : _bundles) {
    if (!info->bundle) continue;
    for (const auto& [key, asset] : info->paths.Members()) {
      if (key.starts_with(prefix)) found.emplace_back(info.get(), key);
    }
  }
  return found;
}

// Assets that ship with the game don't wait for the table of on-demand packs, which may be unreachable.
Routine AssetBundleManager::LoadBundleOf(std::string path) {
  const bool isKnown = FindBundleInfo(path) || !engine::resources::Content().UrlOf<engine::Object>(path).empty();
  if (!isKnown && ODRLink::Instance()) co_await ODRLink::Instance()->InitializedAndLoaded();
  // Looked up again, because the bundle may have been registered during the wait above.
  const AssetBundleInfo* info = FindBundleInfo(path);
  const RoutineHandle loading = info ? LoadBundle(info->id) : RoutineHandle();
  if (loading) co_await engine::Ended(loading);
}

// ---- Loading bundles

RoutineHandle AssetBundleManager::LoadBundle(std::string_view id) {
  // An unknown id and a bundle that is already loaded both lead to an empty list, and so to an
  // empty handle.
  AssetBundleInfo* info = GetBundleInfo(id);
  Infos list = info ? GatherBundleLoadList(*info) : Infos();
  return list.empty() ? RoutineHandle() : Coroutines::Run(_LoadBundles(std::move(list)));
}

RoutineHandle AssetBundleManager::Automount(std::string_view id) {
  const AssetBundleInfo* info = GetBundleInfoCaseSensitve(id);
  return info && info->mount == MountMode::Auto ? LoadBundle(id) : RoutineHandle();
}

Routine AssetBundleManager::AutomountAllBundles() {
  const std::size_t count = _bundles.size();  // bundles registered later are loaded with their packs
  // Uses an index because a bundle registered during the wait can make the vector reallocate,
  // which would invalidate iterators.
  for (std::size_t i = 0; i < count; ++i) {
    const RoutineHandle loading = _bundles[i]->isLoaded() ? RoutineHandle() : Automount(_bundles[i]->id);
    if (loading) co_await engine::Ended(loading);
  }
}

// Unloading empties the Ref in the info, so isLoaded turns false and the next LoadAsync loads the
// bundle again.
void AssetBundleManager::UnloadDynamicAssetBundles() {
  for (const auto& info : _bundles) {
    if (info->mount != MountMode::Auto && info->bundle) info->bundle->Unload(/*destroysAssets=*/true);
  }
}

// A bundle that is needed twice keeps its first, earlier place, so it still comes before
// everything that needs it.
static void AddOnce(AssetBundleInfo* info, std::vector<AssetBundleInfo*>& list) {
  if (!info->isLoaded() && !engine::Contains(list, info)) list.push_back(info);
}

// Returns the bundles to load for `info`, in order: dependencies, parents, then the bundle itself.
AssetBundleManager::Infos AssetBundleManager::GatherBundleLoadList(AssetBundleInfo& info) const {
  Infos chain{&info};
  // Climbs to the first ancestor that has a manifest or no parent. No bundle below that one has a
  // manifest, so gathering the dependencies of the chain's last member is enough.
  while (chain.back()->manifest.empty() && !chain.back()->parent.empty()) {
    AssetBundleInfo* parent = GetBundleInfo(chain.back()->parent);
    if (!parent) {
      Debug::LogError("[AssetBundleDriver] Fatal Error: Cant find parent bundle info for parent {0}",
                      chain.back()->parent);
      // The bundle can't be used without its parent. If it is the one that was asked for, the
      // chain is now empty and nothing is loaded.
      chain.pop_back();
      break;
    }
    if (engine::Contains(chain, parent)) break;  // circular parents
    chain.push_back(parent);
  }
  Infos list;
  if (!chain.empty()) AddDependencies(*chain.back(), list);
  for (AssetBundleInfo* each : std::views::reverse(chain)) AddOnce(each, list);
  return list;
}

// Does not look up the dependencies of the dependencies. The two lists must therefore name the
// indirect ones as well, each before the bundles that need it.
void AssetBundleManager::AddDependencies(const AssetBundleInfo& info, Infos& list) const {
  if (info.manifest.empty()) return;
  const std::vector<std::string>* manifest = Assets::GetBundleDependencies(info.id);
  if (!manifest) return Debug::LogWarning("[AssetBundleDriver] {0} bundle dependencies returned null", info.id);
  for (const auto* names : {manifest, &info.dependencies}) {
    for (const std::string& name : *names) {
      // Drops folder and extension: "build/Common.bundle" becomes "Common". The stem ends at the
      // last dot, so a bare "ui.v2" would be looked up as "ui".
      const std::string id = std::filesystem::path(name).stem();
      if (AssetBundleInfo* needed = GetBundleInfo(id)) {
        AddOnce(needed, list);
      } else {
        Debug::LogWarning(
            "[AssetBundleDriver] Bundle {0} has a dependent bundles {1} which has no bundle info! May not "
            "have all dependencies loaded",
            info.id, id);
      }
    }
  }
}

// Goes through the list until everything is loaded. After a server error, a bundle is tried again in the next pass.
Routine AssetBundleManager::_LoadBundles(Infos list) {
  // Tells a new error from an old one. A routine that was running when the error occurred stops
  // after its current bundle. One started later still makes a full pass over its list, and then
  // waits below like the others.
  const bool hadFatalError = _fatalLoadError;
  while (!std::ranges::all_of(list, &AssetBundleInfo::isLoaded)) {
    for (AssetBundleInfo* info : list) {
      if (info->isLoaded()) continue;
      // Tests and sets the flag in one step, so a bundle in two lists is not requested twice at
      // the same time. The routine that skips it looks again in its next pass.
      if (std::exchange(info->isLoading, true)) continue;  // another routine is loading it
      co_await LoadOne(info);
      // Must be cleared after a failure, too, or no routine would try the bundle again.
      info->isLoading = false;
      if (_fatalLoadError && !hadFatalError) break;
    }
    // Without this wait, a pass in which other routines hold all the missing bundles would repeat
    // forever within one frame.
    co_await engine::NextFrame();
    while (_fatalLoadError) co_await engine::NextFrame();
  }
}

static bool IsOnDemand(const AssetBundleInfo& info) { return info.driver && info.driver->Name() == "odr"; }

// If on-demand delivery fails, the bundle's URL is tried in the same pass. Both count in
// `retries`: with a remote driver, two passes of failed requests bring it to 4, and the on-demand
// failure in the third makes it 5, which is fatal.
Routine AssetBundleManager::LoadOne(AssetBundleInfo* info) {
  if (IsOnDemand(*info)) {
    co_await LoadOnDemand(info);
    if (info->isLoaded()) co_return;
    if (++info->retries == kMaxRemoteRetries) {
      FatalLoadError(*info, "ODRManager failed to load: " + info->id);
      co_return;
    }
  }
  if (info->uncompressed || info->lz4compressed) {
    co_await LoadInPlace(info);
  } else {
    co_await Request(info);
  }
}

Routine AssetBundleManager::LoadOnDemand(AssetBundleInfo* info) {
  if (!ODRLink::Instance()) {
    Debug::LogError(
        "ODRManager has not been initialized and registered with Zentro.Hub yet!  Can't use it for "
        "AssetBundle: " +
        info->id);
    co_return;
  }
  // Only stores the result. LoadOne decides from isLoaded whether the attempt failed.
  const auto onLoaded = [info](AssetBundle* bundle) {
    info->bundle = bundle;
    if (!bundle) engine::log::Warning("Cannot load the bundle {} on demand", info->id);
  };
  co_await ODRLink::Instance()->LoadAssetBundle(info->id, onLoaded);
}

// There are no retries here: the first failure is fatal, even if the driver is remote.
Routine AssetBundleManager::LoadInPlace(AssetBundleInfo* info) {
  const auto onLoaded = [info](const std::string&, AssetBundle* bundle) { info->bundle = bundle; };
  const RoutineHandle loading = Download::Instance().LoadUncompressedAssetBundle(info->url, onLoaded);
  co_await engine::Ended(loading);
  if (!info->isLoaded()) FatalLoadError(*info, "Bundle " + info->url + " failed to load!");
}

// Local files bypass the cache. A copy would be useless, and hide changes to the file.
static std::shared_ptr<engine::WebRequest> Send(const AssetBundleInfo& info) {
  if (info.url.starts_with("http")) return engine::bundle_cache::Load(info.url, std::to_string(info.hash));
  return engine::WebRequest::Send({.url = info.url, .asset = engine::AssetKind::Find(typeid(AssetBundle))});
}

// A failed request is tried again only for a remote driver, up to the fifth failure. A response
// that is not a bundle is fatal at once, because the server did answer.
Routine AssetBundleManager::Request(AssetBundleInfo* info) {
  const std::shared_ptr<engine::WebRequest> request = Send(*info);
  co_await engine::Done(request);
  if (request->IsOk()) {
    info->bundle = request->Make<AssetBundle>();
    if (!info->isLoaded()) {
      engine::bundle_cache::Delete(info->url, std::to_string(info->hash));  // so that the next start asks the server
      FatalLoadError(*info, "Bundle failed to load!");
    } else {
      info->bundle->SetName(info->id);
    }
  } else if (++info->retries == kMaxRemoteRetries || !info->driver || !info->driver->Remote()) {
    FatalLoadError(*info, request->Error());
  }
}

void AssetBundleManager::FatalLoadError(const AssetBundleInfo& info, std::string_view error) {
  engine::log::Error("[AssetBundleDriver] Something went VERY WRONG loading bundle: {}, Error: {}", info.id, error);
  // Each failure is logged, but only the first is reported to the file system. The flag is not
  // reset, so the routines waiting in _LoadBundles stay suspended.
  if (!std::exchange(_fatalLoadError, true)) FileSystem::Manager::FatalError(FileSystem::Error::DataDownloadFailed);
}

}  // namespace Hux
