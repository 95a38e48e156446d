#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ConfigManager.h"
#include "client/rules/data/MapConfig.h"
#include "client/rules/data/Table.h"

namespace WylCombatSim {

// Holds the battle maps by the names of their files.
class MapConfigManager : public config::ConfigManagerOf<MapConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/maps/";

  const MapConfig* GetMap(std::string_view name) const { return mapLookup.Find(name); }
  static const Table<std::vector<std::string>>& Biomes();  // names of maps, by biome
  // Adds the maps of one or several biomes to `names`, and sorts the whole list. Throws for an unknown biome.
  static void GetSortedAvailableMapNames(std::string_view biome, std::vector<std::string>& names);
  static void GetSortedAvailableMapNames(std::span<const std::string> biomes, std::vector<std::string>& names);
  static std::vector<std::string> GetBiomesForMap(std::string_view name);
  // Writes a map for people to edit, with one line per member. Members that are 0 or an empty string are left out.
  static void SaveMap(const std::filesystem::path& filePath, const MapConfig& map);

  Table<MapConfig> mapLookup;

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) override;
};

}  // namespace WylCombatSim
