/*
 * Hands out one unsynchronized pool, built at the first call and asked to pool blocks up to 65536
 * bytes.
 */
#include "client/ui/view/ViewMemory.h"

#include "engine/core/NeverDestroyed.h"

namespace ReactiveViewLayer {

std::pmr::memory_resource* ViewMemory() {
  constexpr std::pmr::pool_options kOptions{.largest_required_pool_block = 1 << 16};
  static engine::NeverDestroyed<std::pmr::unsynchronized_pool_resource> pool(kOptions);
  return &*pool;
}

}  // namespace ReactiveViewLayer
