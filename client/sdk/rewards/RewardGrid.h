#pragma once

#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

struct RewardCell {
  int row, column;
  engine::Json data;
};

// Returns the existing cells in a calendar's "items", row by row, within its "rows" and "columns". Rows and cells can
// be lists, or tables whose keys are indices.
std::vector<RewardCell> ReadRewardGrid(const engine::Json& table);

}  // namespace Hux::Zentro
