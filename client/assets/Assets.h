#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "client/assets/AssetBundleManager.h"
#include "client/assets/CoreAssets.h"
#include "client/core/data/Collections.h"
#include "client/core/runtime/Action.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Debug.h"
#include "engine/assets/Resources.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

namespace engine {
class Texture;
}
namespace Hux::FileSystem {
enum class Error;  // client/assets/vfs/Manager.h
}

namespace Hux {

// Loads assets by path for game code: from the bundles of the mounted packs, otherwise from the assets that ship with
// the game. Assets are reference-counted: the caller of each load must call `Unload`. For a component type, the
// template at the path is loaded. Main thread.
class Assets {
 public:
  using Routine = Coroutines::Routine;
  using RoutineHandle = Coroutines::RoutineHandle;

  // Returns null if there is no such asset. With `returnSurrogate`, a conspicuous cube replaces a missing template.
  template <class T>
  static T* Load(std::string_view path, bool returnSurrogate = false);
  // Loads all assets in a folder. Without `track`, newly loaded ones are not reference-counted.
  template <class T>
  static std::vector<T*> LoadAll(std::string_view path, bool track);
  // Does not block the game, and also loads the asset's bundle if necessary. Calls back exactly once: immediately if
  // the path is empty, otherwise later.
  template <class T>
  static RoutineHandle LoadAsync(std::string path, Action<T*> callback, bool track = true) {
    return Coroutines::Run(DoLoadAsync<T>(std::move(path), std::move(callback), track));
  }
  // Uses `Load` or `LoadAsync`, for callers whose choice depends on a setting.
  template <class T>
  static void LoadNowOrAsync(bool isAsync, const std::string& path, const Action<T*>& callback) {
    if (isAsync) {
      LoadAsync<T>(path, callback);
    } else {
      callback(Load<T>(path));
    }
  }
  // Loads the assets one after another. Missing ones are null.
  template <class T>
  static RoutineHandle LoadMultiAsync(std::vector<std::string> paths, Action<const std::vector<T*>&> callback) {
    return Coroutines::Run(DoLoadMultiAsync<T>(std::move(paths), std::move(callback)));
  }
  static bool Exists(std::string_view path);
  static bool IsLoaded(std::string_view path);  // whether it is already in memory
  // Releases one reference. Returns true if it was the last one.
  static bool Unload(std::string_view path);
  static bool Unload(const engine::Object* asset) { return CoreAssets::Instance().Unload(asset); }

  // Returns an asset that is already loaded, and adds a reference; null if it is not. `path` must be in lower case.
  static engine::Object* Find(const std::string& path) { return CoreAssets::Instance().Find(path); }
  static std::vector<Collections::Tuple<std::string, int>> GetUseCounts();
  static std::vector<std::string> GetLoadedAssets();

  // Calls back with each asset directly in `folder` that `LoadAsync` loads from a bundle. `folder` is case-sensitive.
  static void RegisterAssetLoadedCallback(const std::string& folder, const Action<engine::Object*>& callback);
  static void UnregisterAssetLoadedCallback(const std::string& folder, const Action<engine::Object*>& callback);

  // Frees assets that nothing refers to. If this is already running, returns the running operation.
  static std::shared_ptr<engine::Operation> UnloadUnusedAssets();
  static std::shared_ptr<engine::Operation> FlushAllAndUnload();
  static bool RequiresUnloadAssets() { return true; }  // whether textures are freed only by UnloadUnusedAssets

  // Returns a text file that ships with the game. If there is none, logs a warning and returns an empty string.
  static std::string LoadTextAssetFromResources(std::string_view path);
  static std::string AssetName(std::string_view path) { return AssetBundleManager::AssetName(path); }
  static engine::Texture* MissingTexture();

  // Converts the object to the requested type: itself, or one of its components.
  template <class T>
  static T* ReturnType(engine::Object* object) {
    if (T* result = dynamic_cast<T*>(object)) return result;
    const auto* tree = dynamic_cast<engine::SceneObject*>(object);
    if constexpr (std::is_base_of_v<engine::Component, T>) return tree ? tree->Get<T>() : nullptr;
    return nullptr;
  }

  // ---- Start-up
  struct Options {
    Action<FileSystem::Error> OnError;      // called for each fatal file system error; start-up then never finishes
    std::vector<std::string> bundles = {};  // ids of bundles to load in addition to those with MountMode::Auto
  };
  // Mounts the packs that "packs.txt" lists, and loads their bundles with MountMode::Auto. Returns an empty handle if
  // start-up is already running or done.
  static RoutineHandle Initialize(Options options);
  static bool IsInitialized();
  // Loads all packs that the table at `url` lists, with `prefix` in front of their paths. Retries forever if the table
  // is missing.
  static RoutineHandle LoadPacks(std::string url, std::string prefix);
  static RoutineHandle LoadPack(const std::string& name, const std::string& basePath);
  // Like LoadPacks, but for on-demand packs, and only logs an error if the table is missing.
  static RoutineHandle LoadOdrPacks(std::string url, std::string prefix);
  static RoutineHandle LoadOdrPack(const std::string& name, const std::string& basePath);  // a single on-demand pack
  // Returns all bundles that a bundle depends on, according to the manifests of the packs; null if none lists it.
  static const std::vector<std::string>* GetBundleDependencies(std::string_view bundle);
  static void AddScene(const std::string& sceneName);
  static const std::vector<std::string>& Scenes();

  // ---- Scenes
  using OnReady = Action<const std::string&>;  // receives the scene's name
  // Waits until no other scene is loading, then replaces the current scenes with one that ships with the game or
  // belongs to a pack. With `fnOnReady`, the new scene stays hidden until `allowActivation` of `LoadLevelOperation` is
  // set. Does nothing if the new scene is already the current one.
  static RoutineHandle LoadLevel(std::string sceneName, OnReady fnOnReady = {});
  static RoutineHandle ForceLoadLevel(std::string sceneName, OnReady fnOnReady = {});  // reloads the current scene, too
  static RoutineHandle LoadLevelAdditive(std::string sceneName, OnReady fnOnReady = {});  // keeps the current scenes
  static RoutineHandle ForceLoadLevelAdditive(std::string sceneName);
  static std::shared_ptr<engine::World::Loading> LoadLevelOperation();  // the latest; null if there was none
  static const std::string& CurrentScene();
  static bool IsLoadingScene();

 private:
  template <class T>
  using Kind = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::SceneObject, T>;

  template <class T>
  static Routine DoLoadAsync(std::string path, Action<T*> callback, bool track);
  template <class T>
  static Routine DoLoadMultiAsync(std::vector<std::string> paths, Action<const std::vector<T*>&> callback);

  static void Track(std::string_view path, engine::Object* asset, AssetSource source);
  static void NotifyFolder(std::string_view path, engine::Object* asset);
  static engine::SceneObject* MissingObject();
};

template <class T>
T* Assets::Load(std::string_view path, bool returnSurrogate) {
  if (path.empty()) {
    Debug::LogError("[CoreAssets::Load] sent empty/null path!");
    return nullptr;
  }
  if (engine::Object* tracked = Find(engine::ToLower(path))) return ReturnType<T>(tracked);
  AssetSource source = AssetSource::Bundle;
  engine::Object* asset = AssetBundleManager::Instance().Load<Kind<T>>(path);
  if (!asset) {
    source = AssetSource::Resources;
    asset = returnSurrogate ? engine::resources::Find<Kind<T>>(path) : engine::resources::Load<Kind<T>>(path);
  }
  if (!asset && !returnSurrogate) Debug::LogError("[CoreAssets] Can't find: ", path);
  Track(path, asset, source);
  return ReturnType<T>(asset || !returnSurrogate ? asset : MissingObject());
}

template <class T>
std::vector<T*> Assets::LoadAll(std::string_view path, bool track) {
  std::vector<T*> assets;
  const auto add = [&](const auto& found, AssetSource source) {
    for (engine::Object* asset : found) {
      const std::string key = engine::ToLower(path) + "/" + engine::ToLower(asset->Name());
      T* typedAsset = ReturnType<T>(Find(key));
      if (!typedAsset && track) Track(key, asset, source);
      if (!typedAsset) typedAsset = ReturnType<T>(asset);
      if (typedAsset) assets.push_back(typedAsset);
    }
  };
  add(engine::resources::LoadAll<Kind<T>>(path), AssetSource::Resources);
  add(AssetBundleManager::Instance().LoadAll<Kind<T>>(path), AssetSource::Bundle);
  return assets;
}

template <class T>
Assets::Routine Assets::DoLoadAsync(std::string path, Action<T*> callback, bool track) {
  engine::Held<Kind<T>> asset;
  if (!path.empty()) {
    AssetSource source = AssetSource::Bundle;
    const auto onLoaded = [&asset](Kind<T>* found) { asset = found; };
    co_await AssetBundleManager::Instance().DoLoadAsync<Kind<T>>(path, onLoaded);
    if (asset) {
      NotifyFolder(path, asset.Get());
    } else {
      source = AssetSource::Resources;
      const auto loading = engine::resources::LoadAsync<Kind<T>>(path);
      co_await engine::Done(loading);
      asset = loading->Get();
    }
    if (track) Track(path, asset.Get(), source);
  }
  if (callback) callback(ReturnType<T>(asset.Get()));
}

template <class T>
Assets::Routine Assets::DoLoadMultiAsync(std::vector<std::string> paths, Action<const std::vector<T*>&> callback) {
  std::vector<engine::Ref<T>> assets;
  const auto onLoaded = [&assets](T* asset) { assets.emplace_back(asset); };
  for (const std::string& path : paths) co_await DoLoadAsync<T>(path, onLoaded, /*track=*/true);
  std::vector<T*> found;
  for (const engine::Ref<T>& asset : assets) found.push_back(asset.Get());
  if (callback) callback(found);
}

}  // namespace Hux
