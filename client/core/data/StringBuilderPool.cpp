#include "client/core/data/StringBuilderPool.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/NeverDestroyed.h"

namespace Hux {
namespace {

struct Idle {
  std::mutex mutex;
  std::vector<std::string> _sbs;
};
Idle& TheIdle() {
  static engine::NeverDestroyed<Idle> idle;
  return *idle;
}

}  // namespace

std::string StringBuilderPool::Acquire(std::string_view str) {
  std::string sb;
  {
    Idle& idle = TheIdle();
    std::lock_guard lock(idle.mutex);
    if (!idle._sbs.empty()) {
      sb.swap(idle._sbs.back());
      idle._sbs.pop_back();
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
  Idle& idle = TheIdle();
  std::lock_guard lock(idle.mutex);
  if (idle._sbs.size() < MAX_BUILDERS) idle._sbs.push_back(std::move(released));
}

std::string StringBuilderPool::ReleaseAndReturn(std::string&& sb) {
  std::string text(sb.data(), sb.size());  // a copy without spare capacity
  Release(std::move(sb));
  return text;
}

}  // namespace Hux
