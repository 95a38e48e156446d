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

namespace engine {
class Stream;
}
namespace Hux {
class DownloadExtractor;
class ICRCBypassStore;
}  // namespace Hux

namespace Hux::Zentro {

// Content that does not come with the game: archives, called WADs, which it fetches and opens while it runs. The backend
// says which there are for each build; the manifest that fits this build holds until the program ends.
//
// Whoever needs a bundle asks AssetBundleManager, which asks here. Main thread; the routines run with the hub.
class ODRManager : public AutoRefreshingManager, public ODRLink {
 public:
  using Routine = engine::Routine;
  using AssetBundle = engine::AssetBundle;

  // What is done with the entries of an archive when it is opened.
  enum class OpenArchiveOptions : std::uint32_t {
    None = 0,
    Extract = 1,  // to files
    LoadAssetBundles = 2,
    LoadInline = 4,  // from within the archive
    LoadTocs = 8,
    RawFiles = 16,
  };

  ODRManager() : AutoRefreshingManager("odr", APIVersion) {}
  ~ODRManager() override;
  static ODRManager* Instance() { return _instance; }  // null before the hub has one

  static inline Action<const ODRErrorDetails&> ErrorHandlerEvent;
  static inline Action<const std::string&, const std::string&> TocLoaded;  // a table's file name and its text

  // ---- What there is (ODRManager.cpp)
  void Initialize(const Config& config) override;
  void Connect() override;
  bool Optional() const override { return true; }
  void OnData(const Json& data, Action<bool> callback) override;

  const ODRManifest* SelectedOdrManifest() const { return _odrManifest; }  // null until there is one
  WADManifest* GetWadForAssetBundle(std::string_view bundle) const;        // null when none has it
  bool ReceivedDataFromServer() const { return _receivedDataFromServer; }
  bool TocWadLoaded() const { return _tocWadProcessed; }
  bool ODREnabled() const { return !_isDisabledInPlayer; }
  void SetODREnabled(bool value) { _isDisabledInPlayer = !value; }
  ODRListener& GetODRListener() const { return *_config.Listener; }
  std::string GetOutputPath(const std::string& url) const;  // the folder for what comes from there
  void SetCRCBypassStore(ICRCBypassStore* store) { mCRCBypassStore = store; }  // null: none
  // From 0, as fast as it can, to 1: makes room for other traffic. What somebody waits for comes at full speed.
  void SetYieldFactor(float yieldFactor, const std::string& requestorName);

  Routine InitializedAndLoaded() override;

  // ---- Downloads (ODRDownload.cpp)
  Routine DownloadAndOpenWads(bool loadAssetBundles);
  Routine DownloadAndOpenWad(WADManifest* wad, OpenArchiveOptions options);
  Routine DownloadWad(WADManifest* wad);  // its DownloadedFile is empty afterwards when it failed

  // ---- Files within archives (ODRFiles.cpp)
  // Where a file of the content lies, or its address; empty as long as it has not come, and when there is none. What is
  // missing is fetched meanwhile.
  std::string GetExtractedFilePath(const std::string& path, bool extract, bool& alreadyCached);
  static std::string FormatAssetBundleName(std::string_view name);

  // ---- Opened archives (ODRArchives.cpp)
  Routine LoadAllTocs(bool loadInline);
  const std::map<std::string, std::string>& LoadedTocs() const { return _loadedTocs; }

  // ---- Bundles (ODRBundles.cpp)
  Routine LoadAssetBundle(std::string id, Action<AssetBundle*> callback) override;
  bool HasRequests() const { return !_requestedAssetBundles.empty() || !_requestedWads.empty(); }

 private:
  static constexpr int APIVersion = 1;
  static constexpr int MAX_ITERATIONS_FOR_INIT = 30000;  // frames
  static constexpr std::int64_t FILE_SPACE_SAFETY_MARGIN = 5 * 1024 * 1024;
  static constexpr std::string_view TOC_WAD_NAME = "toc";  // has the tables of contents

  struct ODRAssetBundle {
    std::string file;  // it lies in, which is the archive when `isInArchive`
    engine::Held<AssetBundle> bundle;
    std::string wadName;
    bool isInArchive = false;
  };

  ODRManifest* GetMatchingWadManifest();
  void CheckAvailableDiskSpaceForWads() const;

  static inline ODRManager* _instance = nullptr;

  ODRConfig _config;
  std::vector<std::unique_ptr<ODRManifest>> _odrManifests;
  ODRManifest* _odrManifest = nullptr;  // the one that fits; it never changes again
  bool _isDisabledInPlayer = true;
  bool _receivedDataFromServer = false;
  std::string _downloadPath;  // of files that were unpacked

  // Downloads
  std::vector<WADManifest*> _requestedWads;  // while DownloadAndOpenWads goes through all of them
  bool _postProcessingManifest = false;      // that is now
  std::map<std::string, std::string> _wadFilePaths;                                 // by file names
  std::map<std::string, std::shared_ptr<DownloadExtractor>> _webRequestExtractors;  // by addresses: they run
  float _yieldFactor = 0;
  std::string _yieldRequestedBy;
  ICRCBypassStore* mCRCBypassStore = nullptr;

  // What was unpacked, by paths in the content
  std::map<std::string, std::string> _loadedRawData, _loadedRawDataNoFileExt, _assetBundleFiles;
  std::set<std::string> _filePathLocks;  // are being written

  std::map<std::string, std::string> _loadedTocs;  // by file names
  bool _tocWadProcessed = true;                    // false while the one of the manifest has yet to be opened

  std::map<std::string, ODRAssetBundle> _loadedAssetBundles;
  std::set<std::string> _requestedAssetBundles;
};

constexpr ODRManager::OpenArchiveOptions operator|(ODRManager::OpenArchiveOptions a, ODRManager::OpenArchiveOptions b) {
  return static_cast<ODRManager::OpenArchiveOptions>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}
constexpr bool HasOption(ODRManager::OpenArchiveOptions options, ODRManager::OpenArchiveOptions one) {
  return (static_cast<std::uint32_t>(options) & static_cast<std::uint32_t>(one)) != 0;
}

}  // namespace Hux::Zentro
