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

// A few threads that run queued tasks, oldest first. Any thread may queue tasks.
class ThreadPool {
 public:
  struct AsyncTask {
    std::function<void()> action;
    std::exception_ptr exception;    // what the action threw; the pool carries on
    std::atomic<bool> done = false;  // the action has ended, and `exception` is final
  };

  explicit ThreadPool(int maxThreads);  // also starts the threads
  ~ThreadPool();                        // waits for running tasks, drops queued ones

  std::shared_ptr<AsyncTask> Queue(std::function<void()> action);
  void Wakeup() { _wake.notify_one(); }  // wakes a thread that waits for tasks
  void Clear();                          // drops the queued tasks
  bool JoinForOne();                     // runs the oldest task on the calling thread; false if none is queued
  void Wait();                           // runs all queued tasks on the calling thread

  void Start();  // does nothing if the pool is already running
  void Stop();   // ends the threads, then runs the remaining tasks on the calling thread, which must not be the pool's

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
