#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A cell of the home base's grid.
struct RegionPos {
  std::int32_t px = 0;
  std::int32_t py = 0;

  RegionPos() = default;
  RegionPos(std::int32_t px, std::int32_t py) : px(px), py(py) {}
  // Reads "3,4", "3|4" or "3/4". A string without a separator gives (0, 0); parts that are not numbers throw.
  explicit RegionPos(std::string_view text);

  bool operator==(const RegionPos&) const = default;
  std::string ToString() const;  // "3,4"

  static void describe(auto& type) { Fields<&RegionPos::px, &RegionPos::py>(type); }
};
