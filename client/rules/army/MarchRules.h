#pragma once

#include <cstdint>

#include "client/rules/PlayerFacts.h"

struct MarchRules {
  static std::int32_t MaxMarches(const PlayerFacts& player,
                                 std::int64_t now);  // how many armies can be out at the same time
};
