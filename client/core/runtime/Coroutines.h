#pragma once

#include <memory>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace Hux {

// Runs routines and timers for code without its own component, on one hidden object that lives through all scenes. A
// routine's first step runs before the call returns. A callback that throws is not called again. Main thread.
class Coroutines {
 public:
  using Routine = engine::Routine;
  using RoutineHandle = engine::RoutineHandle;

  static RoutineHandle Run(Routine function);
  // Pauses while the owner is disabled or inactive, and ends when the owner is destroyed.
  static RoutineHandle Run(engine::Ref<engine::Component> owner, Routine function);
  static void Stop(const RoutineHandle& c);

  // A timer. Clearing it prevents further calls of its callback; clearing a null handle does nothing.
  struct IntervalHandle {
    bool Running = true;
  };
  using Handle = std::shared_ptr<IntervalHandle>;
  static Handle SetUpdate(Action<> cb);  // calls `cb` now, and then in each frame
  // Calls `cb` after `ms` of real time, and again `ms` after each call, at most once per frame.
  static Handle SetInterval(Action<> cb, int ms);
  static Handle SetTimeout(Action<> cb, int ms);  // calls `cb` once, after `ms` of game time
  static void ClearUpdate(const Handle& handle);
  static void ClearInterval(const Handle& handle) { ClearUpdate(handle); }
  static void ClearTimeout(const Handle& handle) { ClearUpdate(handle); }

  static RoutineHandle WaitFrames(int numFrames, Action<> cb);  // calls `cb` immediately if `numFrames` is 0 or less
  static RoutineHandle NextFrame(Action<> cb);
  static RoutineHandle EndOfFrame(Action<> cb);  // calls `cb` after the current frame has been rendered
};

}  // namespace Hux
