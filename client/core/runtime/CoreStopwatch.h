#pragma once

#include <string>

namespace Hux {

// Takes the times of tagged steps against one stopwatch, for a look at what is slow. One thread only.
class CoreStopwatch {
 public:
  static void Push(std::string tag);  // a new step, the first one starts the stopwatch
  static void Pop();  // the newest step took as long as the stopwatch shows. Throws std::logic_error without any step
  static void Start();
  static void Stop();
  static void Reset();
  static bool IsRunning();
  static void Clear();           // drops the steps, not the stopwatch's time
  static std::string Summary();  // the newest first; empty without any
};

}  // namespace Hux
