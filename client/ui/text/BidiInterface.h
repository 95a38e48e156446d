#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "client/core/data/StringBuilderPool.h"

namespace Hux::UI {

// Lends strings of the pool to code that puts text into visual order. toolkit::ToVisual needs none, because ICU has
// buffers of its own.
class BidiInterface {
 public:
  static BidiInterface& Initialize() {
    static BidiInterface instance;
    return instance;
  }
  std::string Acquire(std::string_view initialValue = {}) { return StringBuilderPool::Acquire(initialValue); }
  void Release(std::string&& builder) { StringBuilderPool::Release(std::move(builder)); }
};

}  // namespace Hux::UI
