#include <dlfcn.h>
#include <pthread.h>

#include <ctime>

// Where the processor draws, Mesa does so on threads, which lock a mutex to tell that they are done. The main thread
// looks without that lock, and then frees it while the last of them may still be letting go: on a busy machine that
// wrote into memory which was somebody else's by then. So whoever ends a mutex, in any library, waits here until nobody
// holds it. What its own thread holds costs a second, but that is no sound program.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
  static const auto original = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
  timespec until{};
  clock_gettime(CLOCK_REALTIME, &until);
  ++until.tv_sec;
  if (pthread_mutex_timedlock(mutex, &until) == 0) pthread_mutex_unlock(mutex);
  return original(mutex);
}
