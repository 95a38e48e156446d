#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace Hux {

// A few threads that run what is queued, the oldest first. Any thread may queue.
class ThreadPool {
 public:
  struct AsyncTask {
    std::function<void()> action;
    std::exception_ptr exception;    // what the action threw; the pool carries on
    std::atomic<bool> done = false;  // it ran, and `exception` is settled
  };

  explicit ThreadPool(int maxThreads);  // and starts them
  ~ThreadPool();                        // waits for tasks that run, drops those that wait

  std::shared_ptr<AsyncTask> Queue(std::function<void()> action);
  void Clear();       // drops those that wait
  bool JoinForOne();  // runs the oldest on the calling thread; false when none waits
  void Wait();        // runs all that wait on the calling thread

  void Start();  // nothing when it runs already
  void Stop();   // ends the threads, then runs what is left on the calling one, which must be none of them

 private:
  std::shared_ptr<AsyncTask> TakeOldest();
  static void Run(AsyncTask& task);
  void Work();
  void EndThreads();

  const int _maxThreads;
  std::mutex _mutex;
  std::condition_variable _wake;
  std::deque<std::shared_ptr<AsyncTask>> _queue;
  bool _running = false;
  std::vector<std::thread> _threads;
};

}  // namespace Hux
