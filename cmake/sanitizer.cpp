// Part of every program that is built with sanitizers: configures them for third-party libraries.

// After a library is unloaded, its symbols are unknown and its remaining memory looks like a leak. So libraries are
// never unloaded.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus\n"; }

extern "C" const char* __lsan_default_options();
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// Software rendering runs on threads of its libraries, and the C library sets the time zone behind a lock.
// ThreadSanitizer can't see how either of them synchronizes.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
  return "race:swrast_dri\nmutex:swrast_dri\nrace:libgallium\nmutex:libgallium\nrace:tzset_internal\n";
}

// The deadlock detector is off, because these libraries hold more locks at once than it supports.
extern "C" const char* __tsan_default_options();
extern "C" const char* __tsan_default_options() { return "print_suppressions=0:detect_deadlocks=0"; }
