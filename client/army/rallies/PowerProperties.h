#pragma once

#include <cstdint>

// The power of two opposing armies, such as a rally and its target.
struct PowerProperties {
  std::int32_t myPower = 0, enemyPower = 0;
  bool operator==(const PowerProperties&) const = default;
};
