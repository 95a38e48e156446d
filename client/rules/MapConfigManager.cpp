#include "client/rules/MapConfigManager.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "engine/core/Class.h"

namespace WylCombatSim {

// The simulation reads it cell by cell.
static void CheckGrid(const MapInfo& map) {
  constexpr int kMostCells = 256, kMostDigits = 8;
  const bool hasSize = map.GridWidth > 0 && map.GridWidth <= kMostCells && map.GridHeight <= kMostCells &&
                       map.Digits > 0 && map.Digits <= kMostDigits && map.Precision > 0;
  const auto isWhole = [&](const std::string& row) {
    return hasSize && row.size() == static_cast<std::size_t>(map.GridWidth * map.Digits);
  };
  if (std::ssize(map.GridData) != map.GridHeight || !std::ranges::all_of(map.GridData, isWhole)) {
    throw std::runtime_error("its GridData has another size than it says");
  }
}

void MapConfigManager::LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) {
  auto map = engine::ReadRecord<MapConfig>(config, filePath.native());
  CheckGrid(map.Map);
  mapLookup[filePath.stem()] = std::move(map);
}

}  // namespace WylCombatSim
