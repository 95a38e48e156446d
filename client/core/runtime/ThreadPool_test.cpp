/*
 * Checks the pool's concurrency limit, its handling of exceptions, draining by the caller, and
 * restarting. The tests synchronise through Stop, promises or `done` instead of sleeping, so they
 * don't depend on timing.
 */
#include "client/core/runtime/ThreadPool.h"

#include <gmock/gmock.h>

#include <future>

namespace Hux {
namespace {

TEST(ThreadPool, RunsAllTasksAFewAtATime) {
  // Declared before the pool, so that they outlive its threads.
  std::atomic<int> running = 0;
  std::atomic<bool> isCrowded = false;
  std::vector<std::shared_ptr<ThreadPool::AsyncTask>> tasks;
  ThreadPool pool(2);
  for (int i = 0; i < 40; ++i) {
    tasks.push_back(pool.Queue([&, i] {
      if (++running > 2) isCrowded = true;
      std::this_thread::yield();
      --running;
      if (i == 5) throw std::runtime_error("one fails");
    }));
  }
  pool.Stop();  // returns only when all have run
  EXPECT_FALSE(isCrowded);
  for (int i = 0; i < 40; ++i) {
    EXPECT_TRUE(tasks[i]->done);
    EXPECT_EQ(tasks[i]->exception != nullptr, i == 5);
  }
}

TEST(ThreadPool, CallerCanRunOrDropQueuedTasks) {
  std::vector<int> ran;
  // Without threads, tasks run just when the test asks, so `ran` has an exact order and needs no
  // lock.
  ThreadPool pool(0);
  const auto dropped = pool.Queue([&] { ran.push_back(0); });
  pool.Clear();
  for (int i = 1; i < 4; ++i) pool.Queue([&, i] { ran.push_back(i); });
  EXPECT_TRUE(pool.JoinForOne());
  EXPECT_THAT(ran, testing::ElementsAre(1));
  pool.Wait();
  EXPECT_FALSE(pool.JoinForOne());
  EXPECT_THAT(ran, testing::ElementsAre(1, 2, 3));
  EXPECT_FALSE(dropped->done);
}

TEST(ThreadPool, DestroyingATaskMayQueueMore) {
  ThreadPool pool(1);
  std::promise<void> queued, ran;
  // A shared_ptr made from null still calls its deleter when its last owner goes. Destroying the
  // first action therefore queues the second task, which would deadlock if the worker held the
  // mutex.
  std::shared_ptr<void> last(nullptr, [&](void*) { pool.Queue([&] { ran.set_value(); }); });
  pool.Queue([&queued, last = std::move(last)] { queued.get_future().wait(); });
  queued.set_value();  // from here on only the pool holds the task
  ran.get_future().wait();
}

TEST(ThreadPool, StartsAgainAfterAStop) {
  ThreadPool pool(1);
  pool.Stop();
  const auto task = pool.Queue([] {});
  pool.Start();
  while (!task->done) std::this_thread::yield();
}

}  // namespace
}  // namespace Hux
