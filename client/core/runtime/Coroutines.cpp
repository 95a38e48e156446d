/*
 * Runs each timer as a coroutine on one host component, which Instance creates on demand. The
 * public functions wrap their callback in a routine and pass it to Run. Timers share an
 * IntervalHandle with their routine: clearing only sets its flag, and the routine ends when it
 * next reads it. WaitFrames, NextFrame and EndOfFrame return the routine's own handle instead,
 * which Stop takes.
 */
#include "client/core/runtime/Coroutines.h"

#include "client/core/runtime/Time.h"
#include "engine/scene/SceneObject.h"

namespace Hux {
namespace {

using engine::Routine;

struct CoreCoroutines : engine::Component {};

CoreCoroutines& Instance() {
  static engine::Ref<CoreCoroutines> _this;
  // Null at first, and again after the host is destroyed. The new host does not take over the old
  // one's routines.
  if (!_this) {
    engine::SceneObject* host = engine::SceneObject::Create("COROUTINES");
    host->hideFlags = 61;  // nonzero: developer tools ignore the object
    host->KeepAcrossScenes();
    _this = host->Add<CoreCoroutines>();
  }
  return *_this;
}

// Steps `function` by hand, so that no step runs while the owner is inactive. The owner is checked
// again after each wait, since it may have been destroyed meanwhile.
Routine _RunOwned(engine::Ref<engine::Component> owner, Routine function) {
  while (true) {
    while (owner && !owner->IsActiveAndEnabled()) co_await engine::NextFrame();
    if (!owner || !function.Step()) co_return;
    co_await engine::Wait(function.Waiting());
  }
}

// Takes its parameters by value because the routine outlives the call that made it; references
// would dangle after the first wait.
Routine _SetUpdate(Coroutines::Handle handle, Action<> cb) {
  while (handle->Running) {
    cb();
    co_await engine::NextFrame();
  }
}

Routine _SetInterval(Coroutines::Handle handle, Action<> cb, float seconds) {
  float due = Time::realtimeSinceStartup() + seconds;
  while (true) {
    if (Time::realtimeSinceStartup() >= due) {
      // Read only when a call is due, so the routine of a cleared timer lives on until then.
      if (!handle->Running) co_return;
      cb();
      // Counted from this call, not from the old due time, so late frames add up: at 0.1 s per
      // frame, 250 ms becomes 0.3 s.
      due = Time::realtimeSinceStartup() + seconds;
    }
    co_await engine::NextFrame();
  }
}

Routine _SetTimeout(Coroutines::Handle handle, Action<> cb, float seconds) {
  co_await engine::Seconds(seconds);
  if (handle->Running) cb();
}

Routine _WaitFrames(int numFrames, Action<> cb) {
  for (; numFrames > 0; --numFrames) co_await engine::NextFrame();
  cb();
}

Routine _EndOfFrame(Action<> cb) {
  co_await engine::EndOfFrame();
  cb();
}

}  // namespace

Coroutines::RoutineHandle Coroutines::Run(Routine function) { return Instance().StartRoutine(std::move(function)); }
Coroutines::RoutineHandle Coroutines::Run(engine::Ref<engine::Component> owner, Routine function) {
  return Run(_RunOwned(owner, std::move(function)));
}
void Coroutines::Stop(const RoutineHandle& c) {
  // Without this check, a handle that has ended could make Instance create a host for nothing.
  if (c.IsRunning()) Instance().StopRoutine(c);
}

Coroutines::Handle Coroutines::SetUpdate(Action<> cb) {
  auto handle = std::make_shared<IntervalHandle>();
  Run(_SetUpdate(handle, std::move(cb)));
  return handle;
}

Coroutines::Handle Coroutines::SetInterval(Action<> cb, int ms) {
  auto handle = std::make_shared<IntervalHandle>();
  Run(_SetInterval(handle, std::move(cb), static_cast<float>(ms) / 1000));
  return handle;
}

Coroutines::Handle Coroutines::SetTimeout(Action<> cb, int ms) {
  auto handle = std::make_shared<IntervalHandle>();
  Run(_SetTimeout(handle, std::move(cb), static_cast<float>(ms) / 1000));
  return handle;
}

void Coroutines::ClearUpdate(const Handle& handle) {
  if (handle) handle->Running = false;
}

Coroutines::RoutineHandle Coroutines::WaitFrames(int numFrames, Action<> cb) {
  return Run(_WaitFrames(numFrames, std::move(cb)));
}
Coroutines::RoutineHandle Coroutines::NextFrame(Action<> cb) { return WaitFrames(1, std::move(cb)); }
Coroutines::RoutineHandle Coroutines::EndOfFrame(Action<> cb) { return Run(_EndOfFrame(std::move(cb))); }

}  // namespace Hux
