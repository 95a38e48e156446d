#include "client/combat/sim/SimLogicThread.h"

#include <chrono>

#include "client/combat/sim/MemberManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/kernel/WylLogger.h"
#include "engine/core/Thread.h"

namespace WylCombatSim {

// If missing frames cannot be computed yet, the thread tries again after this time, because nothing wakes it when a
// pause ends.
static constexpr std::chrono::milliseconds kMaxSleep{5};

SimLogicThread::~SimLogicThread() { StopThread(); }

void SimLogicThread::ComSimMember_Prepare(MemberManager& mgrMembers) {
  mgrMembers.GetApparatus().Apparatus_Cog<WylCommon::DrudgeManager>()->AttachEarlobe(this);
}

void SimLogicThread::ComSimMember_Finish(MemberManager& mgrMembers) {
  mgrMembers.GetApparatus().Apparatus_Cog<WylCommon::DrudgeManager>()->DetachEarlobe(this);
  StopThread();
}

void SimLogicThread::StartThread() {
  if (threadThinker.joinable()) return;
  keepRunning = true;
  threadThinker = engine::StartThread("CombatSimLogicThinker", [this] { LogicRunner(); });
}

void SimLogicThread::StopThread() {
  if (!threadThinker.joinable()) return;
  keepRunning = false;
  KnobStateChanged();
  threadThinker.join();
}

void SimLogicThread::AcquireLock() {
  ++numWaiting_;
  protectThinking.Lock();
  --numWaiting_;
  numWaiting_.notify_all();
}

void SimLogicThread::ReleaseLock() { protectThinking.Unlock(); }

void SimLogicThread::KnobStateChanged() {
  {
    const std::lock_guard lock(workMutex_);
    mayHaveWork_ = true;
  }
  workAvailable_.notify_one();
}

void SimLogicThread::AttachKnobExecutor(std::shared_ptr<SimContextKnob> knob,
                                        std::shared_ptr<ILogicExecutor> executor) {
  {
    const std::lock_guard lock(*this);
    if (knobExecutor) return;
    knobCurrent = std::move(knob);
    knobExecutor = std::move(executor);
  }
  KnobStateChanged();
}

// The thread uses the battle only under the lock, so no step is running here. Drops the battle before the notices,
// because they may throw, and an old battle would keep the next one from being attached.
void SimLogicThread::FlagForCessation() {
  const std::lock_guard lock(*this);
  if (!knobExecutor) return;
  knobCurrent = nullptr;
  const auto executor = std::exchange(knobExecutor, nullptr);
  executor->LogicExec_NoticeDiscarded();
  for (const auto& transient : SiphonIncoming()) transient->LogicExec_NoticeDiscarded();
}

void SimLogicThread::InjectTransientExecutor(std::shared_ptr<ILogicExecutor> executor) {
  {
    const std::lock_guard lock(workMutex_);
    listIncomingTransient.push_back(std::move(executor));
  }
  KnobStateChanged();
}

std::vector<std::shared_ptr<ILogicExecutor>> SimLogicThread::SiphonIncoming() {
  const std::lock_guard lock(workMutex_);
  return std::exchange(listIncomingTransient, {});
}

void SimLogicThread::LogicRunner() {
  bool lacksFrames = false;
  while (true) {
    SleepUntilWork(lacksFrames);
    if (!keepRunning) return;
    // Lets waiting threads go first. They would hardly ever get the lock if this thread took it again immediately.
    for (int numWaiting = numWaiting_; numWaiting > 0; numWaiting = numWaiting_) numWaiting_.wait(numWaiting);
    const std::lock_guard lock(protectThinking);
    if (knobExecutor) RunPass();
    lacksFrames = knobCurrent && knobCurrent->PRODUCING_NeedLogicFrame();
  }
}

void SimLogicThread::SleepUntilWork(bool hasTimeout) {
  std::unique_lock lock(workMutex_);
  const auto hasWork = [this] { return mayHaveWork_; };
  if (hasTimeout) {
    workAvailable_.wait_for(lock, kMaxSleep, hasWork);
  } else {
    workAvailable_.wait(lock, hasWork);
  }
  mayHaveWork_ = false;
}

// Returns false if the executor throws, which is logged.
static bool RunExecutor(ILogicExecutor& executor) {
  try {
    executor.LogicExec_Runner();
    return true;
  } catch (...) {
    WylCommon::WylLogger::GetLogger<SimLogicThread>().ReportException(std::current_exception(), /*suppressed=*/false,
                                                                      "ThinkThread Exception");
    return false;
  }
}

void SimLogicThread::RunPass() {
  for (const auto& transient : SiphonIncoming()) {
    RunExecutor(*transient);
    transient->LogicExec_NoticeDiscarded();
  }
  if (!knobCurrent->hasFailed) knobCurrent->hasFailed = !RunExecutor(*knobExecutor);
}

}  // namespace WylCombatSim
