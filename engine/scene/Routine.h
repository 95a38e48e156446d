#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "engine/core/Operation.h"
#include "engine/core/Value.h"

// A routine is a function that runs over several frames. It returns Routine and waits with co_await:
//
//   Routine Fade(Ref<Panel> panel, float seconds) {   // parameters by value or as handles, never by reference
//     while (panel && panel->alpha > 0) {
//       panel->alpha -= time::FrameTime() / seconds;
//       co_await NextFrame();
//     }
//     co_await Close(panel);                          // waits until another routine has ended
//   }
//
// Component::StartRoutine begins a routine immediately, and continues it in later frames. Other code may also step a
// routine by hand.
namespace engine {

class RoutineHandle;
struct RoutineRun;  // a started routine, as the scheduler keeps it

// What a routine waits for.
struct Wait {
  enum class Kind { Frame, Seconds, RealSeconds, Until, EndOfFrame, Operation, Handle };
  Kind kind = Kind::Frame;
  float seconds = 0;                     // duration for Seconds and RealSeconds; timeout for Until, 0: none
  std::function<bool()> condition = {};  // for Until
  std::shared_ptr<Operation> operation = {};
  std::shared_ptr<RoutineRun> run = {};  // for Handle
  Value value = {};                      // what the routine passed to co_yield, for code that steps it by hand
};
Wait NextFrame();
Wait Seconds(float seconds);      // of game time, which depends on time::Scale
Wait RealSeconds(float seconds);  // independent of time::Scale
Wait Until(std::function<bool()> condition, float timeoutRealSeconds = 0);
Wait EndOfFrame();  // after the picture is complete
Wait Done(std::shared_ptr<Operation> operation);
Wait Ended(const RoutineHandle& routine);

class Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(frame_, other.frame_);
    return *this;
  }
  ~Routine();  // also destroys the variables of a routine that has not ended

  // Runs until the next wait. Returns false if the routine has ended. An exception in the routine ends it and is passed
  // on to the caller.
  bool Step();
  bool IsDone() const { return !frame_ || frame_.done(); }
  const Wait& Waiting() const;  // what it waits for; if a nested routine runs, what that routine waits for

 private:
  explicit Routine(Frame frame) : frame_(frame) {}
  Frame frame_;
};

struct Routine::promise_type {
  Wait wait;
  Routine inner;  // the routine that this one waits for
  std::exception_ptr error;

  Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
  std::suspend_always initial_suspend() const { return {}; }
  std::suspend_always final_suspend() const noexcept { return {}; }
  void return_void() const {}
  void unhandled_exception() { error = std::current_exception(); }

  std::suspend_always await_transform(Wait next) {
    wait = std::move(next);
    return {};
  }
  std::suspend_always yield_value(Value value) {
    wait = {.value = std::move(value)};
    return {};
  }

  struct Nested {
    promise_type& outer;
    bool await_ready() const { return !outer.StepInner(); }
    void await_suspend(Frame) const {}
    void await_resume() const { outer.Rethrow(); }
  };
  Nested await_transform(Routine routine) {
    inner = std::move(routine);
    return {*this};
  }

  bool StepInner();  // false if the inner routine has ended; `error` then holds what it threw
  void Rethrow() {
    if (error) std::rethrow_exception(std::exchange(error, nullptr));
  }
};

// Refers to a started routine. Copies refer to the same one; a handle does not keep it running.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : run_(std::move(run)) {}
  bool IsRunning() const;
  explicit operator bool() const { return run_ != nullptr; }
  const std::shared_ptr<RoutineRun>& Run() const { return run_; }
  bool operator==(const RoutineHandle&) const = default;

 private:
  std::shared_ptr<RoutineRun> run_;
};

}  // namespace engine
