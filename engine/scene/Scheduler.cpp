#include "engine/scene/Scheduler.h"

#include "engine/core/Log.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Component.h"

namespace engine {

RoutineHandle Scheduler::Start(Component& owner, Routine routine, std::string name) {
  auto run = std::make_shared<RoutineRun>(std::move(routine), &owner, std::move(name));
  runs_.push_back(run);
  Step(*run);
  if (run->ended && runs_.back() == run) runs_.pop_back();
  return RoutineHandle(std::move(run));
}

void Scheduler::Stop(RoutineRun& run) {
  run.ended = true;
  if (!run.stepping) run.routine = {};  // a running routine is destroyed by Step instead, at its next wait
}

void Scheduler::Resume() {
  ResumeIf([](const Wait& wait) { return wait.kind != Wait::Kind::EndOfFrame; });
  // Routines that waited for another routine continue in the frame in which that routine ends.
  while (ResumeIf([](const Wait& wait) { return wait.kind == Wait::Kind::Handle; })) {
  }
  DropEnded();
}

void Scheduler::ResumeEndOfFrame() {
  ResumeIf([](const Wait& wait) { return wait.kind == Wait::Kind::EndOfFrame; });
  DropEnded();
}

template <class Which>
bool Scheduler::ResumeIf(Which&& which) {
  bool resumed = false;
  const std::size_t count = runs_.size();  // routines that start during this pass have already run their first step
  for (std::size_t i = 0; i < count; ++i) {
    RoutineRun& run = *runs_[i];
    if (run.ended || !which(run.routine.Waiting())) continue;
    bool isOver = false;
    run.stepping = true;  // keeps the routine alive in case its own condition stops it
    const bool isChecked = Guarded([&] { return DescribeForLog(run); }, [&] { isOver = IsWaitOver(run); });
    run.stepping = false;
    if (!isChecked || run.ended) Stop(run);
    if (!isOver || run.ended) continue;
    Step(run);
    resumed = true;
  }
  return resumed;
}

void Scheduler::Step(RoutineRun& run) {
  const ScopedTimer timer(Job::Routine, [&] { return run.name.empty() ? TypeName(typeid(*run.owner)) : run.name; });
  run.stepping = true;
  bool continues = false;
  Guarded([&] { return DescribeForLog(run); }, [&] { continues = run.routine.Step(); });
  run.stepping = false;
  if (!continues || run.ended) return Stop(run);

  const Wait& wait = run.routine.Waiting();
  run.since = time::FrameNumber();
  run.mayEndInSameFrame = (wait.run && !wait.run->ended) || wait.operation || wait.kind == Wait::Kind::EndOfFrame;
  run.due = wait.seconds + (wait.kind == Wait::Kind::Seconds ? time::Game() : time::Real());
}

bool Scheduler::IsWaitOver(const RoutineRun& run) {
  // Rounding errors of the clocks must not delay a routine by a frame.
  const float rounding = time::UnscaledFrameTime() / 100;
  if (run.since == time::FrameNumber() && !run.mayEndInSameFrame) return false;
  const Wait& wait = run.routine.Waiting();
  switch (wait.kind) {
    case Wait::Kind::Seconds: return time::Game() + rounding >= run.due;
    case Wait::Kind::RealSeconds: return time::Real() + rounding >= run.due;
    case Wait::Kind::Until: return wait.condition() || (wait.seconds > 0 && time::Real() + rounding >= run.due);
    case Wait::Kind::Operation: return !wait.operation || wait.operation->IsDone();
    case Wait::Kind::Handle: return !wait.run || wait.run->ended;
    case Wait::Kind::Frame:
    case Wait::Kind::EndOfFrame: break;
  }
  return true;
}

std::string Scheduler::DescribeForLog(const RoutineRun& run) {
  return fmt::format("{} of {}", run.name.empty() ? "a routine" : run.name, run.owner->DescribeForLog());
}

void Scheduler::DropEnded() {
  std::erase_if(runs_, [](const auto& run) { return run->ended; });
}

}  // namespace engine
