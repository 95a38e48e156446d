/*
 * Loads the battle files of four managers one after another and tells whether all of them
 * succeeded. Load joins the root folder and the manager's url, and LoadPath parses each file and
 * hands it to the manager's LoadConfig. An error in a single file ends the load, while in a folder
 * it costs only that file, but still makes the result false.
 */
#include "client/rules/ConfigManager.h"

#include <algorithm>

#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/RulesFileLoader.h"
#include "client/rules/MapConfigManager.h"
#include "client/rules/SpecialPowerConfigManager.h"
#include "engine/core/Log.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Stream.h"

namespace config {

void ConfigManager::init() {
  CombatConfigManager::Init();
  CommanderLayoutConfigManager::Init();
  SpecialPowerConfigManager::Init();
  WylCombatSim::MapConfigManager::Init();
}

bool ConfigManager::isDoneLoading() {
  return CombatConfigManager::IsLoaded() && CommanderLayoutConfigManager::IsLoaded() &&
         SpecialPowerConfigManager::IsLoaded() && WylCombatSim::MapConfigManager::IsLoaded();
}

void ConfigManager::Load(std::string_view url) {
  try {
    m_isDoneLoading = LoadPath(RulesFileLoader::GetRootConfigPath() + std::string(url));
  } catch (const std::exception& error) {  // the player is then asked to download the files again
    engine::log::Error("{}: {}", url, error.what());
  }
}

bool ConfigManager::LoadPath(const std::filesystem::path& path) {
  if (!std::filesystem::is_directory(path)) {
    LoadConfig(engine::ParseRecordText(engine::AsText(engine::ReadFile(path)), path.filename().string()), path);
    return true;
  }
  std::vector<std::filesystem::directory_entry> entries(std::filesystem::directory_iterator(path), {});
  // The order of directory entries is unspecified. Sorting fixes which of two files with the same
  // key is read last and thus wins.
  std::ranges::sort(entries);
  bool isComplete = true;
  for (const auto& entry : entries) {
    if (entry.is_directory()) isComplete &= LoadPath(entry.path());
  }
  for (const auto& entry : entries) {
    if (entry.is_directory() || entry.path().extension() != ".json") continue;
    // LoadPath returns true for a file or throws, so only the outcome of Guarded counts.
    isComplete &= engine::Guarded(entry.path().native(), [&] { LoadPath(entry.path()); });
  }
  return isComplete;
}

}  // namespace config
