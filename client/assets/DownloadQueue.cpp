/*
 * Downloads queued bundles in a fixed set of slots. AddDownload fills the queue, BeginDownloading
 * starts the slots, and Update collects finished requests and refills free slots until the queue
 * is done or one download fails.
 */
#include "client/assets/DownloadQueue.h"

#include "client/assets/AssetDelivery.h"
#include "client/assets/BundleManager.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "engine/assets/AssetBundle.h"

void DownloadQueue::AddDownload(Hux::BundleManifestEntry entry) {
  // A cached bundle adds nothing to the download size but is still queued, because it has to be
  // loaded.
  if (!BundleManager::IsCached(entry)) _pendingDownloadSize += entry.size;
  _pendingDownloadQueue.push_back(std::move(entry));
  ++_pendingDownloads;
}

void DownloadQueue::BeginDownloading() {
  if (_state != State::Waiting) {
    engine::log::Warning(
        "DownloadQueue.BeginDownload called when not in State.Waiting, possible we are doing a restart?");
    return;
  }
  // An empty queue is done at once, since Update does nothing outside Downloading.
  _state = _pendingDownloads > 0 ? State::Downloading : State::Done;
  for (Slot& slot : _slots) ScheduleNextDownload(slot);
}

void DownloadQueue::ScheduleNextDownload(Slot& slot) {
  if (_pendingDownloadQueue.empty()) return;
  slot.entry = std::move(_pendingDownloadQueue.front());
  _pendingDownloadQueue.pop_front();
  LoadTimeProfiler::SegBegin("DownloadBundle", slot.entry.name);
  slot.request = AssetDelivery::Instance().RetrieveAssetBundle(_toUrl(slot.entry.location));
  engine::log::Info("Downloading {}", slot.entry.location);
}

void DownloadQueue::Update() {
  if (_state != State::Downloading) return;
  for (Slot& slot : _slots) {
    if (slot.request && slot.request->IsDone()) {
      if (!Finish(slot)) {
        _state = State::Error;
        return;
      }
      // Counts queued and running downloads, so it reaches zero after the last bundle has arrived,
      // not when the queue runs empty.
      if (--_pendingDownloads == 0) {
        _state = State::Done;
        return;
      }
    }
    if (!slot.request) ScheduleNextDownload(slot);
  }
}

bool DownloadQueue::Finish(Slot& slot) {
  // Frees the slot, so that Update can give it the next entry in the same pass.
  const std::shared_ptr<engine::WebRequest> request = std::exchange(slot.request, nullptr);
  LoadTimeProfiler::SegEnd("DownloadBundle", slot.entry.name);
  if (!request->IsOk()) {
    engine::log::Warning("{}: {}", request->Url(), request->Error());
    return false;
  }
  auto* bundle = request->Make<engine::AssetBundle>();
  if (bundle) {
    _onDownloaded(slot.entry, bundle);
  } else {
    AssetDelivery::Instance().Forget(_toUrl(slot.entry.location));  // so that the next attempt downloads it again
  }
  return bundle != nullptr;
}
