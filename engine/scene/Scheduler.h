#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Routine.h"

namespace engine {

class Component;

struct RoutineRun {
  Routine routine;
  Component* owner;  // always valid, because components stop their routines before they are destroyed
  std::string name;
  bool stepping = false;
  bool ended = false;
  // The current wait:
  std::int64_t since = 0;          // the frame in which it began
  bool mayEndInSameFrame = false;  // whether the wait may end in the frame in which it began
  float due = 0;                   // end of the wait, in game time or real time depending on its kind
};

// Runs the routines that were started on components.
class Scheduler {
 public:
  RoutineHandle Start(Component& owner, Routine routine, std::string name);
  static void Stop(RoutineRun& run);
  template <class Which>
  void StopAll(const Component& owner, Which&& which) {
    for (std::size_t i = 0; i < runs_.size(); ++i) {  // ending routines may start others
      const auto run = runs_[i];
      if (run->owner == &owner && !run->ended && which(*run)) Stop(*run);
    }
  }

  void Resume();            // continues routines whose wait is over
  void ResumeEndOfFrame();  // continues routines that waited for the end of the frame

 private:
  template <class Which>
  bool ResumeIf(Which&& which);  // true if any continued
  static void Step(RoutineRun& run);
  static bool IsWaitOver(const RoutineRun& run);
  static std::string DescribeForLog(const RoutineRun& run);
  void DropEnded();

  std::vector<std::shared_ptr<RoutineRun>> runs_;  // in the order in which they were started
};

}  // namespace engine
