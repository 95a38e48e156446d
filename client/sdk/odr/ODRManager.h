#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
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

// Content that does not come with the game: archives, called WADs, which it fetches and opens while it runs. The
// backend says which there are for each build; the manifest that fits this build holds until the program ends.
//
// Whoever needs a bundle asks AssetBundleManager, which asks here. Main thread; the routines run with the hub.
class ODRManager : public AutoRefreshingManager, public ODRLink {
 public:
  using Routine = engine::Routine;
  using AssetBundle = engine::AssetBundle;

  // What of an archive is taken out when it is opened.
  enum class OpenArchiveOptions : std::uint32_t { None = 0, LoadAssetBundles = 2, LoadTocs = 8, RawFiles = 16 };

  ODRManager() : AutoRefreshingManager("odr", APIVersion) {}
  ~ODRManager() override;
  static ODRManager* Instance() { return _instance; }  // null before the hub has one

  static inline Action<const ODRErrorDetails&> ErrorHandlerEvent;
  // A table's file name and its text. It is mounted, and so are the bundles and files that it lists.
  static Action<const std::string&, const std::string&> TocLoaded;

  // ---- What there is (ODRManager.cpp)
  void Initialize(const Config& config) override;
  bool Optional() const override { return true; }
  void OnData(const Json& data, Action<bool> callback) override;

  const ODRManifest* SelectedOdrManifest() const { return _odrManifest; }  // null until there is one
  WADManifest* GetWadForAssetBundle(std::string_view bundle) const;        // null when none has it
  bool ReceivedDataFromServer() const { return _receivedDataFromServer; }
  bool TocWadLoaded() const { return _tocWadProcessed; }
  bool ODREnabled() const { return !_isDisabledInPlayer; }
  void SetODREnabled(bool value) { _isDisabledInPlayer = !value; }
  ODRListener& GetODRListener() const { return *_config.Listener; }
  std::string GetOutputPath(const std::string& url) const;                     // the folder for what comes from there
  void SetCRCBypassStore(ICRCBypassStore* store) { mCRCBypassStore = store; }  // null: none
  // From 0, as fast as it can, to 1: makes room for other traffic. What somebody waits for comes at full speed.
  void SetYieldFactor(float yieldFactor, const std::string& requestorName);

  Routine InitializedAndLoaded() override;

  // ---- Archives (ODRManagerArchives.cpp)
  // All of them, once it is known which there are. What somebody waits for comes before the rest.
  Routine DownloadAndOpenWads(bool loadAssetBundles);
  // Of bundles only the one of that name is loaded, if there is a name.
  Routine DownloadAndOpenWad(WADManifest* wad, OpenArchiveOptions options, std::string bundle = {});
  Routine DownloadWad(WADManifest* wad);         // its DownloadedFile is empty afterwards when it failed
  Routine OpenWads(OpenArchiveOptions options);  // those that have come
  // These log an error while it is not known which archives there are.
  Routine DownloadWads();
  Routine DownloadWadForFile(std::string path);
  Routine DownloadWadForAssetBundle(std::string bundle);
  Routine ExtractAllRawFiles();  // of those that have come
  Routine LoadAllAssets();       // the same for bundles
  Routine LoadAllTocs() { return OpenWads(OpenArchiveOptions::LoadTocs); }

  // ---- What the game gets from them (ODRManagerContent.cpp)
  // Hands over the bundle once it and all that it needs is loaded; null when it cannot be had.
  Routine LoadAssetBundle(std::string id, Action<AssetBundle*> callback) override;
  Routine LoadAllAssetsInDependencyOrder();  // all bundles that there are, also those that have yet to come
  bool HasRequests() const { return !_requestedAssetBundles.empty(); }
  std::string GetUrl(const std::string& path) override;
  // Hands over the path of a copy on this device; nothing when there is no such file. A file that lies in no archive
  // has an address instead.
  Routine GetExtractedFilePath(std::string path, Action<const std::string&> callback);
  static std::string FormatAssetBundleName(std::string_view name);  // as it is known here, from any path to it

 private:
  static constexpr int APIVersion = 1;
  static constexpr int MAX_ITERATIONS_FOR_INIT = 30000;  // frames
  static constexpr std::int64_t FILE_SPACE_SAFETY_MARGIN = 5 * 1024 * 1024;
  static constexpr std::string_view TOC_WAD_NAME = "toc";  // has the tables of contents

  static constexpr std::string_view AssetBundleFileExtension = ".assetbundle";
  static constexpr std::size_t MEMORY_TO_FILESYSTEM_BUFFER_SIZE = 10'240, READ_ZIP_FILE_BUFFER = 16'384;  // in a frame
  static constexpr int kMostOpenings = 3;  // of an archive for a bundle that does not load

  using Archive = std::shared_ptr<const engine::ZipArchive>;
  using Entry = engine::ZipArchive::Entry;

  ODRManifest* GetMatchingWadManifest();
  bool HasManifestFor(std::string_view operation) const;  // or logs that it has none
  void CheckAvailableDiskSpaceForWads() const;

  void OnODRDownloadStarted(const std::string& url, std::int64_t size, bool background);
  void OnODRDownloadFinished(WADManifest& wad, const std::string& fault, ODRError error, bool isNew);
  static Archive GetZipFile(const WADManifest& wad);  // null, and a log line, when there is none
  Routine OpenWad(WADManifest* wad, OpenArchiveOptions options, std::string bundle = {});
  Routine LoadToc(Archive archive, const Entry* entry);
  Routine LoadInlineAssetBundle(WADManifest* wad, Archive archive, const Entry* entry);
  // These belong to the routine that waits for them, and so may point into that one. What they fill stays empty when
  // they fail.
  Routine ExtractEntryBytes(Archive archive, const Entry* entry, engine::Bytes* bytes);
  Routine ExtractEntry(Archive archive, const Entry* entry, std::string* file);

  AssetBundle* FindLoaded(const std::string& name) const;  // null when there is none, or none any more
  void RequestAssetBundle(const std::string& name);
  bool IsRequested(const std::string& name) const;
  Routine ProcessRequestedAssetBundles();

  static inline ODRManager* _instance = nullptr;

  ODRConfig _config;
  std::vector<std::unique_ptr<ODRManifest>> _odrManifests;
  ODRManifest* _odrManifest = nullptr;  // the one that fits; it never changes again
  bool _isDisabledInPlayer = true;
  bool _receivedDataFromServer = false;
  std::string _downloadPath;  // of files that were unpacked

  std::map<std::string, std::weak_ptr<DownloadExtractor>> _webRequestExtractors;  // by addresses, while they run
  float _yieldFactor = 0;
  std::string _yieldRequestedBy;
  ICRCBypassStore* mCRCBypassStore = nullptr;

  std::map<std::string, std::string> _loadedRawData;  // the copies of files, by their paths in the content
  std::set<std::string> _filePathLocks;               // copies that are being written
  std::map<std::string, std::string> _loadedTocs;     // texts by file names
  bool _tocWadProcessed = true;                       // false while the one of the manifest has yet to be opened

  std::map<std::string, engine::Ref<AssetBundle>> _loadedAssetBundles;
  std::vector<std::string> _requestedAssetBundles;  // what one needs stands before it
  engine::RoutineHandle _processing;                // of these
};

constexpr ODRManager::OpenArchiveOptions operator|(ODRManager::OpenArchiveOptions a, ODRManager::OpenArchiveOptions b) {
  return static_cast<ODRManager::OpenArchiveOptions>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}
constexpr bool HasOption(ODRManager::OpenArchiveOptions options, ODRManager::OpenArchiveOptions one) {
  return (static_cast<std::uint32_t>(options) & static_cast<std::uint32_t>(one)) != 0;
}

}  // namespace Hux::Zentro
