// Part of every program that is built with sanitizers: what they need to know of libraries that are not ours.

// A library that was unloaded cannot be named, and what it still holds looks like a leak. So none is.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus\n"; }

extern "C" const char* __lsan_default_options();
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// Where the processor draws, libraries do that with threads of their own, and the C library sets the time zone behind a
// lock: neither can the sanitizer see through.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
  return "race:swrast_dri\nmutex:swrast_dri\nrace:libgallium\nmutex:libgallium\nrace:tzset_internal\n";
}

// Those libraries hold more locks at a time than its search for deadlocks can count.
extern "C" const char* __tsan_default_options();
extern "C" const char* __tsan_default_options() { return "print_suppressions=0:detect_deadlocks=0"; }
