#pragma once

#include <cstdint>

// Two armies beside each other, such as a rally and its target.
struct PowerProperties {
  std::int32_t myPower = 0, enemyPower = 0;
  bool operator==(const PowerProperties&) const = default;
};
