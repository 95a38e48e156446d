/*
 * Selects the content manifest for this build and answers which archives, bundles and files it
 * offers and which bundles are loaded. Initialize prepares the listener and the download folder;
 * later OnData parses the manifests, picks one and compares its size with the free space. Lookups
 * in the manifest give null, false or empty results until one is selected. InitializedAndLoaded
 * polls the flags that OnData sets, and SetYieldFactor slows running downloads.
 */
#include "client/sdk/odr/ODRManager.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <ranges>

#include "client/assets/download/Cache.h"
#include "client/assets/download/DownloadExtractor.h"
#include "client/assets/download/DriveInfo.h"
#include "client/core/runtime/Telemetry.h"
#include "client/core/runtime/Version.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/odr/ODRListener.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"

namespace Hux::Zentro {

// A second manager, which Initialize refuses to register, must not clear the pointer to the first
// one when it is destroyed.
ODRManager::~ODRManager() {
  if (_instance == this) _instance = nullptr;
}

void ODRManager::Initialize(const Config& config) {
  _config = config.ODRConfig;
  // GetODRListener dereferences the listener, so it must be set from here on.
  if (!_config.Listener) _config.Listener = std::make_shared<DefaultODRListener>();
  _downloadPath = engine::directories::TemporaryCache() + "/odr";
  std::error_code error;
  // An existing folder is not an error. A failure is only logged, and the setup continues.
  std::filesystem::create_directories(_downloadPath, error);
  if (error) engine::log::Error("ODRManager.Initialize failed to create download directory: {}", error.message());
  if (_instance) return engine::log::Error("something is trying to create a second instance of ODRManager!");
  _instance = this;
  ODRLink::Install(this);
}

std::string ODRManager::GetOutputPath(const std::string& url) const {
  return std::filesystem::path(Cache::GetCacheFile(url)).parent_path();
}

// ---- Manifests

void ODRManager::OnData(const Json& data, Action<bool> callback) {
  if (!callback) callback = [](bool) {};
  _config.Enabled = _odrManifest || data["build"].IsList();
  // Once a manifest is selected, later data is not parsed and the callback gets true. If there is
  // none and "build" is not a list, the callback gets false and _receivedDataFromServer stays
  // unset, so InitializedAndLoaded goes on waiting.
  if (_odrManifest || !_config.Enabled) {
    if (!_odrManifest) engine::log::Error("ODRManager.OnData: no build in data");
    return callback(_odrManifest != nullptr);  // keeps the first manifest, because loaded content came from it
  }
  for (const Json& build : data["build"].Items()) {
    if (build.IsNull()) continue;
    if (!build.IsTable()) throw engine::RecordError("a manifest must be a table");
    _odrManifests.push_back(std::make_unique<ODRManifest>(build));
  }
  _receivedDataFromServer = true;
  _odrManifest = GetMatchingWadManifest();
  if (_odrManifest) {
    // If the manifest has a TOC archive, this turns false and InitializedAndLoaded waits for that
    // archive too. Otherwise there is nothing to wait for.
    _tocWadProcessed = !_odrManifest->WadManifests.Find(TOC_WAD_NAME);
    CheckAvailableDiskSpaceForWads();
  }
  callback(_odrManifest != nullptr);
}

// Returns the manifest for this build. Considers the manifests up to the one with the build's change list, or all if
// there is none. Of these, prefers the last one from this build's machine, then the one with the change list, then the
// first. Local builds have the change list 0, and get the first manifest.
ODRManifest* ODRManager::GetMatchingWadManifest() {
  const auto changeList = engine::TextToInteger(Version::GetChangeList());
  if (!changeList)
    engine::log::Error("the build has no number, and so no content on demand: {}", Version::GetVersion());
  if (!changeList || _odrManifests.empty()) return nullptr;
  const std::string machine = Version::GetBuildMachine();
  ODRManifest* manifestOfMachine = nullptr;
  for (const auto& manifest : _odrManifests) {
    // Each match overwrites the previous one, so the last one wins.
    if (!machine.empty() && manifest->BuildMachine == machine) manifestOfMachine = manifest.get();
    // For change list 120 and the manifests 100 (machine A), 110 (A), 120 (B) and 130 (A), a build
    // from A gets 110, as the loop ends at 120 and never sees 130. A build from B or from an
    // unlisted machine gets 120. A manifest whose CL is not a number can't match, because
    // changeList holds a value here.
    if (*changeList == 0 || engine::TextToInteger(manifest->CL) == changeList)
      return manifestOfMachine ? manifestOfMachine : manifest.get();
  }
  if (manifestOfMachine) return manifestOfMachine;
  ODRManifest* firstManifest = _odrManifests.front().get();
  engine::log::Info("failed to find an ODR Manifest that matches: CL: {} so falling back to manifest with CL: {}",
                    *changeList, firstManifest->CL);
  return firstManifest;
}

void ODRManager::CheckAvailableDiskSpaceForWads() const {
  const std::int64_t space = DriveInfo::GetAvailableSpaceInBytes(GetOutputPath(""));
  // The margin is 5 MiB, so archives of 100 MiB need at least 105 MiB free. A shortage is only
  // announced to the handlers; OnData still reports that it has a manifest.
  if (space - FILE_SPACE_SAFETY_MARGIN >= _odrManifest->AllWadsSize) return;
  const ODRAllWadsError error(ODRError::InsufficientSpace, static_cast<int>(_odrManifest->WadManifests.size()),
                              _odrManifest->AllWadsSize);
  engine::NotifyAll("ODRManager.ErrorHandlerEvent", ErrorHandlerEvent, error);
}

bool ODRManager::HasManifestFor(std::string_view operation) const {
  if (!_odrManifest) engine::log::Error("{}: ODR Manifest not yet processed or unavailable", operation);
  return _odrManifest != nullptr;
}

WADManifest* ODRManager::GetWadForAssetBundle(std::string_view bundle) const {
  return _odrManifest ? _odrManifest->GetWadForAssetBundle(bundle) : nullptr;
}

ODRManager::Routine ODRManager::InitializedAndLoaded() {
  // The conditions are read again each frame, so disabling the content also ends the wait. The
  // limit of 30000 frames is about 8 minutes at 60 frames per second. Reaching it raises no error,
  // so the end of this routine doesn't prove that data has arrived.
  for (int i = 0; i < MAX_ITERATIONS_FOR_INIT && ODREnabled() && !(_receivedDataFromServer && _tocWadProcessed); ++i)
    co_await engine::NextFrame();
}

// ---- Available content

std::vector<engine::Ref<engine::AssetBundle>> ODRManager::LoadedAssetBundles() const {
  // Empty references are passed on here, whereas the two functions below skip them.
  const auto bundles = std::views::values(_loadedAssetBundles);
  return {bundles.begin(), bundles.end()};
}

std::vector<std::string> ODRManager::LoadedAssetNames() const {
  std::vector<std::string> names;
  for (const auto& [name, bundle] : _loadedAssetBundles) {
    if (bundle) std::ranges::move(bundle->AssetNames(), std::back_inserter(names));
  }
  return names;
}

std::map<std::string, std::string> ODRManager::LoadedAssetBundlesMap() const {
  std::map<std::string, std::string> files;
  for (const auto& [name, bundle] : _loadedAssetBundles) {
    // Bundles from the same archive share one path. A bundle is left out if the manifest has no
    // archive for it or the archive has no downloaded file.
    const WADManifest* wad = bundle ? GetWadForAssetBundle(name) : nullptr;
    if (wad && !wad->DownloadedFile.empty()) files.emplace(name, wad->DownloadedFile);
  }
  return files;
}

std::vector<std::string> ODRManager::AvailableWADs() const {
  std::vector<std::string> names;
  if (!_odrManifest) return names;
  for (const WADManifest& wad : _odrManifest->WadManifests) names.push_back(wad.Name);
  return names;
}

std::vector<std::string> ODRManager::AvailableAssetBundles() const {
  std::vector<std::string> names;
  if (!_odrManifest) return names;
  for (const auto& [name, wad] : _odrManifest->AssetBundlesToWads) names.emplace_back(name);
  return names;
}

std::string ODRManager::GetWadNameForAssetBundle(std::string_view bundle) const {
  const WADManifest* wad = GetWadForAssetBundle(bundle);
  return wad ? wad->Name : "";
}

bool ODRManager::GetWadAndRawForPath(std::string_view path, WADManifest*& wad, const RawData*& raw) const {
  // Both outputs are overwritten even if nothing is found, so use them only after a result of
  // true.
  const ODRManifest::RawFile found = _odrManifest ? _odrManifest->FindRawFile(path) : ODRManifest::RawFile();
  wad = found.wad;
  raw = found.raw;
  return wad && raw;
}

std::string ODRManager::GetHttpPathForMountedRawFile(std::string_view path) const {
  const RawDataMount* mount = _odrManifest ? _odrManifest->FindMount(path) : nullptr;
  return mount ? mount->Url : "";
}

// ---- Bandwidth

void ODRManager::SetYieldFactor(float yieldFactor, const std::string& requestorName) {
  if (requestorName.empty()) {
    engine::log::Error("ODRManager.SetYieldFactor: requestorName not provided - ignoring request!");
    return;
  }
  _yieldRequestedBy = requestorName;
  _yieldFactor = engine::Clamp01(yieldFactor);
  // While bundles are requested, running downloads get 0, but the wish is still stored. A request
  // for 1.4 is stored as 1 and applied as 0 in that case.
  const float appliedFactor = HasRequests() ? 0 : _yieldFactor;
  for (const auto& [url, weakExtractor] : _webRequestExtractors) {
    // The map doesn't keep extractors alive, so one may already be gone. The event is sent once
    // for each live extractor, and not at all if there is none.
    const auto extractor = weakExtractor.lock();
    if (!extractor) continue;
    Telemetry::Event(
        "odr/SetYieldFactor", 1,
        Json::Table(
            {{"yield_factor_requested", yieldFactor}, {"yield_factor", appliedFactor}, {"name", requestorName}}));
    extractor->SetYieldingFactor(appliedFactor);
  }
  // A factor of 0 holds nothing back, so no requestor is remembered. Negative requests end up here
  // too, as they are clamped to 0.
  if (_yieldFactor == 0) _yieldRequestedBy.clear();
}

}  // namespace Hux::Zentro
