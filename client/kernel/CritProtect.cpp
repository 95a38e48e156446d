/*
 * Counts how often the owner has locked the recursive mutex, so that waiting can release it fully
 * and restore the same depth.
 */
#include "client/kernel/CritProtect.h"

namespace WylCommon {

void CritProtect::Lock() {
  monProtect.lock();
  ++levels_;
}

void CritProtect::Unlock() {
  --levels_;
  monProtect.unlock();
}

void CritProtect::Wait() {
  struct AllLevels {
    std::recursive_mutex& mutex;
    int& levels;
    const int heldLevels = levels;
    void unlock() {
      // Reset before the mutex is released, since other threads may change the count afterwards.
      levels = 0;
      for (int i = 0; i < heldLevels; ++i) mutex.unlock();
    }
    void lock() {
      for (int i = 0; i < heldLevels; ++i) mutex.lock();
      levels = heldLevels;
    }
  } all{monProtect, levels_};
  nudged_.wait(all);
}

void CritProtect::Nudge() { nudged_.notify_all(); }

}  // namespace WylCommon
