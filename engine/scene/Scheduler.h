#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Routine.h"

namespace engine {

class Component;

struct RoutineRun {
  Routine routine;
  Component* owner;  // it stops its routines before it goes
  std::string name;
  bool stepping = false;
  bool ended = false;
  // Of the present wait:
  std::int64_t since = 0;  // the frame in which it began
  bool mayEndAtOnce = false;  // in that same frame
  float due = 0;              // on the clock that it looks at
};

// Runs the routines that were started on components.
class Scheduler {
 public:
  RoutineHandle Start(Component& owner, Routine routine, std::string name);
  static void Stop(RoutineRun& run);
  template <class Which>
  void StopAll(const Component& owner, Which&& which) {
    for (std::size_t i = 0; i < runs_.size(); ++i) {  // what ends may start others
      const auto run = runs_[i];
      if (run->owner == &owner && !run->ended && which(*run)) Stop(*run);
    }
  }

  void Resume();            // those whose wait is met
  void ResumeEndOfFrame();  // those that waited for the end of the frame

 private:
  template <class Which>
  bool ResumeIf(Which&& which);  // true when any went on
  static void Step(RoutineRun& run);
  static bool IsMet(const RoutineRun& run);
  static std::string Place(const RoutineRun& run);
  void DropEnded();

  std::vector<std::shared_ptr<RoutineRun>> runs_;  // in the order in which they were started
};

}  // namespace engine
