#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "client/assets/Assets.h"
#include "client/assets/BundleManifest.h"
#include "client/assets/DownloadQueue.h"
#include "client/core/runtime/Coroutines.h"
#include "client/kernel/WylLogger.h"
#include "engine/assets/AssetBundle.h"
#include "engine/core/Class.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

// Loads game assets by address: from the bundles listed in "bundles.manifest", otherwise from the assets that ship with
// the game. At startup it loads the bundles in the package and downloads those on the web: immediately over Wi-Fi,
// otherwise after the player has agreed. Main thread.
class BundleManager : public engine::Component {
 public:
  enum class State {
    Waiting,
    SetupPaths,
    DownloadManifest,
    LoadManifest,
    CleanupCache,
    DownloadingQueues,
    Done,
    Error
  };
  enum class DownloadQueueType { Local, Remote, Count };

  // Base URL of the bundles for servers that are named "https://api-NAME.example.com".
  static inline std::string DevBundleStoreAddress = "https://bundles.example.com/";

  static BundleManager* Instance();
  static bool Initialized() { return Instance() != nullptr; }

  // Returns the asset at an address. Logs an error and returns null if there is none, or if its bundle is not loaded
  // yet. Addresses ignore case. The path of an image file works too, but its case matters.
  template <class T = engine::SceneObject>
  static T* Load(std::string_view address);
  // Like `Load`, but without image files, and without blocking the game if the asset is in a bundle. Calls back exactly
  // once.
  template <class T = engine::SceneObject>
  static Hux::Coroutines::RoutineHandle LoadAsync(std::string_view address, Hux::Action<T*> callback) {
    return Hux::Coroutines::Run(LoadAsyncCo<T>(engine::ToLower(address), std::move(callback)));
  }

  static engine::SceneObject* BundleManagerSafeLoad(std::string_view name) { return Load(name); }
  engine::SceneObject* SpawnInstance(std::string_view address);  // adds a copy to the scene; null if there is none
  static void UnloadAll();                                       // unloads all bundles and their assets

  // Diagnostics of loaded assets. They do nothing, because assets are not recorded.
  void Diagnostic_NoteLoadedAsset(std::string_view /*address*/) {}
  void Diagnostic_ClearLoadedAssetTracks() {}
  engine::Object* Diagnostic_GetCachedAsset(std::string_view /*address*/) { return nullptr; }
  void PrintLoadedAssets() {}
  void PrintNeverLoadedAssets() {}

  // ---- Downloads at startup
  // Starts loading the bundles for this server. Call it once, and again only after an error, to load the missing ones.
  void Begin(const std::string& server = {});
  State GetState() const { return _state; }
  DownloadQueue& GetDownloadQueue(DownloadQueueType type) { return _downloadQueues[static_cast<std::size_t>(type)]; }
  std::string LocationToURL(const std::string& location) const;
  static std::string RemoteLocation(std::string server);  // URL of the bundles for a server
  void AcceptRemoteDownload() { GetDownloadQueue(DownloadQueueType::Remote).BeginDownloading(); }
  void CancelRemoteDownload();  // makes the game ask the player again

  static bool IsWifiMode();
  static bool IsCellularMode() { return !IsWifiMode(); }
  static bool IsCached(const Hux::BundleManifestEntry& entry);
  static bool ShouldWaitForRemoteAssets();  // whether the player already needs assets that do not ship with the game
  bool IsStartIncomplete();                 // whether a failed download keeps the game from starting

  // The startup code listens to these and informs the player.
  static inline Hux::Action<> OnFailed, OnDownloadRefused;
  // The startup code sets this: whether the player is on the first island.
  static inline std::function<bool()> IsOnFirstIsland;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  struct BundleTracker {
    engine::Held<engine::AssetBundle> bundle;  // null until loaded
  };

  void ResetQueues();
  void LoadManifest();
  void CleanupCache() const;
  State CombinedQueueState() const;
  void Fail();

  const BundleTracker* FindTracker(const std::string& address) const;  // null if no bundle has the asset
  static engine::Texture* LoadImageFile(const std::string& path);
  static WylCommon::WylLogger& log();
  template <class T>
  static engine::Routine LoadAsyncCo(std::string address, Hux::Action<T*> callback);

  State _state = State::Waiting;
  std::string _remoteLocation;
  std::shared_ptr<engine::WebRequest> _webRequest;
  Hux::BundleManifest _bundleManifest;
  std::vector<DownloadQueue> _downloadQueues;
  std::map<std::string, std::shared_ptr<BundleTracker>> _bundleTrackers;       // by bundle name
  std::map<std::string, std::shared_ptr<BundleTracker>> _addressableRegistry;  // by address
};

template <class T>
T* BundleManager::Load(std::string_view path) {
  const std::string address = engine::ToLower(path);
  BundleManager* manager = Instance();
  if (const BundleTracker* tracker = manager ? manager->FindTracker(address) : nullptr) {
    return tracker->bundle ? tracker->bundle->Find<T>(address) : nullptr;
  }
  if constexpr (std::is_base_of_v<T, engine::Texture>) {
    if (engine::Texture* image = LoadImageFile(std::string(path))) return image;
  }
  if (T* found = engine::resources::Find<T>(address)) return found;
  if (Hux::Assets::Exists(address)) return Hux::Assets::Load<T>(address);
  log().Error("BundleManager.Load couldn't find address " + address);
  return nullptr;
}

template <class T>
engine::Routine BundleManager::LoadAsyncCo(std::string address, Hux::Action<T*> callback) {
  BundleManager* manager = Instance();
  T* found = nullptr;
  if (const BundleTracker* tracker = manager ? manager->FindTracker(address) : nullptr) {
    if (tracker->bundle) {
      const auto loading = tracker->bundle->LoadAsync<T>(address);
      co_await Done(loading);
      found = loading->Get();
    }
  } else {
    found = engine::resources::Find<T>(address);
    if (!found && Hux::Assets::Exists(address)) {
      log().Error("BundleManager.LoadAsync found address {0} in Hux.Assets", address);
      found = Hux::Assets::Load<T>(address);
    } else if (!found) {
      log().Error("BundleManager.LoadAsync couldn't find address {0}", address);
    }
  }
  if (callback) callback(found);
}
