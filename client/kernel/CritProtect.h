#pragma once

#include <condition_variable>
#include <mutex>
#include <string>
#include <utility>

namespace WylCommon {

// A named recursive lock that threads can also wait on. Works with std::lock_guard.
class CritProtect {
 public:
  explicit CritProtect(std::string label) : strLabel(std::move(label)) {}

  void Lock();
  void Unlock();
  void Wait();   // releases the lock, however often the thread has locked it, until Nudge()
  void Nudge();  // wakes all waiting threads; the caller must hold the lock

  void lock() { Lock(); }
  void unlock() { Unlock(); }
  const std::string& ToString() const { return strLabel; }

 private:
  std::recursive_mutex monProtect;
  std::condition_variable_any nudged_;
  int levels_ = 0;  // how many times the owning thread has locked it
  const std::string strLabel;
};

}  // namespace WylCommon
