#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ConfigManager.h"
#include "client/rules/data/MapConfig.h"
#include "client/rules/data/Table.h"

namespace WylCombatSim {

// The maps of battles, by the names of their files.
class MapConfigManager : public config::ConfigManagerOf<MapConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/maps/";

  const MapConfig* GetMap(std::string_view name) const { return mapLookup.Find(name); }
  // Adds the maps of a biome to the names, or of several, and sorts all that are there. Throws for an unknown biome.
  static void GetSortedAvailableMapNames(std::string_view biome, std::vector<std::string>& names);
  static void GetSortedAvailableMapNames(std::span<const std::string> biomes, std::vector<std::string>& names);
  static std::vector<std::string> GetBiomesForMap(std::string_view name);
  // As people edit it: a line for each member, without those that are 0 or empty. Lists stay.
  static void SaveMap(const std::filesystem::path& filePath, const MapConfig& map);

  Table<MapConfig> mapLookup;

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) override;
};

}  // namespace WylCombatSim
