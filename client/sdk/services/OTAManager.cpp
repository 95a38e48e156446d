/*
 * Downloads the content packs that the backend lists, puts their archives into the file search
 * path and loads the packs inside. OnData filters the list and starts Mount, which waits for the
 * foreground packs one after another, reports back, and then starts the background downloads.
 */
#include "client/sdk/services/OTAManager.h"

#include "client/assets/Assets.h"
#include "client/assets/download/Download.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/ZipDriver.h"
#include "client/sdk/hub/Config.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

void DefaultOTAListener::OnOTADownloadStarted(const std::string& name, std::int64_t size, bool background) {
  engine::log::Info("OnOTADownloadStarted: {}, {}, {}", name, size, background);
}
void DefaultOTAListener::OnOTADownloadProgress(const std::string& name, float progress) {
  engine::log::Info("OnOTADownloadProgress: {}, {}", name, progress);
}
void DefaultOTAListener::OnOTADownloadFinished(const std::string& name) {
  engine::log::Info("OnOTADownloadFinished: {}", name);
}

void OTAManager::Initialize(const Config& config) { _config = config.OTAConfig; }

void OTAManager::OnData(const Json& data, Action<bool> callback) {
  auto files = engine::ReadRecord<std::vector<OTAFile>>(data["files"], "ota");
  std::erase_if(files, [](const OTAFile& file) {
    const bool isSafe = file.url.starts_with("https://");
    if (!isSafe) engine::log::Error("the pack {} has an unsafe address: {}", file.name, file.url);
    return !isSafe;
  });
  StartRoutine(Mount(std::move(files), std::move(callback)));
}

// Takes the list by value, because the routine runs over many frames and MountOne holds pointers
// into it.
engine::Routine OTAManager::Mount(std::vector<OTAFile> files, Action<bool> callback) {
  for (const OTAFile& file : files) {
    if (!file.background) co_await MountOne(&file);
  }
  // True means that the foreground packs have been tried, not that each one was loaded.
  callback(true);
  for (const OTAFile& file : files) {
    if (file.background) Download::Instance().SaveToFile(file.url, file.uncompressed, {});
  }
}

engine::Routine OTAManager::MountOne(const OTAFile* file) {
  constexpr std::string_view kScheme = "file://";
  // A pack already in the cache is mounted without any events to the listener.
  OTAListener* listener = Download::IsInCache(file->url, 0) ? nullptr : _config.Listener.get();
  if (listener) listener->OnOTADownloadStarted(file->name, file->size, file->background);
  // Shared with the download's callback, so the string lives as long as either side holds it.
  const auto path = std::make_shared<std::string>();
  const auto saving = Download::Instance().SaveToFile(
      file->url, file->uncompressed, [path](const std::string&, const std::string& url) { *path = url; });
  while (saving.IsRunning()) {
    if (listener) listener->OnOTADownloadProgress(file->name, Download::Instance().GetDownloadProgress(file->url));
    co_await engine::NextFrame();
  }
  if (path->empty()) co_return;
  if (path->starts_with(kScheme)) path->erase(0, kScheme.size());
  auto& archives = *FileSystem::Manager::Instance().GetDriver<FileSystem::ZipDriver>();
  // Each archive goes to the front, so a later pack in the list is searched before an earlier one.
  archives.AddSearchPath(*path, "", FileSystem::SearchOrder::First);
  std::string packs;
  if (archives.Exists(file->name + "/packs.txt", packs, FileSystem::FindOptions::None)) {
    co_await engine::Ended(Assets::LoadPacks(packs, file->name + "/"));
  } else {
    engine::log::Error("Failed to find packs.txt file!!!! {}", file->name);
  }
  if (listener) listener->OnOTADownloadFinished(file->name);
}

}  // namespace Hux::Zentro
