/*
 * Downloads files into the cache folder and loads asset bundles from files, archives or the web.
 * _SaveToFile registers a one-time handler under the URL in _events and starts the transfer
 * through the bridge; OnDownloadResult or _DownloadViaZentro later emits the result under that
 * URL, which runs the handler. _LoadBundle builds on this: it first turns its source into a file,
 * then calls itself to open it. In all callbacks, an empty error message means success.
 */
#include "client/assets/download/Download.h"

#include <filesystem>

#include "client/assets/CoreDownload.h"
#include "client/assets/download/Cache.h"
#include "client/assets/download/FetchFile.h"
#include "client/assets/download/Zip.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "engine/assets/AssetBundle.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

REGISTER_CLASS(Download, engine::Component);
REGISTER_CLASS(CoreDownload, Download);

namespace {

// Names the scene object and is passed to the bridge as well, so both must use the same text.
constexpr const char* kReceiver = "__DownloadHandler";

std::string Without(std::string text, std::string_view piece) {
  engine::ReplaceAll(text, piece, "");
  return text;
}

}  // namespace

Download& Download::Instance() {
  // If the object was destroyed, the reference is null and the next call creates a new one.
  static engine::Ref<Download> instance;
  if (!instance) {
    engine::SceneObject* object = engine::SceneObject::Create(kReceiver);
    object->KeepAcrossScenes();
    instance = object->Add<CoreDownload>();
  }
  return *instance;
}

void Download::OnCreate() { _downloadManager = std::make_unique<DownloadBridge>(kReceiver); }

Coroutines::RoutineHandle Download::SaveToFile(const std::string& url, const std::string& path, OnSaved callback) {
  return StartRoutine(_SaveToFile(url, path, /*expectedSize=*/0, /*service=*/false, std::move(callback)));
}
Coroutines::RoutineHandle Download::SaveToFile(const std::string& url, std::int64_t expectedSize, OnSaved callback) {
  return StartRoutine(_SaveToFile(url, "", expectedSize, /*service=*/false, std::move(callback)));
}
Coroutines::RoutineHandle Download::SaveToFileWithService(const std::string& url, const std::string& path,
                                                          OnSaved callback) {
  return SaveToFileWithServie(url, path, /*expectedSize=*/0, std::move(callback));
}
Coroutines::RoutineHandle Download::SaveToFileWithServie(const std::string& url, const std::string& path,
                                                         std::int64_t expectedSize, OnSaved callback) {
  return StartRoutine(_SaveToFile(url, path, expectedSize, /*service=*/true, std::move(callback)));
}

// An expected size of 0 accepts a cached file of any length. Without the service, the routine
// lasts until the result arrives; with it, the routine ends right after starting the transfer, and
// the handler stays registered for the result.
engine::Routine Download::_SaveToFile(std::string url, std::string path, std::int64_t expectedSize, bool service,
                                      OnSaved callback) {
  if (url.starts_with("jar:")) {
    co_await engine::Ended(Zip::Extract(url, callback));
    co_return;
  }
  // A given path serves as the cache key in place of the URL; the file itself goes to the cache
  // folder under the hashed name.
  const std::string name = path.empty() ? url : path;
  const std::string cachePath = Cache::GetCacheFile(name);
  if (IsInCache(name, expectedSize)) co_return callback("", "file://" + cachePath);

  // Shared with the handler, which can still run after this routine has ended.
  const auto isDone = std::make_shared<bool>(false);
  // Registered before the transfer starts, so that even an immediate result finds its handler.
  _events.Once<std::string, std::string>(url, [isDone, callback](std::string errorMessage, std::string file) {
    *isDone = true;
    callback(std::move(errorMessage), std::move(file));
  });
  DownloadToFile(url, cachePath, expectedSize, service ? _downloadServiceFunc : _downloadTaskFunc);
  while (!service && !*isDone) co_await engine::NextFrame();
}

// A missing file sets the error and counts as not cached. With 100 bytes expected, a partial file
// of 60 bytes is downloaded again.
bool Download::IsInCache(const std::string& url, std::int64_t expectedSize) {
  std::error_code error;
  const std::uintmax_t size = std::filesystem::file_size(Cache::GetCacheFile(url), error);
  return !error && (expectedSize == 0 || size == static_cast<std::uintmax_t>(expectedSize));
}

void Download::DownloadToFile(const std::string& url, const std::string& cachePath, std::int64_t expectedSize,
                              std::string_view functionName) {
  if (functionName == _downloadServiceFunc) {
    _downloadManager->ToFileService(url, expectedSize, cachePath);
  } else {
    _downloadManager->ToFileTask(url, expectedSize, cachePath);
  }
}

void Download::OnDownloadResult(const std::string& message) {
  const engine::Json result = JSON::Parse(message);
  // The URL selects the handler, so it must be the same text that was passed to the bridge.
  _events.Emit(Dot::String("url", result), Dot::String("err", result), Dot::String("file", result));
}

Coroutines::RoutineHandle Download::LoadUncompressedAssetBundle(const std::string& url, OnLoaded callback) {
  return StartRoutine(_LoadBundle(url, std::move(callback)));
}

engine::Routine Download::_LoadBundle(std::string url, OnLoaded callback) {
  struct Result {
    std::string errorMessage, file;
  };
  // The result is shared because the callback that fills it may outlive this routine.
  const auto result = std::make_shared<Result>();
  const OnSaved storeResult = [result](std::string errorMessage, std::string file) {
    *result = {std::move(errorMessage), std::move(file)};
  };
  if (url.starts_with("file://")) {
    co_return callback("", engine::AssetBundle::FromFile(Without(url, "file://")));
  }
  if (url.starts_with("jar:") || url.starts_with("zip:")) {
    std::string archive;
    // A bundle stored uncompressed is opened inside the archive, without extracting it. For the
    // entry a/b of /game.apk, removing the prefix and the "!" gives the path /game.apk/a/b.
    if (Zip::GeUncompressedFileOffset(url, archive) >= 0) {
      co_return callback("", engine::AssetBundle::FromFile(Without(Without(url, "jar:file://"), "!")));
    }
    co_await engine::Ended(Zip::Extract(url, storeResult));
  } else if (url.starts_with("http://") || url.starts_with("https://")) {
    // Waits for the download, so the result is filled in when the next check reads it.
    co_await _SaveToFile(url, "", /*expectedSize=*/0, /*service=*/false, storeResult);
  } else {
    co_return callback("unknown url", nullptr);
  }
  if (!result->errorMessage.empty()) co_return callback(result->errorMessage, nullptr);
  // The downloaded or extracted file is a URL again, so a second pass chooses how to open it.
  co_await _LoadBundle(result->file, callback);
}

Coroutines::RoutineHandle Download::DownloadViaZentro(const std::string& url, const std::string& cachePath) {
  return StartRoutine(_DownloadViaZentro(url, cachePath));
}

// Fetches the file on a download thread while this routine polls once per frame. The events are
// emitted from the routine, so the handlers do not run on that thread.
engine::Routine Download::_DownloadViaZentro(std::string url, std::string cachePath) {
  struct Transfer {
    std::stop_source stop;
    bool isComplete = false;
    std::atomic<bool> isDone = false;
  };
  // The thread holds its own reference, so this state stays valid even if the routine ends first.
  const auto transfer = std::make_shared<Transfer>();
  const StopAtEnd stopAtEnd{transfer->stop};
  RunOnDownloadThread([transfer, url, cachePath] {
    try {
      FetchFile({.url = url, .file = cachePath, .stop = transfer->stop.get_token()});
      // Must be written before isDone. The atomic flag publishes this plain one to the routine,
      // which reads it only after seeing isDone set.
      transfer->isComplete = true;
    } catch (const std::exception& error) {
      // A requested stop is an expected end and is not logged.
      if (!transfer->stop.stop_requested()) engine::log::Warning("Cannot download {}: {}", cachePath, error.what());
    }
    // Set after failures, too, or the routine would wait forever.
    transfer->isDone = true;
  });
  while (!transfer->isDone) co_await engine::NextFrame();
  // Both outcomes are emitted, because _SaveToFile may be waiting for either under this URL.
  if (transfer->isComplete) {
    _events.Emit(url, std::string(), "file://" + cachePath);
  } else {
    _events.Emit(url, std::string("ID_ZENTRO_CONTENT_FAILED"), std::string());
  }
}

}  // namespace Hux
