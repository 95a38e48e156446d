#pragma once

#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

struct RewardCell {
  int row, column;
  engine::Json data;
};

// Returns the existing cells in a calendar's "items", row by row, within its "rows" and "columns". Rows and cells can
// be lists, or tables whose keys are indices.
std::vector<RewardCell> ReadRewardGrid(const engine::Json& table);

// Returns a prize for each table in the list. Unlike Dot::List, keeps invalid prizes.
std::vector<RedeemerItem> ReadPrizes(const engine::Json& list);

}  // namespace Hux::Zentro
