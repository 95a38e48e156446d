#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/assets/download/DownloadBridge.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/EventEmitter.h"
#include "engine/core/Class.h"

namespace engine {
class AssetBundle;
}

namespace Hux {

// Downloads files into the cache, and loads bundles from files, the application package and the web. Main thread.
class Download : public engine::Component {
 public:
  using OnSaved = Action<std::string, std::string>;  // error message (empty on success), and the file's "file://" URL
  using OnLoaded = Action<std::string, engine::AssetBundle*>;

  static Download& Instance();  // created on first use; persists across scenes

  // Caches the file under `path`, or under its URL if `path` is empty. A cached file of the expected size is not
  // downloaded again. Entries of the application package ("jar:") are extracted.
  Coroutines::RoutineHandle SaveToFile(const std::string& url, const std::string& path, OnSaved callback);
  Coroutines::RoutineHandle SaveToFile(const std::string& url, std::int64_t expectedSize, OnSaved callback);
  // Like `SaveToFile`, but the routine does not wait for the download.
  Coroutines::RoutineHandle SaveToFileWithService(const std::string& url, const std::string& path, OnSaved callback);
  Coroutines::RoutineHandle SaveToFileWithServie(const std::string& url, const std::string& path,
                                                 std::int64_t expectedSize, OnSaved callback);

  static bool IsInCache(const std::string& url, std::int64_t expectedSize);  // 0: any size
  void DownloadToFile(const std::string& url, const std::string& cachePath, std::int64_t expectedSize,
                      std::string_view functionName = {});
  float GetDownloadProgress(const std::string& url) const { return _downloadManager->GetProgress(url); }

  // Loads a bundle from a "file://", "jar:", "http://" or "https://" URL. If the callback receives neither a bundle nor
  // an error, the file is not a bundle.
  Coroutines::RoutineHandle LoadUncompressedAssetBundle(const std::string& url, OnLoaded callback);
  // Downloads a file to `cachePath`. Then emits an event named after the URL, with an error message (empty on success)
  // and the file's "file://" URL.
  Coroutines::RoutineHandle DownloadViaZentro(const std::string& url, const std::string& cachePath);
  EventEmitter& Events() { return _events; }

  void OnDownloadResult(const std::string& message);  // called by DownloadBridge
  static void describe(auto& type) { type.method("OnDownloadResult", &Download::OnDownloadResult); }

 protected:
  void OnCreate() override;
  void OnDestroy() override { _downloadManager.reset(); }

 private:
  static constexpr std::string_view _downloadTaskFunc = "ToFileTask", _downloadServiceFunc = "ToFileService";

  engine::Routine _SaveToFile(std::string url, std::string path, std::int64_t expectedSize, bool service,
                              OnSaved callback);
  engine::Routine _LoadBundle(std::string url, OnLoaded callback);
  engine::Routine _DownloadViaZentro(std::string url, std::string cachePath);

  EventEmitter _events;
  std::unique_ptr<DownloadBridge> _downloadManager;
};

}  // namespace Hux
