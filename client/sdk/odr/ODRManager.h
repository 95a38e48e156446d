#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/assets/ODRLink.h"
#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/odr/ODRConfig.h"
#include "client/sdk/odr/ODRError.h"
#include "client/sdk/odr/ODRManifest.h"
#include "engine/assets/AssetBundle.h"
#include "engine/assets/ZipArchive.h"

namespace Hux {
class DownloadExtractor;
class ICRCBypassStore;
}  // namespace Hux

namespace Hux::Zentro {

// Downloads and opens on-demand content, which does not ship with the game. It comes in archives, called WADs, which
// the backend lists in a manifest for each build. No content is available until a manifest for this build has been
// selected. The selected manifest stays until the program ends.
//
// Game code requests bundles from AssetBundleManager, which uses this class. Main thread. The routines end with the
// hub.
class ODRManager : public AutoRefreshingManager, public ODRLink {
 public:
  using Routine = engine::Routine;
  using AssetBundle = engine::AssetBundle;

  // What to extract from an archive when it is opened.
  enum class OpenArchiveOptions : std::uint32_t { None = 0, LoadAssetBundles = 2, LoadTocs = 8, RawFiles = 16 };

  ODRManager() : AutoRefreshingManager("odr", APIVersion) {}
  ~ODRManager() override;
  static ODRManager* Instance() { return _instance; }  // null until the hub has created one

  static inline Action<const ODRErrorDetails&> ErrorHandlerEvent;
  // Receives the file name and the text of each table of contents. By default, mounts the bundles and files that the
  // table lists.
  static Action<const std::string&, const std::string&> TocLoaded;

  // ---- Manifests (ODRManager.cpp)
  void Initialize(const Config& config) override;
  bool Optional() const override { return true; }
  void OnData(const Json& data, Action<bool> callback) override;

  const ODRManifest* SelectedOdrManifest() const { return _odrManifest; }  // null until there is one
  WADManifest* GetWadForAssetBundle(std::string_view bundle) const;        // null if no archive contains it
  bool ReceivedDataFromServer() const { return _receivedDataFromServer; }
  bool TocWadLoaded() const { return _tocWadProcessed; }
  bool ODREnabled() const { return !_isDisabledInPlayer; }  // whether InitializedAndLoaded waits for content
  void SetODREnabled(bool value) { _isDisabledInPlayer = !value; }
  ODRListener& GetODRListener() const { return *_config.Listener; }
  std::string GetOutputPath(const std::string& url) const;                     // the folder for downloads from this URL
  void SetCRCBypassStore(ICRCBypassStore* store) { mCRCBypassStore = store; }  // null: none
  // Sets how much bandwidth to leave for other traffic, from 0 (full speed) to 1. Requested bundles always come at full
  // speed.
  void SetYieldFactor(float yieldFactor, const std::string& requestorName);

  Routine InitializedAndLoaded() override;

  // ---- Archives (ODRManagerArchives.cpp)
  // Waits for the manifest, then downloads and opens all archives. Requested bundles come first.
  Routine DownloadAndOpenWads(bool loadAssetBundles);
  // If `bundle` is not empty, no other bundle is loaded.
  Routine DownloadAndOpenWad(WADManifest* wad, OpenArchiveOptions options, std::string bundle = {});
  Routine DownloadWad(WADManifest* wad);         // leaves its DownloadedFile empty on failure
  Routine OpenWads(OpenArchiveOptions options);  // opens the archives that are already downloaded
  Routine DownloadWads();
  Routine DownloadWadForFile(std::string path);
  Routine DownloadWadForAssetBundle(std::string bundle);
  Routine ExtractAllRawFiles();  // the images, sounds and videos of the downloaded archives
  Routine LoadAllAssets();       // all bundles of the downloaded archives
  Routine LoadTocWad();          // the tables of contents in the TOC archive, if that is downloaded
  Routine LoadAllTocs() { return OpenWads(OpenArchiveOptions::LoadTocs); }

  // ---- Bundles and files (ODRManagerContent.cpp)
  // Calls back with the bundle once it and its dependencies are loaded, or with null if it can't be loaded.
  Routine LoadAssetBundle(std::string id, Action<AssetBundle*> callback) override;
  Routine LoadAllAssetsInDependencyOrder();  // all bundles of the manifest; downloads missing archives
  bool HasRequests() const { return HasRequestedAssetBundles(); }
  std::string GetUrl(const std::string& path) override;
  // Calls back with the path of an extracted copy; for a file outside all archives, with its URL; or with "" if the
  // file can't be provided.
  Routine GetExtractedFilePath(std::string path, Action<const std::string&> callback);
  // Returns the path of the extracted copy, which exists if `alreadyCached`. For a file outside all archives, returns
  // its URL; and "" if neither is available, for example while the archive is being downloaded. If `extract`, also
  // begins to write a missing copy.
  std::string GetCachedExtractedFile(const std::string& path, bool extract, bool& alreadyCached);
  std::string GetExtractedFilePath(const std::string& path, bool extract, bool& alreadyCached);  // same as above
  // Like GetCachedExtractedFile, but also calls back once with whether the file can be read, after writing the copy if
  // `extract`.
  std::string PrepCachedExtractedFile(const std::string& path, bool extract, Action<bool> callback);
  // Like PrepCachedExtractedFile, but only returns whether there is a path or URL.
  bool PrepExtractedFilePath(const std::string& path, bool extract, Action<bool> callback);
  static std::string FormatAssetBundleName(std::string_view name);  // converts a bundle's path to its name
  static bool ExtractedFileType(std::string_view path);             // whether it is an image, a sound or a video

  // ---- Available content (ODRManager.cpp)
  std::vector<engine::Ref<AssetBundle>> LoadedAssetBundles() const;
  std::vector<std::string> LoadedAssetNames() const;                 // the assets of all loaded bundles
  std::map<std::string, std::string> LoadedAssetBundlesMap() const;  // paths of the loaded bundles' archives, by bundle
  const std::map<std::string, std::string>& LoadedTocs() const { return _loadedTocs; }  // the texts, by file name
  std::vector<std::string> AvailableWADs() const;
  std::vector<std::string> AvailableAssetBundles() const;
  std::string GetWadNameForAssetBundle(std::string_view bundle) const;  // empty if no archive contains it
  std::vector<std::string> GetRequestedAssetBundles() const { return _requestedAssetBundles; }
  bool HasRequestedAssetBundles() const { return !_requestedAssetBundles.empty(); }
  // Finds a file of an archive by its path, with or without the extension. Returns false if there is none.
  bool GetWadAndRawForPath(std::string_view path, WADManifest*& wad, const RawData*& raw) const;
  std::string GetHttpPathForMountedRawFile(std::string_view path) const;  // empty if the file has no URL of its own

 private:
  static constexpr int APIVersion = 1;
  static constexpr int MAX_ITERATIONS_FOR_INIT = 30000, MAX_ITERS_FOR_TOC_WAD_TO_LOAD = 1'000'000;  // frames
  static constexpr std::int64_t FILE_SPACE_SAFETY_MARGIN = 5 * 1024 * 1024;
  static constexpr std::string_view TOC_WAD_NAME = "toc";  // the archive with the tables of contents

  static constexpr std::string_view AssetBundleFileExtension = ".assetbundle";
  // Bytes read or written per frame.
  static constexpr std::size_t MEMORY_TO_FILESYSTEM_BUFFER_SIZE = 10'240, READ_ZIP_FILE_BUFFER = 16'384;
  static constexpr int kMaxLoadAttempts = 3;  // attempts to load a bundle from its archive

  using Archive = std::shared_ptr<const engine::ZipArchive>;
  using Entry = engine::ZipArchive::Entry;

  ODRManifest* GetMatchingWadManifest();
  bool HasManifestFor(std::string_view operation) const;  // logs an error if there is none
  void CheckAvailableDiskSpaceForWads() const;

  void OnODRDownloadStarted(const std::string& url, std::int64_t size, bool background);
  void OnODRDownloadFinished(WADManifest& wad, const std::string& message, ODRError error, bool isNew);
  static Archive GetZipFile(const WADManifest& wad);  // null if it can't be opened, which is logged
  Routine OpenWad(WADManifest* wad, OpenArchiveOptions options, std::string bundle = {});
  Routine LoadToc(Archive archive, const Entry* entry);
  Routine LoadInlineAssetBundle(WADManifest* wad, Archive archive, const Entry* entry);
  // Callers must await these, because the pointers may refer to their local variables. `bytes` and `file` stay empty on
  // failure.
  Routine ExtractEntryBytes(Archive archive, const Entry* entry, engine::Bytes* bytes);
  Routine ExtractEntry(Archive archive, const Entry* entry, std::string* file);

  AssetBundle* FindLoaded(const std::string& name) const;  // null if it was never loaded, or has been unloaded
  void RequestAssetBundle(const std::string& name);
  void BeginDownload(WADManifest& wad);
  std::string FindExtractedFile(std::string_view operation, const std::string& path, bool& alreadyCached);
  bool IsRequested(const std::string& name) const;
  Routine ProcessRequestedAssetBundles();

  static inline ODRManager* _instance = nullptr;

  ODRConfig _config;
  std::vector<std::unique_ptr<ODRManifest>> _odrManifests;
  ODRManifest* _odrManifest = nullptr;  // the selected manifest; never changes again
  bool _isDisabledInPlayer = true;
  bool _receivedDataFromServer = false;
  std::string _downloadPath;  // folder for extracted files

  std::map<std::string, std::weak_ptr<DownloadExtractor>> _webRequestExtractors;  // running downloads by URL
  float _yieldFactor = 0;
  std::string _yieldRequestedBy;
  ICRCBypassStore* mCRCBypassStore = nullptr;

  std::map<std::string, std::string> _loadedRawData;  // paths of extracted copies, by path in the archive
  std::set<std::string> _filePathLocks;               // copies that are being written
  std::map<std::string, std::string> _loadedTocs;     // text of each table of contents, by file name
  bool _tocWadProcessed = true;                       // false while the manifest's TOC archive has yet to be opened

  std::map<std::string, engine::Ref<AssetBundle>> _loadedAssetBundles;
  std::vector<std::string> _requestedAssetBundles;  // dependencies before the bundles that need them
  engine::RoutineHandle _processing;                // loads the requested bundles
};

constexpr ODRManager::OpenArchiveOptions operator|(ODRManager::OpenArchiveOptions a, ODRManager::OpenArchiveOptions b) {
  return static_cast<ODRManager::OpenArchiveOptions>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}

}  // namespace Hux::Zentro
