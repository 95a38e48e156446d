#pragma once

#include <memory>
#include <memory_resource>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace ReactiveViewLayer {

// Returns the memory pool for descriptions of views. Every render describes everything again, but with the pool,
// rendering an unchanged screen allocates nothing from the system. Main thread.
std::pmr::memory_resource* ViewMemory();

template <class T, class... Args>
std::shared_ptr<T> MakePooled(Args&&... args) {
  return std::allocate_shared<T>(std::pmr::polymorphic_allocator<T>(ViewMemory()), std::forward<Args>(args)...);
}

// A list or a string in the memory of that pool. Copies are also allocated there.
template <class Container>
struct Pooled : Container {
  Pooled() : Container(ViewMemory()) {}
  explicit Pooled(std::string_view text) requires std::is_same_v<Container, std::pmr::string>
      : Container(text, ViewMemory()) {}
  Pooled(const Pooled& other) : Container(other, ViewMemory()) {}
  Pooled(Pooled&&) noexcept = default;
  Pooled& operator=(const Pooled&) = default;
  Pooled& operator=(Pooled&&) noexcept = default;
};
template <class T>
using PooledList = Pooled<std::pmr::vector<T>>;
using PooledText = Pooled<std::pmr::string>;

}  // namespace ReactiveViewLayer
