#pragma once

#include <cstdint>

#include "client/rules/PlayerFacts.h"

struct MarchRules {
  // Returns how many armies can be out at the same time.
  static std::int32_t MaxMarches(const PlayerFacts& player, std::int64_t now);
};
