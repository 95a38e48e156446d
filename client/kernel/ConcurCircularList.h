#pragma once

#include <concepts>
#include <condition_variable>
#include <cstddef>
#include <deque>
#include <mutex>
#include <optional>
#include <utility>
#include <vector>

namespace WylCommon {

// A bounded queue that passes items from producer threads to consumer threads, in order. Bust() wakes all waiting
// threads and makes further calls fail immediately, until Mend(). The pool, if enabled, keeps items for reuse.
template <class T>
class ConcurCircularList {
 public:
  ConcurCircularList(int maxItems, bool enablePool)
      : numMaxItems(static_cast<std::size_t>(maxItems)), flagEnablePool(enablePool) {
    if constexpr (std::default_initializable<T>) {
      if (enablePool) listItemPool.resize(numMaxItems + 1);
    }
  }

  // Waits while the list is full. If the list is busted, drops the item and returns false.
  bool DepositItem(T item) {
    std::unique_lock lock(mutex_);
    if (flagIsBusted) return false;
    changed_.wait(lock, [this] { return listCircular.size() < numMaxItems || flagIsBusted; });
    if (listCircular.size() >= numMaxItems) return false;
    listCircular.push_back(std::move(item));
    changed_.notify_all();
    return true;
  }

  // Waits while the list is empty. Returns nothing if the list is busted.
  std::optional<T> WithdrawItem() {
    std::unique_lock lock(mutex_);
    if (flagIsBusted) return {};
    changed_.wait(lock, [this] { return !listCircular.empty() || flagIsBusted; });
    if (listCircular.empty()) return {};
    std::optional<T> item(std::move(listCircular.front()));
    listCircular.pop_front();
    changed_.notify_all();
    return item;
  }

  std::optional<T> AcquirePooledItem() {
    std::lock_guard lock(poolMutex_);
    if (listItemPool.empty()) return {};
    std::optional<T> item(std::move(listItemPool.back()));
    listItemPool.pop_back();
    return item;
  }
  void ReleasePooledItem(T item) {
    if (!flagEnablePool) return;
    std::lock_guard lock(poolMutex_);
    listItemPool.push_back(std::move(item));
  }

  void Bust() { SetBusted(true); }
  void Mend() { SetBusted(false); }
  bool IsBusted() const {
    std::lock_guard lock(mutex_);
    return flagIsBusted;
  }

 private:
  void SetBusted(bool busted) {
    std::lock_guard lock(mutex_);
    flagIsBusted = busted;
    changed_.notify_all();
  }

  std::deque<T> listCircular;
  std::vector<T> listItemPool;
  const std::size_t numMaxItems;
  const bool flagEnablePool;
  bool flagIsBusted = false;

  mutable std::mutex mutex_;  // guards listCircular and flagIsBusted
  std::mutex poolMutex_;
  std::condition_variable changed_;
};

}  // namespace WylCommon
