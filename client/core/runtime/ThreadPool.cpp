/*
 * Runs queued tasks on pool threads and on callers that lend a hand. Queue appends under `_mutex`
 * and wakes a worker; workers, JoinForOne and Wait all take tasks through TakeOldest, so each task
 * has one runner, and execute them with the mutex released.
 */
#include "client/core/runtime/ThreadPool.h"

#include "engine/core/Thread.h"

namespace Hux {

ThreadPool::ThreadPool(int maxThreads) : _maxThreads(maxThreads) { Start(); }

ThreadPool::~ThreadPool() {
  Clear();
  EndThreads();
}

std::shared_ptr<ThreadPool::AsyncTask> ThreadPool::Queue(std::function<void()> action) {
  auto task = std::make_shared<AsyncTask>(std::move(action));
  {
    std::lock_guard lock(_mutex);
    _queue.push_back(task);
  }
  Wakeup();
  return task;
}

void ThreadPool::Clear() {
  // Declared before the lock and so destroyed after it: destroying an action may call Queue, which
  // needs the mutex.
  std::deque<std::shared_ptr<AsyncTask>> dropped;
  std::lock_guard lock(_mutex);
  dropped.swap(_queue);
}

bool ThreadPool::JoinForOne() {
  std::unique_lock lock(_mutex);
  const auto task = TakeOldest();
  lock.unlock();
  if (task) Run(*task);
  return task != nullptr;
}

void ThreadPool::Wait() {
  while (JoinForOne()) {
  }
}

// Call with `_mutex` held.
std::shared_ptr<ThreadPool::AsyncTask> ThreadPool::TakeOldest() {
  if (_queue.empty()) return nullptr;
  auto task = std::move(_queue.front());
  _queue.pop_front();
  return task;
}

void ThreadPool::Run(AsyncTask& task) {
  try {
    task.action();
  } catch (...) {
    task.exception = std::current_exception();
  }
  // Set last, so a thread that sees `done` can read `exception` without a lock.
  task.done = true;
}

void ThreadPool::Start() {
  std::lock_guard lock(_mutex);
  if (std::exchange(_running, true)) return;
  for (int i = 0; i < _maxThreads; ++i) {
    _threads.push_back(engine::StartThread("threadpool", [this] { Work(); }));
  }
}

void ThreadPool::Work() {
  std::unique_lock lock(_mutex);
  while (_running) {
    auto task = TakeOldest();
    if (!task) {
      _wake.wait(lock);
      continue;
    }
    lock.unlock();
    Run(*task);
    task.reset();  // without the lock, because destroying the action may queue more tasks
    lock.lock();
  }
}

void ThreadPool::Stop() {
  EndThreads();
  Wait();
}

void ThreadPool::EndThreads() {
  std::vector<std::thread> endingThreads;
  {
    std::lock_guard lock(_mutex);
    _running = false;
    // Joined outside the lock, because workers need the mutex to finish. A second call finds no
    // threads to join.
    endingThreads.swap(_threads);
  }
  _wake.notify_all();
  for (std::thread& thread : endingThreads) thread.join();
}

}  // namespace Hux
