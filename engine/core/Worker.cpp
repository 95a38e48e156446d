/*
 * Runs tasks on a fixed number of threads, which take them from one shared queue. The first call
 * of RunOnWorker starts the threads. The mutex guards the queue and the flag for the end, and a
 * change to either wakes threads through the condition variable.
 */
#include "engine/core/Worker.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Thread.h"
#include "engine/core/TypeName.h"

namespace engine {
namespace {

constexpr int kWorkers = 3;

class Workers {
 public:
  Workers() {
    for (int i = 0; i < kWorkers; ++i) threads_.push_back(StartThread("engine worker", [this] { Work(); }));
  }
  ~Workers() {
    {
      std::lock_guard lock(mutex_);
      isEnding_ = true;
    }
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
  }

  void Add(std::function<void()> task) {
    {
      std::lock_guard lock(mutex_);
      tasks_.push_back(std::move(task));
    }
    wake_.notify_one();
  }

 private:
  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      wake_.wait(lock, [this] { return isEnding_ || !tasks_.empty(); });
      // Checked before the queue, so waiting tasks are dropped, while the destructor waits for
      // running ones.
      if (isEnding_) return;
      {
        const std::function<void()> task = std::move(tasks_.front());
        tasks_.pop_front();
        // Others can add and take tasks meanwhile; even this task can call RunOnWorker. It is also
        // destroyed before the mutex is locked again.
        lock.unlock();
        const ScopedTimer timer(Job::Work, [&] { return TypeName(task.target_type()); });
        Guarded("a task of an engine worker", task);
      }
      lock.lock();
    }
  }

  std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<std::function<void()>> tasks_;
  bool isEnding_ = false;
  std::vector<std::thread> threads_;
};

}  // namespace

void RunOnWorker(std::function<void()> task) {
  static Workers workers;
  workers.Add(std::move(task));
}

}  // namespace engine
