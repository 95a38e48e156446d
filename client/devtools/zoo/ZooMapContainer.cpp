/*
 * Collects the viewer's maps from a folder, one per subfolder, and lists their names.
 */
#include "client/devtools/zoo/ZooMapContainer.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "engine/core/Log.h"
#include "engine/core/Stream.h"

namespace WylCombatSim {

void ZooMapContainer::LoadMapInfo(const std::filesystem::path& folder) {
  // With an error code, a folder that can't be opened yields no entries instead of an exception.
  std::error_code none;
  for (const auto& entry : std::filesystem::directory_iterator(folder, none)) {
    const std::string name = entry.path().filename();
    if (!entry.is_directory() || m_MapNamesToInfos.contains(name)) continue;
    // The name is entered before its file is read. If reading fails, the map is still listed, with
    // empty names, and later calls skip it.
    MapInfo& info = m_MapNamesToInfos[name];
    const std::filesystem::path file = entry.path() / (name + ".json");
    engine::Guarded([&] { return "Failed to locate zoo file: " + file.native(); },
                    [&] {
                      const engine::Json map = Hux::JSON::Parse(engine::AsText(engine::ReadFile(file)));
                      info = {Hux::Dot::String("SceneName", map), Hux::Dot::String("DisplayName", map)};
                    });
  }
}

ZooMapContainer::MapNames ZooMapContainer::GetSortedAvailableMapNames() const {
  MapNames names;
  // std::map iterates in the order of its keys, so the names need no sorting.
  for (const auto& [name, info] : m_MapNamesToInfos) names.m_Names.push_back(name);
  return names;
}

}  // namespace WylCombatSim
