// Part of every program that is built with sanitizers: what they need to know of libraries that are not ours.

// A library that was unloaded cannot be named, and what it still holds looks like a leak. So none is.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus\n"; }

extern "C" const char* __lsan_default_options();
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// Where the processor draws, a library does that with threads of its own, in ways that the sanitizer cannot see through.
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
  return "race:swrast_dri\nrace:libgallium\ncalled_from_lib:swrast_dri\n";
}

extern "C" const char* __tsan_default_options();
extern "C" const char* __tsan_default_options() { return "print_suppressions=0"; }
