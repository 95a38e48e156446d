#include "client/kernel/LaborPoolCog.h"

#include "engine/core/Thread.h"

namespace WylCommon {

LaborPoolCog::LaborPoolCog()
    : MAX_THREADS(std::max(2, static_cast<int>(std::thread::hardware_concurrency()) - 1)),
      log(WylLogger::GetLogger<LaborPoolCog>()) {}

LaborPoolCog::~LaborPoolCog() { PoolShutdown(); }

void LaborPoolCog::QueueLaborTask(std::shared_ptr<ILabor> labor) {
  std::lock_guard lock(protectIncoming);
  listTasksIncoming.push_back(std::move(labor));
  protectIncoming.Nudge();
}

void LaborPoolCog::PoolStartup() {
  {
    std::lock_guard lock(protectIncoming);
    flagRunLaborRun = true;
  }
  for (int i = 0; i < MAX_THREADS; ++i) {
    listLaborThreads.push_back(engine::StartThread(fmt::format("Labor_{:02}", i), [this] { Work(); }));
  }
}

void LaborPoolCog::PoolShutdown() {
  {
    std::lock_guard lock(protectIncoming);
    flagRunLaborRun = false;
    protectIncoming.Nudge();
  }
  for (std::thread& thread : listLaborThreads) thread.join();
  listLaborThreads.clear();
  // Declared before the locks, so that the tasks are destroyed only after both locks are released: a task's destructor
  // may queue another task.
  std::deque<std::shared_ptr<ILabor>> dropped;
  std::vector<FinishedLabor> uncompleted;
  std::lock_guard incoming(protectIncoming);
  dropped.swap(listTasksIncoming);
  std::lock_guard complete(protectComplete);
  uncompleted.swap(listTasksCompleted);
}

void LaborPoolCog::Work() {
  while (std::shared_ptr<ILabor> labor = NextTask()) {
    const bool succeeded = Try(*labor, &ILabor::Labor_Run, "Error processing labor task: ");
    std::lock_guard lock(protectComplete);
    listTasksCompleted.push_back({std::move(labor), succeeded});
    anyCompleted_ = true;
  }
}

bool LaborPoolCog::Try(ILabor& labor, void (ILabor::*step)(), std::string_view errorMessage) {
  try {
    (labor.*step)();
    return true;
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/false,
                        std::string(errorMessage) + engine::TypeName(typeid(labor)));
    return false;
  }
}

std::shared_ptr<ILabor> LaborPoolCog::NextTask() {
  std::lock_guard lock(protectIncoming);
  while (flagRunLaborRun && listTasksIncoming.empty()) protectIncoming.Wait();
  if (!flagRunLaborRun) return nullptr;
  std::shared_ptr<ILabor> task = std::move(listTasksIncoming.front());
  listTasksIncoming.pop_front();
  return task;
}

void LaborPoolCog::CompleteLabors() {
  if (!anyCompleted_) return;
  std::vector<FinishedLabor> completed;
  {
    std::lock_guard lock(protectComplete);
    completed.swap(listTasksCompleted);
    anyCompleted_ = false;
  }
  for (const auto& [labor, succeeded] : completed) {
    if (succeeded) Try(*labor, &ILabor::Labor_Complete, "Error completing labor task: ");
  }
}

}  // namespace WylCommon
