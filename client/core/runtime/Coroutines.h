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

  // Timers. Clearing one keeps its callback from being called again; null is allowed.
  struct IntervalHandle {
    bool Running = true;
  };
  using Handle = std::shared_ptr<IntervalHandle>;
  static Handle SetUpdate(Action<> cb);            // now, and then each frame
  static Handle SetInterval(Action<> cb, int ms);  // every `ms` of real time from call to call, at most once per frame
  static Handle SetTimeout(Action<> cb, int ms);   // once, in game time
  static void ClearUpdate(const Handle& handle);
  static void ClearInterval(const Handle& handle) { ClearUpdate(handle); }
  static void ClearTimeout(const Handle& handle) { ClearUpdate(handle); }

  static RoutineHandle WaitFrames(int numFrames, Action<> cb);  // immediately for 0 or less
  static RoutineHandle NextFrame(Action<> cb);
  static RoutineHandle EndOfFrame(Action<> cb);  // after the current frame has been rendered
};

}  // namespace Hux
