#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ConfigManager.h"
#include "client/rules/data/Table.h"
#include "engine/core/Class.h"
#include "engine/core/RecordReader.h"

namespace config {

// Layouts of the buildings on a commander's side in battles, by name.
class CommanderLayoutConfigManager : public ConfigManagerOf<CommanderLayoutConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/commander_layouts.json";

  // The PersistentIds of the main building and of the two towers in front of it.
  static constexpr int COMMANDER_BASE_ID = 100;
  static constexpr int COMMANDER_DEFENSE_LOWER_ID = 101;
  static constexpr int COMMANDER_DEFENSE_UPPER_ID = 102;

  struct ConfigObject {
    std::string EntityID;
    std::vector<std::string> Models;
    int PersistentId = 0;
    float PosX = 0;
    float PosZ = 0;

    static void describe(auto& type) {
      Fields<&ConfigObject::EntityID, &ConfigObject::Models, &ConfigObject::PersistentId, &ConfigObject::PosX,
             &ConfigObject::PosZ>(type);
    }
  };

  struct ConfigData {
    std::vector<ConfigObject> Objects;
    std::string Extends;  // the layout that supplies what this one lacks

    static void describe(auto& type) { Fields<&ConfigData::Objects, &ConfigData::Extends>(type); }
  };

  Table<ConfigData> Data;

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path& filePath) override {
    if (!config.IsTable()) throw engine::RecordError(filePath.native() + ": expected a table of layouts");
    Data = engine::ReadRecord<Table<ConfigData>>(config, filePath.native());
  }
};

}  // namespace config
