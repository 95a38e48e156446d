#pragma once

#include <string>

namespace Hux {

// Measures tagged steps with one shared stopwatch, to find out what is slow. Single-threaded.
class CoreStopwatch {
 public:
  static void Push(std::string tag);  // begins a step; restarts the stopwatch if it is stopped or there are no steps
  static void Pop();  // stores the stopwatch's time in the newest step; throws std::logic_error if there is none
  static void Start();
  static void Stop();
  static void Reset();
  static bool IsRunning();
  static void Clear();           // drops the steps, not the stopwatch's time
  static std::string Summary();  // newest step first; empty if there are no steps
};

}  // namespace Hux
