#pragma once

#include <gtest/gtest.h>

#include <cstddef>
#include <new>

// The sanitizers tell of each allocation; without them nothing is counted.
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*,
                                                                                                 std::size_t),
                                                                               void (*freed)(const volatile void*));

namespace engine {

// For tests: how often `run` asks for memory.
template <class Run>
int CountAllocations(const Run& run) {
  static thread_local int allocations = 0;  // what other threads do is not of interest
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
