#pragma once

#include <string_view>

#include "client/rules/ConfigManager.h"
#include "client/rules/data/MapConfig.h"
#include "client/rules/data/Table.h"

namespace WylCombatSim {

// The maps of battles, by the names of their files.
class MapConfigManager : public config::ConfigManagerOf<MapConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/maps/";

  const MapConfig* GetMap(std::string_view name) const { return mapLookup.Find(name); }

  Table<MapConfig> mapLookup;

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) override;
};

}  // namespace WylCombatSim
