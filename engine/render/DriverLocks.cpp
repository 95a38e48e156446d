#include <dlfcn.h>
#include <pthread.h>

#include <ctime>

// Works around a race in Mesa's software renderer. Its worker threads lock a mutex to signal that they are done. The
// main thread sees that without taking the lock, and may destroy the mutex while the last worker is still unlocking it.
// On a busy machine, that worker then writes into memory that already has another owner, and the game crashes somewhere
// else. This replacement, which all libraries use, therefore waits until nobody holds the mutex, or for at most one
// second.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
  static const auto original = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
  timespec until{};
  clock_gettime(CLOCK_REALTIME, &until);
  ++until.tv_sec;
  if (pthread_mutex_timedlock(mutex, &until) == 0) pthread_mutex_unlock(mutex);
  return original(mutex);
}
