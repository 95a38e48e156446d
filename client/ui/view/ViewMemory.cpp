#include "client/ui/view/ViewMemory.h"

namespace ReactiveViewLayer {

std::pmr::memory_resource* ViewMemory() {
  // Never destroyed, as screens that end with the program still return their memory.
  static auto& pool = *new std::pmr::unsynchronized_pool_resource({.largest_required_pool_block = 1 << 16});
  return &pool;
}

}  // namespace ReactiveViewLayer
