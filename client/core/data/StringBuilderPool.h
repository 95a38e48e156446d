#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Hux {

// A pool of strings with spare capacity, so that building a string needs no allocation. Any thread may use it.
//   std::string sb = StringBuilderPool::Acquire();
//   ...
//   return StringBuilderPool::ReleaseAndReturn(std::move(sb));
class StringBuilderPool {
 public:
  static constexpr std::size_t BUILDER_CAPACITY = 2048;
  static constexpr std::size_t MAX_CAPACITY = 4096;  // larger strings are not reused
  static constexpr std::size_t MAX_BUILDERS = 4;

  static std::string Acquire(std::string_view str = {});
  static void Release(std::string&& sb);
  static std::string ReleaseAndReturn(std::string&& sb);
};

}  // namespace Hux
