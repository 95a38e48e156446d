// Access to on-demand bundles and files.

#include <filesystem>

#include "client/assets/AssetBundleManager.h"
#include "client/assets/download/EntryCopy.h"
#include "client/assets/vfs/OdrDriver.h"
#include "client/sdk/odr/ODRManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/PathInside.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

using Routine = ODRManager::Routine;

// ---- Bundles

std::string ODRManager::FormatAssetBundleName(std::string_view name) {
  // Without a slash, rfind returns npos, and npos + 1 wraps to 0, so nothing is removed.
  // "UI/Flags.assetbundle" becomes "flags". The extension is compared before the name is put in
  // lower case, so its case matters.
  name.remove_prefix(name.rfind('/') + 1);
  if (name.ends_with(AssetBundleFileExtension)) name.remove_suffix(AssetBundleFileExtension.size());
  return engine::ToLower(name);
}

ODRManager::AssetBundle* ODRManager::FindLoaded(const std::string& name) const {
  return engine::FindByKey(_loadedAssetBundles, name);
}

// Expects a formatted name. Bundles without a known WAD never enter the queue, which is why code
// that walks the queue can use the WAD without a null check.
void ODRManager::RequestAssetBundle(const std::string& name) {
  const bool isNeeded = GetWadForAssetBundle(name) && !FindLoaded(name) && !IsRequested(name) &&
                        !AssetBundleManager::Instance().IsBundleLoaded(name);
  if (isNeeded) _requestedAssetBundles.push_back(name);
}

bool ODRManager::IsRequested(const std::string& name) const { return engine::Contains(_requestedAssetBundles, name); }

// The callback gets null if the bundle can't be loaded. The parameters are passed by value because
// they must survive the frames in which this routine is suspended.
Routine ODRManager::LoadAssetBundle(std::string id, Action<AssetBundle*> callback) {
  // The wait is limited, so a missing TOC WAD only delays the bundle; loading goes on after the
  // warning.
  for (int i = 0; !_tocWadProcessed && i < MAX_ITERS_FOR_TOC_WAD_TO_LOAD; ++i) co_await engine::NextFrame();
  if (!_tocWadProcessed) {
    engine::log::Warning("LoadAssetBundle: after: {} iterations - TOC WAD failed to load",
                         MAX_ITERS_FOR_TOC_WAD_TO_LOAD);
  }
  const std::string name = FormatAssetBundleName(id);
  // Returns before any dependency is requested. Otherwise a dependency that can't be loaded would
  // be tried again with each call for the loaded bundle.
  if (AssetBundle* loaded = FindLoaded(name)) {
    if (callback) callback(loaded);
    co_return;
  }
  if (_odrManifest) {
    // Dependencies come first.
    for (const std::string& each : _odrManifest->GetFlattenedAssetBundleDependencies(name, /*addSelf=*/true)) {
      // Dependency names may carry a folder and an extension, while the queue and the loaded
      // bundles use formatted names.
      RequestAssetBundle(FormatAssetBundleName(each));
    }
  }
  // The name leaves the queue after success and after failure, so this loop ends in both cases. A
  // name that was never queued passes straight through.
  while (IsRequested(name)) {
    // All waiting routines share one processing routine. Whoever finds it finished starts it
    // again.
    if (!_processing.IsRunning()) _processing = StartRoutine(ProcessRequestedAssetBundles());
    co_await engine::NextFrame();
  }
  AssetBundle* bundle = FindLoaded(name);
  if (!bundle) engine::log::Error("ODRManager.LoadAssetBundle: returning null for: {}", name);
  if (callback) callback(bundle);
}

Routine ODRManager::LoadAllAssetsInDependencyOrder() {
  if (!HasManifestFor("LoadAllAssetsInDependencyOrder")) co_return;
  for (const WADManifest& wad : _odrManifest->WadManifests) {
    // The empty callback is allowed because LoadAssetBundle tests it before each call.
    for (const AssetBundleData& bundle : wad.AssetBundles) co_await LoadAssetBundle(bundle.Name, {});
  }
}

// Loads the requested bundles one by one, in order. Requests for bundles that can't be loaded are removed, too.
Routine ODRManager::ProcessRequestedAssetBundles() {
  while (!_requestedAssetBundles.empty()) {
    // Copied, because requests added during the waits below can move the elements. The name stays
    // in the queue while it is processed, so that IsRequested keeps its callers waiting.
    const std::string name = _requestedAssetBundles.front();
    WADManifest* wad = GetWadForAssetBundle(name);
    for (int openings = 0; openings < kMaxLoadAttempts && !FindLoaded(name); ++openings) {
      // A WAD that is complete on disk is not downloaded again, so a further attempt then only
      // reopens it. Passing the name leaves the WAD's other bundles unloaded.
      co_await DownloadAndOpenWad(wad, OpenArchiveOptions::LoadAssetBundles, name);
      co_await engine::NextFrame();
    }
    // Removed whatever the outcome; a broken bundle would otherwise block the queue and the
    // downloads that wait for HasRequests to become false.
    std::erase(_requestedAssetBundles, name);
  }
}

// ---- Files

std::string ODRManager::GetUrl(const std::string& path) {
  if (!_odrManifest) return "";
  if (path.ends_with(AssetBundleFileExtension)) {
    // The URL keeps the path as given and doesn't depend on whether the WAD has been downloaded.
    return GetWadForAssetBundle(FormatAssetBundleName(path)) ? std::string(FileSystem::OdrDriver::ODR_SCHEMA) + path
                                                             : "";
  }
  if (const RawDataMount* mount = _odrManifest->FindMount(path)) return mount->Url;
  const auto [wad, raw] = _odrManifest->FindRawFile(path);
  if (!wad) return "";
  // Uses the name from the manifest, since the path may lack the extension: "Season/Hero" finds
  // "Season/Hero.txt".
  if (!wad->DownloadedFile.empty()) return "jar:file://" + wad->DownloadedFile + "!/" + raw->Name;
  // The empty result means "not yet" here. A caller can ask again in later frames until the WAD
  // has arrived.
  BeginDownload(*wad);
  return "";
}

// Does not retry after a failure, because some callers ask in every frame.
void ODRManager::BeginDownload(WADManifest& wad) {
  const bool isComing = !_webRequestExtractors[wad.Url].expired();
  if (!isComing && !wad.HasFailed) StartRoutine(DownloadWad(&wad));
}

// The callback comes once, at the end, with an empty string if the file is unknown or the download
// or extraction failed. It must be set, as it is called without a test.
Routine ODRManager::GetExtractedFilePath(std::string path, Action<const std::string&> callback) {
  std::string file;
  if (const RawDataMount* mount = _odrManifest ? _odrManifest->FindMount(path) : nullptr) {
    file = mount->Url;
  } else if (const auto [wad, raw] = _odrManifest ? _odrManifest->FindRawFile(path) : ODRManifest::RawFile(); wad) {
    // Returns at once if the WAD is complete on disk. Success is judged by the path on the next
    // line.
    co_await DownloadWad(wad);
    const Archive archive = wad->DownloadedFile.empty() ? nullptr : GetZipFile(*wad);
    const Entry* entry = archive ? archive->Find(raw->Name) : nullptr;
    if (entry) co_await ExtractEntry(archive, entry, &file);
  }
  callback(file);
}

// The returned path is where the copy belongs, and may be non-empty although no valid copy exists
// yet. Only alreadyCached says that the copy is usable. Mounted files return their URL with
// alreadyCached false.
std::string ODRManager::FindExtractedFile(std::string_view operation, const std::string& path, bool& alreadyCached) {
  alreadyCached = false;
  if (!HasManifestFor(operation)) return "";
  if (const RawDataMount* mount = _odrManifest->FindMount(path)) return mount->Url;
  const auto [wad, raw] = _odrManifest->FindRawFile(path);
  if (!wad) return "";
  if (const std::string* copy = engine::FindByKey(_loadedRawData, raw->Name)) {
    alreadyCached = true;
    return *copy;
  }
  if (!wad->DownloadedFile.empty()) {
    const std::string file = engine::PathInside(_downloadPath, raw->Name).value_or("");
    std::error_code error;
    const auto size = static_cast<std::int64_t>(std::filesystem::file_size(file, error));
    // The size is a cheap test that spares opening the archive. A copy of equal size can still be
    // outdated, so EntryCopy decides below.
    if (!error && size == raw->Size) {  // written before the game started, perhaps from an older archive
      const Archive archive = GetZipFile(*wad);
      const Entry* entry = archive ? archive->Find(raw->Name) : nullptr;
      alreadyCached = entry && !EntryCopy(archive, *entry, file, entry->crc).IsNeeded();
      // Remembered so that the next call doesn't have to open the archive again.
      if (alreadyCached) _loadedRawData[raw->Name] = file;
    }
    return file;
  }
  engine::log::Error("{}: WAD: {} not yet downloaded - can't extract: {}", operation, wad->Name, raw->Name);
  BeginDownload(*wad);
  return "";
}

// Never waits: extraction runs in the background, so the returned file may not exist yet. Call
// again until alreadyCached is true.
std::string ODRManager::GetCachedExtractedFile(const std::string& path, bool extract, bool& alreadyCached) {
  std::string file = FindExtractedFile("GetCachedExtractedFile", path, alreadyCached);
  if (extract && !alreadyCached && !file.empty()) StartRoutine(GetExtractedFilePath(path, [](const std::string&) {}));
  return file;
}

std::string ODRManager::GetExtractedFilePath(const std::string& path, bool extract, bool& alreadyCached) {
  // Set here because nothing else writes it if there is no manifest.
  alreadyCached = false;
  return HasManifestFor("GetExtractedFilePath") ? GetCachedExtractedFile(path, extract, alreadyCached) : "";
}

std::string ODRManager::PrepCachedExtractedFile(const std::string& path, bool extract, Action<bool> callback) {
  engine::log::Info("PrepCachedExtractedFile: Running with: {}", path);
  bool alreadyCached = false;
  std::string file = FindExtractedFile("PrepCachedExtractedFile", path, alreadyCached);
  // Mounted files need no extraction, but FindExtractedFile reports them as not cached.
  const bool isReady = alreadyCached || !GetHttpPathForMountedRawFile(path).empty();
  // The callback runs later, after the extraction, or within this call if there is nothing to
  // extract. An empty path means the WAD is missing or the file unknown, and reports false at
  // once.
  if (extract && !isReady && !file.empty()) {
    StartRoutine(GetExtractedFilePath(path, [callback](const std::string& copy) { callback(!copy.empty()); }));
  } else {
    callback(isReady);
  }
  return file;
}

bool ODRManager::PrepExtractedFilePath(const std::string& path, bool extract, Action<bool> callback) {
  // The return value says whether a path is known, while the callback says whether the file is
  // ready.
  if (HasManifestFor("PrepExtractedFilePath")) return !PrepCachedExtractedFile(path, extract, callback).empty();
  callback(false);
  return false;
}

}  // namespace Hux::Zentro
