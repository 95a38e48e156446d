// Downloads archives with on-demand content, and extracts what they contain.

#include <algorithm>
#include <array>
#include <filesystem>

#include "client/assets/download/DownloadExtractor.h"
#include "client/assets/download/EntryCopy.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/PackDriver.h"
#include "client/core/runtime/Flag.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/odr/ODRListener.h"
#include "client/sdk/odr/ODRManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/PathInside.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

using engine::NextFrame;
using Options = ODRManager::OpenArchiveOptions;
using Routine = ODRManager::Routine;

// ---- Downloads

static bool IsFullyDownloaded(const WADManifest& wad) {
  // The error code overload returns the maximum uintmax_t on failure, which is also what a Size of
  // -1 turns into, so !error is needed besides the comparison. An empty DownloadedFile counts as
  // not downloaded. Only the size is compared here, not the CRC.
  std::error_code error;
  return std::filesystem::file_size(wad.DownloadedFile, error) == static_cast<std::uintmax_t>(wad.Size) && !error;
}

// Fetches the TOC WAD first and then the others one at a time, so that tables of contents are
// mounted as early as possible. A WAD that fails is reported by DownloadAndOpenWad and doesn't
// stop the loop.
Routine ODRManager::DownloadAndOpenWads(bool loadAssetBundles) {
  while (!_odrManifest) co_await NextFrame();
  const Options options = loadAssetBundles ? Options::LoadTocs | Options::LoadAssetBundles : Options::LoadTocs;
  WADManifest* toc = _odrManifest->WadManifests.Find(TOC_WAD_NAME);
  if (toc) co_await DownloadAndOpenWad(toc, options);
  for (WADManifest& wad : _odrManifest->WadManifests) {
    // OpenWad sets _tocWadProcessed once it has opened the TOC WAD. If that failed above, the flag
    // is still false and the TOC WAD gets a second try at its place in the list.
    if (&wad == toc && _tocWadProcessed) continue;
    while (HasRequests()) co_await NextFrame();  // requested bundles have priority
    co_await DownloadAndOpenWad(&wad, options);
  }
  _tocWadProcessed = true;  // even if it could not be downloaded, so that nobody waits forever
}

// An empty bundle name means all bundles of the WAD. Any other name must already have the form
// that FormatAssetBundleName returns, because OpenWad compares it with formatted entry names. The
// name is passed by value because the coroutine outlives the call that creates it.
Routine ODRManager::DownloadAndOpenWad(WADManifest* wad, OpenArchiveOptions options, std::string bundle) {
  co_await DownloadWad(wad);
  // The path serves as the result of DownloadWad: it is cleared before a new download and set
  // again only by a successful OnODRDownloadFinished.
  if (wad->DownloadedFile.empty()) {
    engine::log::Error("DownloadAndOpenWad: failed to download WAD: {}", wad->Url);
    co_return engine::NotifyAll("ODRManager.ErrorHandlerEvent", ErrorHandlerEvent,
                                ODRWadError(ODRError::FailedToDownload, wad->Url));
  }
  co_await OpenWad(wad, options, std::move(bundle));
}

// Only one routine at a time downloads a URL. The map holds weak pointers and the routine that
// downloads owns the extractor, so the entry expires by itself when that routine ends, whether it
// succeeded or not.
Routine ODRManager::DownloadWad(WADManifest* wad) {
  if (wad->Url.empty()) co_return;
  while (!_webRequestExtractors[wad->Url].expired()) co_await NextFrame();
  // This check must follow the wait, since the routine waited for may have just fetched this very
  // file.
  if (IsFullyDownloaded(*wad)) co_return;
  // A file of the wrong size must not be taken for a result if the new download fails.
  wad->DownloadedFile.clear();
  constexpr int kNoRetryLimit = -1;
  const auto extractor = std::make_shared<DownloadExtractor>(
      wad->Url, wad->ZipSize, GetOutputPath(wad->Url),
      std::vector<DownloadExtractor::FileDescriptor>{{wad->Filename, wad->Size, wad->Crc}}, nullptr,
      DownloadExtractor::OnStart(this, &ODRManager::OnODRDownloadStarted),
      [this](const std::string& url, const std::string& file, float progress) {
        GetODRListener().OnODRDownloadProgress(url, file, progress);
      },
      [this, wad](const std::string& message, DownloadExtractor::DownloadError error, bool, const auto&, bool isNew) {
        OnODRDownloadFinished(*wad, message, static_cast<ODRError>(error), isNew);
      },
      kNoRetryLimit);
  extractor->SetCRCBypassStore(mCRCBypassStore);
  // Downloads that a requested bundle may be waiting for don't get the yield factor. The choice is
  // made once, before the start, so a request that arrives later doesn't change a running
  // download.
  if (!HasRequests()) {
    if (_yieldFactor > 0) {
      const std::string name = _yieldRequestedBy.empty() ? "NoName" : _yieldRequestedBy;
      Telemetry::Event("odr/SetYieldFactor", 1, Json::Table({{"yield_factor", _yieldFactor}, {"name", name}}));
    }
    extractor->SetYieldingFactor(_yieldFactor);
  }
  // There is no co_await between the wait at the top and this registration, so no other routine
  // can register the same URL in between. It must also precede Start, which suspends this routine.
  _webRequestExtractors[wad->Url] = extractor;
  co_await extractor->Start();
}

Routine ODRManager::DownloadWads() {
  if (!HasManifestFor("DownloadWads")) co_return;
  for (WADManifest& wad : _odrManifest->WadManifests) co_await DownloadWad(&wad);
}

// The path is looked up in the manifest, so it must name a raw file listed there. Unknown paths
// are logged and download nothing.
Routine ODRManager::DownloadWadForFile(std::string path) {
  if (!HasManifestFor("DownloadWadForFile")) co_return;
  WADManifest* wad = _odrManifest->FindRawFile(path).wad;
  if (wad) co_return co_await DownloadWad(wad);
  engine::log::Error("DownloadWadForFile: failed to locate a WAD corresponding to path: {}", path);
}

// Accepts a bundle name with folder and extension. A loaded bundle needs no archive any more, so
// it returns early even if the WAD is missing on disk.
Routine ODRManager::DownloadWadForAssetBundle(std::string bundle) {
  if (!HasManifestFor("DownloadWadForAssetBundle")) co_return;
  const std::string name = FormatAssetBundleName(bundle);
  if (FindLoaded(name)) co_return;
  WADManifest* wad = GetWadForAssetBundle(name);
  if (wad) co_return co_await DownloadWad(wad);
  engine::log::Error("DownloadWadForAssetBundle: ODR does not know about AssetBundle: {}", name);
}

// Tells the listener which WADs the queued bundles still wait for, each name once and in the order
// of the requests. With two requested bundles in "fleet" and one in "cloth", the list is "fleet",
// "cloth".
void ODRManager::OnODRDownloadStarted(const std::string& url, std::int64_t size, bool background) {
  std::vector<std::string> awaitedWads;
  for (const std::string& bundle : _requestedAssetBundles) {
    // The WAD is used without a null check because RequestAssetBundle only queues bundles whose
    // WAD is known.
    const WADManifest* wad = GetWadForAssetBundle(bundle);
    // This includes the WAD whose download is just starting, as DownloadWad has cleared its path.
    const bool isAwaited = wad->DownloadedFile.empty();
    if (isAwaited && !engine::Contains(awaitedWads, wad->Name)) awaitedWads.push_back(wad->Name);
  }
  GetODRListener().OnODRJobQueueUpdated(awaitedWads);
  GetODRListener().OnODRDownloadStarted(url, size, HasRequests(), background, /*requestTag=*/false);
}

void ODRManager::OnODRDownloadFinished(WADManifest& wad, const std::string& message, ODRError error, bool isNew) {
  if (isNew) GetODRListener().OnODRDownloadFinished(wad.Url);
  // BeginDownload reads this to avoid starting the same failing download in each frame. A later
  // success resets it.
  wad.HasFailed = error != ODRError::None;
  if (error == ODRError::None) {
    // A file name that leads out of the output folder gives an empty path, which
    // DownloadAndOpenWad treats as a failed download.
    wad.DownloadedFile = engine::PathInside(GetOutputPath(wad.Url), wad.Filename).value_or("");
    if (mCRCBypassStore) mCRCBypassStore->SetCRC(wad.Filename, wad.Crc);
  } else {
    engine::log::Error("{} cannot be downloaded: {}", wad.Name, message);
    engine::NotifyAll("ODRManager.ErrorHandlerEvent", ErrorHandlerEvent, ODRWadError(error, wad.Url));
  }
}

// ---- Opened archives

Routine ODRManager::OpenWads(OpenArchiveOptions options) {
  // Opens only what is already on disk. A WAD of the right size is opened, one of another size is
  // fetched again in the background, and one that can't be found is skipped silently.
  if (!_odrManifest) co_return;
  for (WADManifest& wad : _odrManifest->WadManifests) {
    std::error_code error;
    const auto size = std::filesystem::file_size(wad.DownloadedFile, error);
    if (IsFullyDownloaded(wad)) {
      co_await OpenWad(&wad, options);
    } else if (!error) {
      engine::log::Error(
          "ODRManager.GetZipFile: WAD: {} ({}) does not match size in manifest: {}.  Likely means download is in "
          "progress or user has messed with WAD - don't load",
          wad.Name, size, wad.Size);
      // Not awaited, so that the remaining WADs are opened without delay. The fetched WAD is not
      // opened by this call, so another call is needed for its content.
      StartRoutine(DownloadWad(&wad));
    }
  }
}

Routine ODRManager::ExtractAllRawFiles() {
  if (HasManifestFor("ExtractAllRawFiles")) co_await OpenWads(Options::RawFiles);
}

Routine ODRManager::LoadAllAssets() {
  // Bundles are loaded in the order of the archive entries, without regard to dependencies.
  // LoadAllAssetsInDependencyOrder does that, and also downloads what it needs.
  if (HasManifestFor("LoadAllAssets")) co_await OpenWads(Options::LoadAssetBundles);
}

Routine ODRManager::LoadTocWad() {
  if (!HasManifestFor("LoadTocWad")) co_return;
  WADManifest* toc = _odrManifest->WadManifests.Find(TOC_WAD_NAME);
  if (!toc) co_return engine::log::Error("LoadTocWad: No TOC WAD available");
  // A TOC WAD that has not been downloaded is left alone here; DownloadAndOpenWads is the routine
  // that fetches it.
  if (!toc->DownloadedFile.empty()) co_await OpenWad(toc, Options::LoadTocs);
}

// The pointer stays null if the archive can't be opened, and callers have to check for that.
ODRManager::Archive ODRManager::GetZipFile(const WADManifest& wad) {
  Archive archive;
  engine::Guarded("opening the archive " + wad.Name,
                  [&] { archive = std::make_shared<engine::ZipArchive>(wad.DownloadedFile); });
  return archive;
}

bool ODRManager::ExtractedFileType(std::string_view path) {
  // Lower case makes the test independent of case, so "Season/Map.PNG" counts as an image.
  const std::string name = engine::ToLower(path);
  return std::ranges::any_of(std::array{".png", ".jpg", ".ogg", ".mp3", ".mp4"},
                             [&](const char* extension) { return name.ends_with(extension); });
}

// Sends each entry to at most one loader, chosen by its name, and awaits it before the next entry.
// The local archive pointer keeps the archive alive during these waits, and with it the entries
// that are passed on as raw pointers.
Routine ODRManager::OpenWad(WADManifest* wad, OpenArchiveOptions options, std::string bundle) {
  const Archive archive = GetZipFile(*wad);
  if (!archive) co_return;
  for (const Entry& entry : archive->Entries()) {
    if (entry.name.ends_with(AssetBundleFileExtension)) {
      // Both sides of the comparison are formatted names: for the bundle "ships", the entry
      // "Build/Ships.assetbundle" matches.
      const bool isWanted = Flag::IsSet(options, Options::LoadAssetBundles) &&
                            (bundle.empty() || FormatAssetBundleName(entry.name) == bundle);
      if (isWanted) co_await LoadInlineAssetBundle(wad, archive, &entry);
    } else if (entry.name.ends_with("toc.txt")) {
      if (Flag::IsSet(options, Options::LoadTocs)) co_await LoadToc(archive, &entry);
    } else if (Flag::IsSet(options, Options::RawFiles) && ExtractedFileType(entry.name)) {
      std::string file;
      co_await ExtractEntry(archive, &entry, &file);
    }
  }
  // Reached only if the archive could be opened, even if it held no table. LoadAssetBundle waits
  // for this flag.
  if (wad->Name == TOC_WAD_NAME && Flag::IsSet(options, Options::LoadTocs)) _tocWadProcessed = true;
}

// The initial handler mounts each new table in the pack driver. Other listeners can be added to
// the same action.
Action<const std::string&, const std::string&> ODRManager::TocLoaded = [](const auto& file, const auto& text) {
  FileSystem::Manager::Instance().GetDriver<FileSystem::PackDriver>()->MountOdr(file, text);
};

Routine ODRManager::LoadToc(Archive archive, const Entry* entry) {
  engine::Bytes bytes;
  co_await ExtractEntryBytes(archive, entry, &bytes);
  std::string& text = _loadedTocs[entry->name];
  // A new map element is empty, so a table that can't be read, and therefore arrives as no bytes,
  // is not announced the first time either.
  if (text == engine::AsText(bytes)) co_return;  // already passed to TocLoaded
  text = engine::AsText(bytes);
  engine::NotifyAll("ODRManager.TocLoaded", TocLoaded, entry->name, text);
}

// Tries the cheapest way first: a bundle already loaded, then the WAD file itself at the bundle's
// offset, and last a copy unpacked into memory over several frames.
Routine ODRManager::LoadInlineAssetBundle(WADManifest* wad, Archive archive, const Entry* entry) {
  co_await NextFrame();  // loading a bundle takes a while, so load only one per frame
  const std::string name = FormatAssetBundleName(entry->name);
  const AssetBundleData* bundleData = wad->AssetBundles.Find(name);
  AssetBundle* bundle = FindLoaded(name);
  // Only an entry stored without compression can be used in place. Its data in a ZIP follows a
  // local header of at least 30 bytes, so an offset of 0 can't be real and leads to the copy in
  // memory.
  if (!bundle && entry->isStored && bundleData && bundleData->Offset > 0) {
    bundle = AssetBundle::FromFile(wad->DownloadedFile, bundleData->Offset);
  }
  if (!bundle) {
    engine::Bytes bytes;
    co_await ExtractEntryBytes(archive, entry, &bytes);
    bundle = FindLoaded(name);  // another routine may have loaded it in the meantime
    if (!bundle && !bytes.empty()) bundle = AssetBundle::FromMemory(std::move(bytes), name);
  }
  if (!bundle) co_return;
  bundle->SetName(name);
  // The key is the formatted name, the same form in which FindLoaded is asked.
  _loadedAssetBundles[name] = bundle;
}

// ---- Extraction, a little in each frame

Routine ODRManager::ExtractEntryBytes(Archive archive, const Entry* entry, engine::Bytes* bytes) {
  // The result goes through a pointer to a local variable of the awaiting routine, which stays
  // valid while that routine is suspended. After an error the bytes are cleared, so callers see an
  // empty result and no partial data.
  try {
    const auto source = archive->Open(entry->name);
    engine::Bytes part(READ_ZIP_FILE_BUFFER);
    while (const std::size_t count = source->Read(part)) {
      // The last part usually fills only some of the buffer, so just the bytes that were read are
      // appended.
      bytes->insert(bytes->end(), part.begin(), part.begin() + static_cast<std::ptrdiff_t>(count));
      co_await NextFrame();
    }
  } catch (const std::exception& error) {
    engine::log::Error("{} cannot be read: {}", archive->Name(), error.what());
    bytes->clear();
  }
}

// Sets *file only if a complete copy exists, so the caller must pass an empty string to be able to
// recognise a failure. The path lock keeps two routines from writing the same file across frames.
Routine ODRManager::ExtractEntry(Archive archive, const Entry* entry, std::string* file) {
  const std::string path = engine::PathInside(_downloadPath, entry->name).value_or("");
  while (_filePathLocks.contains(path)) co_await NextFrame();  // another routine is writing it
  // Checked after the wait, because the routine that held the lock may have finished this entry.
  if (!_loadedRawData.contains(entry->name)) {
    _filePathLocks.insert(path);
    try {
      // Thrown inside the try block so that a bad path is logged and its lock released like any
      // other failure.
      if (path.empty()) throw std::runtime_error("the path lies outside the folder");
      EntryCopy copy(archive, *entry, path, entry->crc, MEMORY_TO_FILESYSTEM_BUFFER_SIZE);
      if (copy.IsNeeded()) {
        while (copy.Step()) co_await NextFrame();
      }
      // Also recorded if no copying was needed, so later calls skip the comparison with the
      // archive.
      _loadedRawData[entry->name] = path;
    } catch (const std::exception& error) {
      engine::log::Error("ExtractToFile: failed to write out file: {} exception: {}", entry->name, error.what());
    }
    // Runs after success and failure alike, otherwise later calls for this path would wait
    // forever. The copy object has been destroyed by then, at the end of the try block.
    _filePathLocks.erase(path);
  }
  if (_loadedRawData.contains(entry->name)) *file = path;
}

}  // namespace Hux::Zentro
