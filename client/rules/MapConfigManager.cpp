#include "client/rules/MapConfigManager.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "engine/core/Class.h"

namespace WylCombatSim {

static const Table<std::vector<std::string>>& Biomes() {
  return BalanceDataFacade::Instance().Section(&BalanceData::biomes).BiomeMapping;
}

void MapConfigManager::GetSortedAvailableMapNames(std::string_view biome, std::vector<std::string>& names) {
  const std::vector<std::string>& maps = Biomes().At(biome);
  names.insert(names.end(), maps.begin(), maps.end());
  std::ranges::sort(names);
}

void MapConfigManager::GetSortedAvailableMapNames(std::span<const std::string> biomes,
                                                  std::vector<std::string>& names) {
  for (const std::string& biome : biomes) GetSortedAvailableMapNames(biome, names);
}

std::vector<std::string> MapConfigManager::GetBiomesForMap(std::string_view name) {
  std::vector<std::string> biomes;
  for (const auto& [biome, maps] : Biomes()) {
    if (std::ranges::find(maps, name) != maps.end()) biomes.push_back(biome);
  }
  return biomes;
}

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
