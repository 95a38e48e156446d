#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <string_view>
#include <thread>
#include <vector>

#include "client/kernel/Cog.h"
#include "client/kernel/CritProtect.h"
#include "client/kernel/WylLogger.h"

namespace WylCommon {

// A short task for a worker thread.
class ILabor {
 public:
  virtual ~ILabor() = default;
  virtual void Labor_Run() = 0;     // called on a worker thread
  virtual void Labor_Complete() {}  // called on the main thread afterwards, unless Labor_Run threw
};

// The worker threads. Tasks start in the order in which they were queued; those still queued when the client ends are
// dropped. Exceptions are logged, and do not affect other tasks. Tasks are destroyed on the main thread, so they may
// hold objects that belong to it.
class LaborPoolCog : public Cog<LaborPoolCog> {
 public:
  LaborPoolCog();
  ~LaborPoolCog() override;

  void QueueLaborTask(std::shared_ptr<ILabor> labor);  // can be called from any thread

  void Cog_Prepare(CogManager&) override { PoolStartup(); }
  void Cog_Finish(CogManager&) override { PoolShutdown(); }
  void Cog_UpdateTickMain(CogManager&, float) override { CompleteLabors(); }

 private:
  struct FinishedLabor {
    std::shared_ptr<ILabor> labor;
    bool succeeded;
  };

  void PoolStartup();
  void PoolShutdown();
  void CompleteLabors();
  void Work();
  bool Try(ILabor& labor, void (ILabor::*step)(), std::string_view errorMessage);  // logs exceptions and returns false
  std::shared_ptr<ILabor> NextTask();  // waits for a task; returns null when the pool shuts down

  const int MAX_THREADS;
  WylLogger& log;
  std::vector<std::thread> listLaborThreads;

  CritProtect protectIncoming{"Laborizer"};  // guards the next two members; workers wait on it
  bool flagRunLaborRun = false;
  std::deque<std::shared_ptr<ILabor>> listTasksIncoming;

  CritProtect protectComplete{"Laborized"};  // guards the list below
  std::vector<FinishedLabor> listTasksCompleted;
  std::atomic<bool> anyCompleted_ = false;  // lets the main thread skip the lock in most frames
};

}  // namespace WylCommon
