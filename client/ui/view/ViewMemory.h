#pragma once

#include <memory>
#include <memory_resource>
#include <utility>
#include <vector>

namespace ReactiveViewLayer {

// Every render describes all that it shows anew. What it needs for that comes from one pool, so that a screen which stays
// as it is asks the system for no memory. Main thread.
std::pmr::memory_resource* ViewMemory();

template <class T, class... Args>
std::shared_ptr<T> MakePooled(Args&&... args) {
  return std::allocate_shared<T>(std::pmr::polymorphic_allocator<T>(ViewMemory()), std::forward<Args>(args)...);
}

template <class T>
struct PooledList : std::pmr::vector<T> {
  PooledList() : std::pmr::vector<T>(ViewMemory()) {}
  PooledList(const PooledList& other) : std::pmr::vector<T>(other, ViewMemory()) {}
  PooledList(PooledList&&) noexcept = default;
  PooledList& operator=(const PooledList&) = default;
  PooledList& operator=(PooledList&&) noexcept = default;
};

}  // namespace ReactiveViewLayer
