/*
 * Checks that destroying a held mutex returns only after its holder has unlocked it.
 */
#include <gtest/gtest.h>
#include <pthread.h>

#include <atomic>
#include <latch>
#include <thread>

namespace {

TEST(DriverLocks, DestroyingAMutexWaitsForItsHolder) {
#ifdef __SANITIZE_THREAD__
  GTEST_SKIP() << "ThreadSanitizer reports the destruction of a locked mutex";
#endif
  pthread_mutex_t mutex = PTHREAD_MUTEX_INITIALIZER;
  std::latch isHeld(1);
  std::atomic<bool> isLeaving = false;
  std::thread holder([&] {
    pthread_mutex_lock(&mutex);
    isHeld.count_down();
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // Set before the unlock, so whoever has waited for the mutex sees true.
    isLeaving = true;
    pthread_mutex_unlock(&mutex);
  });
  // Makes sure that the thread holds the mutex before the destruction starts.
  isHeld.wait();
  EXPECT_EQ(pthread_mutex_destroy(&mutex), 0);
  EXPECT_TRUE(isLeaving);
  holder.join();
}

}  // namespace
