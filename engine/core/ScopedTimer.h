#pragma once

#include <chrono>
#include <string>
#include <utility>

namespace engine {

// Kinds of work that can take long.
enum class Job {
  Start,    // a component's OnStart
  Scene,    // loading a scene
  Bundle,   // opening a bundle
  Asset,    // loading an asset
  Assets,   // loading all assets in a folder
  Request,  // a WebRequest, until its response is complete
  Routine,  // one step of a routine
  Work,     // a task on a worker
};

// Called after each job, on the thread that did it. Usually null. Only set it before the game starts.
inline void (*onJobDone)(Job job, const std::string& name, double seconds) = nullptr;

inline double SecondsNow() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Measures a job for as long as this exists. `name` is a function that returns the job's name. It is called only if
// `onJobDone` is set; otherwise, measuring costs a single check.
template <class Name>
class ScopedTimer {
 public:
  ScopedTimer(Job job, Name name) : job_(job), name_(std::move(name)), start_(onJobDone ? SecondsNow() : 0) {}
  ~ScopedTimer() {
    if (start_ != 0) [[unlikely]]
      onJobDone(job_, name_(), SecondsNow() - start_);
  }
  ScopedTimer(const ScopedTimer&) = delete;
  ScopedTimer& operator=(const ScopedTimer&) = delete;

 private:
  const Job job_;
  const Name name_;
  const double start_;
};

}  // namespace engine
