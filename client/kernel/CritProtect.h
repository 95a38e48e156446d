#pragma once

#include <condition_variable>
#include <mutex>
#include <string>

namespace WylCommon {

// A lock with a name that its thread may take again, and that it can wait on. std::lock_guard takes it too.
class CritProtect {
 public:
  explicit CritProtect(std::string label) : strLabel(std::move(label)) {}

  void Lock();
  void Unlock();
  void Wait();   // lets go of the lock, however often it is held, until a nudge
  void Nudge();  // wakes everyone who waits; the caller holds the lock

  void lock() { Lock(); }
  void unlock() { Unlock(); }
  const std::string& ToString() const { return strLabel; }

 private:
  std::recursive_mutex monProtect;
  std::condition_variable_any nudged_;
  int levels_ = 0;  // how often the holder has taken it
  const std::string strLabel;
};

}  // namespace WylCommon
