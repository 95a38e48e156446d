#include <dlfcn.h>
#include <pthread.h>

#include <ctime>

// Where the processor draws, Mesa's threads lock a mutex to tell that they are done. The main thread sees that without
// the lock, and frees the mutex while the last of them may still be letting go of it. On a busy machine that writes
// into memory which has another owner by then, and ends the game somewhere else. So whoever ends a mutex, in any
// library, waits here until nobody holds it. Who ends one that he holds himself, which nobody should, loses a second.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
  static const auto original = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
  timespec until{};
  clock_gettime(CLOCK_REALTIME, &until);
  ++until.tv_sec;
  if (pthread_mutex_timedlock(mutex, &until) == 0) pthread_mutex_unlock(mutex);
  return original(mutex);
}
