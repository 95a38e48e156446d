/*
 * Runs each file download on a download thread and turns its end into a message to a scene object.
 * The thread's job and the bridge share ownership of one state object, so progress and the stop
 * flag stay valid for whichever lives longer. The single mutex in that object serves both the
 * progress table and the shutdown.
 */
#include "client/assets/download/DownloadBridge.h"

#include <map>
#include <mutex>

#include "client/assets/download/FetchFile.h"
#include "client/core/data/JSON.h"
#include "engine/core/Find.h"
#include "engine/scene/World.h"

namespace Hux {

// State shared with the download threads, which may outlive the bridge.
struct DownloadBridge::Shared {
  const std::string receiver;
  std::stop_source stop = {};
  std::mutex mutex = {};
  std::map<std::string, float> progress = {};

  void SetProgress(const std::string& url, float fraction) {
    std::lock_guard lock(mutex);
    progress[url] = fraction;
  }
  void Report(const std::string& url, const std::string& file, const std::string& errorMessage) {
    const auto result = engine::Json::Table({{"url", url}, {"file", "file://" + file}, {"err", errorMessage}});
    std::lock_guard lock(mutex);
    // Tested under the mutex that the destructor also takes, so no message can follow once the
    // destructor has returned.
    if (stop.stop_requested()) return;
    engine::World::Instance().PostMessage(receiver, "OnDownloadResult", JSON::Stringify(result));
  }
};

DownloadBridge::DownloadBridge(std::string receiver) : shared_(new Shared{.receiver = std::move(receiver)}) {}

DownloadBridge::~DownloadBridge() {
  std::lock_guard lock(shared_->mutex);
  shared_->stop.request_stop();
}

void DownloadBridge::ToFileTask(const std::string& url, std::int64_t expectedSize, const std::string& filePath) {
  // Overwrites the value left by an earlier download of the same URL before the thread starts.
  shared_->SetProgress(url, 0);
  RunOnDownloadThread([shared = shared_, url, expectedSize, filePath] {
    std::string errorMessage;
    try {
      FetchFile({.url = url,
                 .file = filePath,
                 .expectedSize = expectedSize,
                 .stop = shared->stop.get_token(),
                 .progress = [&](float fraction) { shared->SetProgress(url, fraction); }});
    } catch (const std::exception& error) {
      errorMessage = error.what();
    }
    shared->Report(url, filePath, errorMessage);
  });
}

float DownloadBridge::GetProgress(const std::string& url) const {
  std::lock_guard lock(shared_->mutex);
  // The pointer leads into the map, so the lock must last until the value is copied.
  const float* progress = engine::FindByKey(shared_->progress, url);
  return progress ? *progress : 0;
}

}  // namespace Hux
