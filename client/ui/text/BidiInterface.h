#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "client/core/data/StringBuilderPool.h"

namespace Hux::UI {

// Lends strings from StringBuilderPool to code that puts text into visual order. toolkit::ToVisual does without them,
// because ICU has its own buffers.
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
