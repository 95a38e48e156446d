#pragma once

#include <gtest/gtest.h>

#include <cstddef>
#include <new>

// The sanitizers report each allocation; without them, nothing is counted.
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*,
                                                                                                 std::size_t),
                                                                               void (*freed)(const volatile void*));

namespace engine {

// For tests: returns how many allocations `run` makes on this thread.
template <class Run>
int CountAllocations(const Run& run) {
  static thread_local int allocations = 0;  // excludes the allocations of other threads
  static const bool canCount =
      __sanitizer_install_malloc_and_free_hooks &&
      __sanitizer_install_malloc_and_free_hooks([](auto...) { ++allocations; }, [](auto...) {});
  const int atFirst = allocations;
  ::operator delete(::operator new(1));
  const int before = allocations;
  EXPECT_EQ(before > atFirst, canCount);
  run();
  return allocations - before;
}

}  // namespace engine
