#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/assets/BundleManifest.h"
#include "engine/assets/WebRequest.h"

namespace engine {
class AssetBundle;
}

// Downloads bundles in order, a few at a time. Stops at the first failure.
class DownloadQueue {
 public:
  enum class State { Waiting, Downloading, Done, Error };
  using OnDownloaded = std::function<void(const Hux::BundleManifestEntry& entry, engine::AssetBundle* bundle)>;
  using LocationToURL = std::function<std::string(const std::string& location)>;

  DownloadQueue(std::size_t slots, LocationToURL toUrl, OnDownloaded onDownloaded)
      : _toUrl(std::move(toUrl)), _onDownloaded(std::move(onDownloaded)), _slots(slots) {}

  void AddDownload(Hux::BundleManifestEntry entry);
  void BeginDownloading();  // call once; an empty queue is done immediately
  void Update();            // call in each frame

  State GetState() const { return _state; }
  // Total size of the bundles that were not cached when they were added.
  std::int64_t GetDownloadSize() const { return _pendingDownloadSize; }
  std::int64_t GetDownloadSizeInMB() const { return _pendingDownloadSize / 1'048'576; }

 private:
  struct Slot {
    Hux::BundleManifestEntry entry;
    std::shared_ptr<engine::WebRequest> request;  // null while the slot is free
  };
  void ScheduleNextDownload(Slot& slot);
  bool Finish(Slot& slot);

  const LocationToURL _toUrl;
  const OnDownloaded _onDownloaded;
  std::vector<Slot> _slots;
  std::deque<Hux::BundleManifestEntry> _pendingDownloadQueue;
  std::size_t _pendingDownloads = 0;  // number of queued and running downloads
  std::int64_t _pendingDownloadSize = 0;
  State _state = State::Waiting;
};
