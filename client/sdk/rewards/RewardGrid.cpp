#include "client/sdk/rewards/RewardGrid.h"

#include <map>

#include "client/core/data/Dot.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

// Returns the elements of a list, or of a table whose keys are indices, by their index. Leaves out nulls, and elements
// whose index is not below `count`.
static std::map<int, engine::Json> ElementsByIndex(const engine::Json& elements, int count) {
  std::map<int, engine::Json> byIndex;
  for (std::size_t i = 0; i < elements.Items().size(); ++i) byIndex.emplace(static_cast<int>(i), elements[i]);
  for (const auto& [key, value] : elements.Members()) {
    if (const auto index = engine::TextToInteger<int>(key)) byIndex.emplace(*index, value);
  }
  std::erase_if(byIndex, [count](const auto& entry) {
    const auto& [index, value] = entry;
    return index < 0 || index >= count || value.IsNull();
  });
  return byIndex;
}

std::vector<RewardCell> ReadRewardGrid(const engine::Json& table) {
  std::vector<RewardCell> cells;
  for (const auto& [row, items] : ElementsByIndex(table["items"], Dot::Integer("rows", table))) {
    for (const auto& [column, cell] : ElementsByIndex(items, Dot::Integer("columns", table))) {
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
