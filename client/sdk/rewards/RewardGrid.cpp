#include "client/sdk/rewards/RewardGrid.h"

#include <map>

#include "client/core/data/Dot.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

static std::map<int, engine::Json> ReadNumbered(const engine::Json& row, int count) {
  std::map<int, engine::Json> numbered;
  for (std::size_t i = 0; i < row.Items().size(); ++i) numbered.emplace(static_cast<int>(i), row[i]);
  for (const auto& [name, value] : row.Members()) {
    if (const auto number = engine::TextToInteger<int>(name)) numbered.emplace(*number, value);
  }
  std::erase_if(numbered, [count](const auto& entry) {
    return entry.first < 0 || entry.first >= count || entry.second.IsNull();
  });
  return numbered;
}

std::vector<RewardCell> ReadRewardGrid(const engine::Json& table) {
  std::vector<RewardCell> cells;
  for (const auto& [row, items] : ReadNumbered(table["items"], Dot::Integer("rows", table))) {
    for (const auto& [column, cell] : ReadNumbered(items, Dot::Integer("columns", table))) {
      cells.push_back({row, column, cell});
    }
  }
  return cells;
}

std::vector<RedeemerItem> ReadPrizes(const engine::Json& list) {
  std::vector<RedeemerItem> prizes;
  for (const engine::Json& each : list.Items()) {
    if (each.IsTable()) prizes.emplace_back(each);
  }
  return prizes;
}

}  // namespace Hux::Zentro
