#pragma once

#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

struct RewardCell {
  int row, column;
  engine::Json data;
};

// The cells that a calendar's table really has in its "items", row by row, as far as its "rows" and "columns" reach.
// Rows and cells come as lists, or as tables whose names are their numbers.
std::vector<RewardCell> ReadRewardGrid(const engine::Json& table);

}  // namespace Hux::Zentro
