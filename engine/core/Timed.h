#pragma once

#include <chrono>
#include <string>
#include <utility>

namespace engine {

// What can take long.
enum class Job { Start, Scene, Bundle, Asset, Assets, Request, Routine, Work };

// Hears of each job once it is over, on whatever thread that was. Usually nobody listens. It is set before the game
// begins, if at all.
inline void (*hearJob)(Job job, const std::string& name, double seconds) = nullptr;

inline double SecondsNow() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// A job that lasts as long as this lives. `name` is a function that makes the text when somebody listens: otherwise all
// of it costs one test.
template <class Name>
class Timed {
 public:
  Timed(Job job, Name name) : job_(job), name_(std::move(name)), start_(hearJob ? SecondsNow() : 0) {}
  ~Timed() {
    if (start_ != 0) [[unlikely]] hearJob(job_, name_(), SecondsNow() - start_);
  }
  Timed(const Timed&) = delete;
  Timed& operator=(const Timed&) = delete;

 private:
  const Job job_;
  const Name name_;
  const double start_;
};

}  // namespace engine
