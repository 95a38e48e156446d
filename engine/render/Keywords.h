#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/render/Property.h"

namespace engine {

// Keywords that enable branches of a shader: each is a #define while it is enabled.
class Keywords {
 public:
  bool Has(Property keyword) const { return std::ranges::binary_search(ids_, keyword.Id()); }
  void Set(Property keyword, bool on) {
    if (Has(keyword) == on) return;
    const auto position = std::ranges::lower_bound(ids_, keyword.Id());
    if (on) {
      ids_.insert(position, keyword.Id());
    } else {
      ids_.erase(position);
    }
    ++version_;
  }
  std::uint32_t Version() const { return version_; }

 private:
  std::vector<int> ids_;  // sorted
  std::uint32_t version_ = 0;
};

}  // namespace engine
