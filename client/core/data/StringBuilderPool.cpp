#include "client/core/data/StringBuilderPool.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/NeverDestroyed.h"

namespace Hux {
namespace {

struct Pool {
  std::mutex mutex;
  std::vector<std::string> _sbs;
};
Pool& ThePool() {
  static engine::NeverDestroyed<Pool> pool;
  return *pool;
}

}  // namespace

std::string StringBuilderPool::Acquire(std::string_view str) {
  std::string sb;
  {
    Pool& pool = ThePool();
    std::lock_guard lock(pool.mutex);
    if (!pool._sbs.empty()) {
      sb.swap(pool._sbs.back());
      pool._sbs.pop_back();
    }
  }
  if (sb.capacity() < BUILDER_CAPACITY) sb.reserve(BUILDER_CAPACITY);
  sb = str;
  return sb;
}

void StringBuilderPool::Release(std::string&& sb) {
  std::string released = std::move(sb);
  if (released.capacity() > MAX_CAPACITY) return;
  released.clear();
  Pool& pool = ThePool();
  std::lock_guard lock(pool.mutex);
  if (pool._sbs.size() < MAX_BUILDERS) pool._sbs.push_back(std::move(released));
}

std::string StringBuilderPool::ReleaseAndReturn(std::string&& sb) {
  std::string text(sb.data(), sb.size());  // a copy without spare capacity
  Release(std::move(sb));
  return text;
}

}  // namespace Hux
