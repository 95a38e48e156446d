/*
 * Makes the values that routines wait with, and steps routines. A step goes to the innermost
 * nested routine first; the outer one resumes only when the inner one has ended.
 */
#include "engine/scene/Routine.h"

#include "engine/scene/Scheduler.h"

namespace engine {

Wait NextFrame() { return {}; }
Wait Seconds(float seconds) { return {.kind = Wait::Kind::Seconds, .seconds = seconds}; }
Wait RealSeconds(float seconds) { return {.kind = Wait::Kind::RealSeconds, .seconds = seconds}; }
Wait Until(std::function<bool()> condition, float timeoutRealSeconds) {
  return {.kind = Wait::Kind::Until, .seconds = timeoutRealSeconds, .condition = std::move(condition)};
}
Wait EndOfFrame() { return {.kind = Wait::Kind::EndOfFrame}; }
Wait Done(std::shared_ptr<Operation> operation) {
  return {.kind = Wait::Kind::Operation, .operation = std::move(operation)};
}
Wait Ended(const RoutineHandle& routine) { return {.kind = Wait::Kind::Handle, .run = routine.Run()}; }

Routine::~Routine() {
  if (!frame_) return;
  frame_.promise().inner = {};  // first, because the inner routine may use variables of this one
  frame_.destroy();
}

bool Routine::Step() {
  if (IsDone()) return false;
  promise_type& promise = frame_.promise();
  if (!promise.inner.IsDone() && promise.StepInner()) return true;
  // If the inner routine has thrown, its exception is rethrown inside this one at its co_await,
  // where it may be caught. What leaves this routine is stored in the promise again, and the next
  // line throws it to the caller.
  frame_.resume();
  promise.Rethrow();
  return !frame_.done();
}

const Wait& Routine::Waiting() const {
  static const Wait nothing;
  if (!frame_) return nothing;
  const promise_type& promise = frame_.promise();
  return promise.inner.IsDone() ? promise.wait : promise.inner.Waiting();
}

bool Routine::promise_type::StepInner() {
  try {
    if (inner.Step()) return true;
  } catch (...) {
    error = std::current_exception();
  }
  // Destroys the variables of the ended routine before the outer one goes on.
  inner = {};
  return false;
}

bool RoutineHandle::IsRunning() const { return run_ && !run_->ended; }

}  // namespace engine
