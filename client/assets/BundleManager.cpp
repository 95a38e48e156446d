/*
 * Reads the bundle manifest from the package, feeds its entries to a local and a remote download
 * queue, and keeps the loaded bundles for lookup by address. Begin sends the manifest request;
 * OnUpdate then polls the request and the queues and moves the state on until it is Done or Error.
 * A queue hands each finished bundle to the callback made in ResetQueues, which stores it in the
 * tracker of that name. Addresses share these trackers, so an address is known once the manifest
 * is read but yields an asset after its bundle has arrived.
 */
#include "client/assets/BundleManager.h"

#include <filesystem>
#include <set>

#include "client/core/runtime/HubLink.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "engine/assets/BundleCache.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Stream.h"
#include "engine/platform/Directories.h"
#include "engine/platform/Platform.h"

REGISTER_CLASS(BundleManager, engine::Component);

// Passed to each queue on its own, so the limit does not span the local and remote queues
// together.
static constexpr std::size_t kMaxParallelDownloads = 5;
static engine::Ref<BundleManager> bundleManager;

BundleManager* BundleManager::Instance() { return bundleManager.Get(); }

WylCommon::WylLogger& BundleManager::log() {
  static WylCommon::WylLogger& logger = WylCommon::WylLogger::GetLogger<BundleManager>();
  return logger;
}

// A second instance leaves the shared one in place. It gets no queues and stays in Waiting, so its
// OnUpdate has nothing to do unless Begin is called on it.
void BundleManager::OnCreate() {
  if (bundleManager) return;  // the first scene has been loaded again
  bundleManager = this;
  ResetQueues();
}

void BundleManager::ResetQueues() {
  _downloadQueues.clear();
  const auto toUrl = [this](const std::string& location) { return LocationToURL(location); };
  const auto onDownloaded = [this](const Hux::BundleManifestEntry& entry, engine::AssetBundle* bundle) {
    LoadTimeProfiler::SegBegin("BundleManager.RegisterDownload", entry.name);
    // `at` throws for an unknown name, so LoadManifest has to create the tracker before it queues
    // the entry.
    _bundleTrackers.at(entry.name)->bundle = bundle;
    LoadTimeProfiler::SegEnd("BundleManager.RegisterDownload", entry.name);
  };
  // GetDownloadQueue indexes by enum value, so the queues must be created in the order of
  // DownloadQueueType.
  for (int i = 0; i < static_cast<int>(DownloadQueueType::Count); ++i) {
    _downloadQueues.emplace_back(kMaxParallelDownloads, toUrl, onDownloaded);
  }
}

// ---- Downloads at startup

void BundleManager::Begin(const std::string& server) {
  if (_state != State::Waiting && _state != State::Error) return;
  // A queue can be started just once, so a retry needs new ones. The trackers are kept, which lets
  // LoadManifest skip bundles that are already loaded.
  ResetQueues();
  _remoteLocation = RemoteLocation(server);
  _webRequest = engine::WebRequest::Send({.url = engine::directories::RawFiles() + "/bundles.manifest"});
  _state = State::DownloadManifest;
}

// The bundles for "https://api-trial.example.com:443" are in the folder "trial" of the common store. Servers with other
// names store their own bundles.
std::string BundleManager::RemoteLocation(std::string server) {
  const std::size_t port = server.rfind(':');
  if (port != std::string::npos && port > 5) server.resize(port);  // otherwise the colon belongs to the scheme
  const std::size_t hyphen = server.find('-');
  const std::size_t dot = server.find('.');
  // A missing hyphen gives npos, which is greater than any dot position, so it lands here too, as
  // does a hyphen after the first dot.
  if (dot == std::string::npos || hyphen > dot) return server + ":8080/Android/";
  return DevBundleStoreAddress + server.substr(hyphen + 1, dot - hyphen - 1) + "/Android/";
}

std::string BundleManager::LocationToURL(const std::string& location) const {
  return location.starts_with("s3") ? _remoteLocation + location : location;
}

void BundleManager::OnUpdate() {
  // The queues are updated first, so that a bundle that finishes now already counts in the
  // combined state below.
  for (DownloadQueue& queue : _downloadQueues) queue.Update();
  if (_state == State::DownloadManifest && _webRequest->IsDone()) {
    // Clears the member, while the local pointer keeps the request alive for its text and error
    // message.
    const std::shared_ptr<engine::WebRequest> request = std::exchange(_webRequest, nullptr);
    if (!request->IsOk()) {
      log().Error("Unable to download manifest from {0}\nError: {1}", request->Url(), request->Error());
      return Fail();
    }
    if (!engine::Guarded("reading bundles.manifest",
                         [&] { _bundleManifest = engine::ReadRecordText<Hux::BundleManifest>(request->Text()); })) {
      return Fail();
    }
    LoadManifest();
    CleanupCache();
    _state = State::DownloadingQueues;
  }
  if (_state != State::DownloadingQueues) return;
  // Without Wi-Fi the remote queue is still waiting for the player's consent, which holds the
  // state at DownloadingQueues even when the local queue is done.
  _state = CombinedQueueState();
  if (_state == State::Error) Fail();
}

void BundleManager::LoadManifest() {
  for (const Hux::BundleManifestEntry& entry : _bundleManifest.bundles) {
    const bool isRemote = entry.location.starts_with("s3");
    std::shared_ptr<BundleTracker>& tracker = _bundleTrackers[entry.name];
    if (!tracker) tracker = std::make_shared<BundleTracker>();
    // On a retry, a bundle that arrived during the earlier attempt is not queued again.
    if (!tracker->bundle) {
      GetDownloadQueue(isRemote ? DownloadQueueType::Remote : DownloadQueueType::Local).AddDownload(entry);
    }
    // try_emplace keeps an existing entry: if "base" and then "season" list "hero", the address
    // stays with "base".
    for (const std::string& address : entry.addressables) _addressableRegistry.try_emplace(address, tracker);
  }
  GetDownloadQueue(DownloadQueueType::Local).BeginDownloading();
  if (IsWifiMode()) GetDownloadQueue(DownloadQueueType::Remote).BeginDownloading();
}

// Takes the part after the last slash: "s3/season.bundle" gives "season.bundle". Without a slash,
// npos + 1 wraps to 0 and the whole location is used.
static std::string NameInCache(const Hux::BundleManifestEntry& entry) {
  return entry.location.substr(entry.location.rfind('/') + 1);
}

bool BundleManager::IsCached(const Hux::BundleManifestEntry& entry) {
  return !engine::bundle_cache::Versions(NameInCache(entry)).empty();
}

// Deletes cached bundles that the manifest no longer lists. Failures are ignored.
void BundleManager::CleanupCache() const {
  std::set<std::string> currentNames;
  for (const Hux::BundleManifestEntry& entry : _bundleManifest.bundles) currentNames.insert(NameInCache(entry));
  std::error_code error;
  std::vector<std::filesystem::path> oldFolders;
  // Folders are collected first and deleted afterwards, because deleting while iterating could
  // affect what the iterator visits. If the directory can't be opened, the error code makes the
  // loop empty.
  for (const auto& folder : std::filesystem::directory_iterator(engine::bundle_cache::Directory(), error)) {
    if (folder.is_directory() && !currentNames.contains(folder.path().filename())) oldFolders.push_back(folder.path());
  }
  for (const std::filesystem::path& folder : oldFolders) std::filesystem::remove_all(folder, error);
}

// The first queue that isn't done decides, so an error of the remote queue shows up after the
// local queue is done.
BundleManager::State BundleManager::CombinedQueueState() const {
  for (const DownloadQueue& queue : _downloadQueues) {
    if (queue.GetState() == DownloadQueue::State::Error) return State::Error;
    if (queue.GetState() != DownloadQueue::State::Done) return State::DownloadingQueues;
  }
  return State::Done;
}

void BundleManager::Fail() {
  // Set before the listeners are notified, because Begin accepts a retry in this state but not
  // while downloading.
  _state = State::Error;
  log().Error("BundleManager is busted");
  engine::NotifyAll("BundleManager.OnFailed", OnFailed);
}

bool BundleManager::IsStartIncomplete() {
  return GetDownloadQueue(DownloadQueueType::Local).GetState() != DownloadQueue::State::Done ||
         ShouldWaitForRemoteAssets();
}

// Leaves the remote queue in Waiting, so that AcceptRemoteDownload can still start it later.
void BundleManager::CancelRemoteDownload() {
  StartRoutine([]() -> engine::Routine {
    co_await engine::Seconds(0.2f);
    engine::NotifyAll("BundleManager.OnDownloadRefused", OnDownloadRefused);
  });
}

bool BundleManager::IsWifiMode() {
  return engine::platform::GetReachability() == engine::platform::Reachability::LocalNetwork;
}

// Players who have no faction yet or are on the first island need only the assets that ship with the game.
bool BundleManager::ShouldWaitForRemoteAssets() {
  const Hux::HubLink* hub = Hux::HubLink::Instance();
  // Without a hub the answer is no. If IsOnFirstIsland isn't set, the player counts as having left
  // the island.
  return hub && !hub->LocalUserFaction().empty() && !(IsOnFirstIsland && IsOnFirstIsland());
}

// ---- Loading

const BundleManager::BundleTracker* BundleManager::FindTracker(const std::string& address) const {
  const auto found = engine::FindByKey(_addressableRegistry, address);
  if (found && !found->bundle) {
    log().Error("BundleManager.Load accessing {0} but bundle download hasn't finished", address);
  }
  return found.get();
}

engine::SceneObject* BundleManager::SpawnInstance(std::string_view address) {
  const engine::SceneObject* found = Load(address);
  return found ? found->Instantiate() : nullptr;
}

void BundleManager::UnloadAll() {
  if (!bundleManager) return;
  // The trackers stay registered, so these addresses still lead to their bundles and not to
  // shipped assets.
  for (const auto& [name, tracker] : bundleManager->_bundleTrackers) {
    if (tracker->bundle) tracker->bundle->Unload(/*destroysAssets=*/true);
  }
}

engine::Texture* BundleManager::LoadImageFile(const std::string& path) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(path, error)) return nullptr;
  // The initial 2 by 2 size doesn't matter, as decoding gives the texture the size of the picture.
  auto* texture = engine::MakeAsset<engine::Texture>(2, 2);
  texture->Decode(engine::ReadFile(path));
  return texture;
}
