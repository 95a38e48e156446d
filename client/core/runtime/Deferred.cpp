#include "client/core/runtime/Deferred.h"

#include <mutex>
#include <vector>

namespace Hux {

struct Deferred::Queue {
  std::mutex mutex;  // held while calls are added or taken out, but not while they run
  std::vector<Call> calls;
  std::vector<Call> spare;  // memory of the last batch, reused for the next one; only Dispatch touches it
};

Deferred::Deferred(int capacity) : queue_(std::make_shared<Queue>()) {
  queue_->calls.reserve(capacity);
  queue_->spare.reserve(capacity);
}

void Deferred::Append(Call call) {
  std::lock_guard lock(queue_->mutex);
  queue_->calls.push_back(std::move(call));
}

void Deferred::Dispatch() {
  const std::shared_ptr<Queue> queue = queue_;  // a call may destroy this object
  std::vector<Call> batch = std::move(queue->spare);
  {
    std::lock_guard lock(queue->mutex);
    batch.swap(queue->calls);
  }
  for (const Call& call : batch) call();
  batch.clear();
  queue->spare = std::move(batch);
}

void Deferred::Dispose() {
  std::vector<Call> dropped;
  std::lock_guard lock(queue_->mutex);
  dropped.swap(queue_->calls);
}

}  // namespace Hux
