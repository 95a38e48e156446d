#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/core/runtime/Coroutines.h"
#include "engine/assets/AssetBundle.h"
#include "engine/core/Json.h"

namespace Hux::FileSystem {
class Driver;
}

namespace Hux {

enum class MountMode { None, Auto };  // None: loaded when an asset is needed; Auto: loaded with its pack

// A bundle that a pack declares. The described fields come from the pack's table of contents.
struct AssetBundleInfo {
  engine::Ref<engine::AssetBundle> bundle;
  std::string url;
  std::string id;
  FileSystem::Driver* driver = nullptr;  // driver that found the file

  bool uncompressed = false;
  bool lz4compressed = false;
  engine::Json paths;  // maps lower-case asset paths to their names in the bundle
  std::int32_t hash = 0;
  std::string parent;
  std::int64_t size = 0;
  MountMode mount = MountMode::None;
  bool nobundle = false;  // the bundle has no file
  engine::Json resources;
  std::string manifest;  // name of the manifest that lists the dependencies; empty: only the parent's are loaded
  std::string file;
  std::string directory;

  std::vector<std::string> dependencies;  // dependencies that the manifest does not list
  int retries = 0;                        // failed attempts to load it
  bool isLoading = false;

  bool isLoaded() const { return nobundle || bundle; }

  static void describe(auto& type) {
    Fields<&AssetBundleInfo::uncompressed, &AssetBundleInfo::lz4compressed, &AssetBundleInfo::paths,
           &AssetBundleInfo::hash, &AssetBundleInfo::parent, &AssetBundleInfo::size, &AssetBundleInfo::mount,
           &AssetBundleInfo::nobundle, &AssetBundleInfo::resources, &AssetBundleInfo::manifest, &AssetBundleInfo::file,
           &AssetBundleInfo::directory>(type);
  }
};

// All asset bundles of the mounted packs, by id and by asset path. Bundles are loaded one at a time, after their
// dependencies. If one can't be loaded, all loading stops, and routines that wait for a bundle never continue. Game
// code uses Hux::Assets instead. Main thread.
class AssetBundleManager : public engine::Component {
 public:
  using RoutineHandle = Coroutines::RoutineHandle;
  using Routine = Coroutines::Routine;

  static AssetBundleManager& Instance();

  // `entry` is the bundle's entry in the table of contents. If a name is registered twice, the first one counts.
  void Register(const std::string& name, std::string url, const engine::Json& entry, FileSystem::Driver* driver);
  void RegisterScene(const std::string& sceneName, std::string url) { _scenes[sceneName] = std::move(url); }
  std::string GetSceneUrl(const std::string& sceneName) const;  // empty if there is none

  // A returned handle is empty if there is nothing to load.
  RoutineHandle LoadBundle(std::string_view id);  // loads its dependencies, too
  RoutineHandle Automount(std::string_view id);   // like LoadBundle, but only if the mount mode is Auto
  Routine AutomountAllBundles();
  bool IsBundleLoaded(std::string_view id) const;
  void UnloadDynamicAssetBundles();  // unloads all bundles whose mount mode is not Auto, and their assets

  bool Exists(std::string_view path) const { return FindBundleInfo(path) != nullptr; }  // true even if not loaded
  // Returns null if no bundle has the asset, or if its bundle is not loaded.
  template <class T>
  T* Load(std::string_view path) {
    const AssetBundleInfo* info = FindLoadedBundle(path);
    return info ? LoadFrom<T>(*info, path) : nullptr;
  }
  // Returns all assets in loaded bundles whose paths start with `path`.
  template <class T>
  std::vector<T*> LoadAll(std::string_view path) {
    std::vector<T*> assets;
    for (const auto& [info, key] : FindAll(path)) {
      if (T* asset = LoadFrom<T>(*info, key)) assets.push_back(asset);
    }
    return assets;
  }
  // Passes the asset to the callback, or null if no bundle has it. Loads its bundle first if necessary.
  template <class T>
  RoutineHandle LoadAsync(std::string path, Action<T*> callback) {
    return Coroutines::Run(DoLoadAsync<T>(std::move(path), std::move(callback)));
  }
  template <class T>
  Routine DoLoadAsync(std::string path, Action<T*> callback) {
    co_await LoadBundleOf(path);
    const AssetBundleInfo* info = FindLoadedBundle(path);
    if (!info) {
      callback(nullptr);
      co_return;
    }
    const auto loading = info->bundle->LoadAsync<T>(NameInBundle(*info, path));
    co_await engine::Done(loading);
    callback(loading->Get());
  }

  static std::string PathName(std::string_view path);   // converts to lower case, with / between folders
  static std::string AssetName(std::string_view path);  // default name in a bundle: a hash of the path

 private:
  using Infos = std::vector<AssetBundleInfo*>;
  static constexpr int kMaxRemoteRetries = 5;

  AssetBundleInfo* GetBundleInfo(std::string_view id) const;  // ignores case
  AssetBundleInfo* GetBundleInfoCaseSensitve(std::string_view id) const;
  AssetBundleInfo* FindBundleInfo(std::string_view path) const;
  const AssetBundleInfo* FindLoadedBundle(std::string_view path) const;
  std::vector<std::pair<const AssetBundleInfo*, std::string_view>> FindAll(std::string_view path) const;
  template <class T>
  static T* LoadFrom(const AssetBundleInfo& info, std::string_view path) {
    return info.bundle->Find<T>(NameInBundle(info, path));
  }
  static std::string NameInBundle(const AssetBundleInfo& info, std::string_view path);

  Infos GatherBundleLoadList(AssetBundleInfo& info) const;
  void AddDependencies(const AssetBundleInfo& info, Infos& list) const;
  Routine LoadBundleOf(std::string path);
  Routine _LoadBundles(Infos list);
  Routine LoadOne(AssetBundleInfo* info);
  Routine LoadOnDemand(AssetBundleInfo* info);
  Routine LoadInPlace(AssetBundleInfo* info);
  Routine Request(AssetBundleInfo* info);
  void FatalLoadError(const AssetBundleInfo& info, std::string_view error);

  std::vector<std::unique_ptr<AssetBundleInfo>> _bundles;   // in the order of registration
  std::unordered_map<std::string, AssetBundleInfo*> _byId;  // in lower case
  std::unordered_map<std::string, AssetBundleInfo*> _pathToAssetBundleInfo;
  std::unordered_map<std::string, std::string> _scenes;  // URLs by scene name
  bool _fatalLoadError = false;
};

}  // namespace Hux
