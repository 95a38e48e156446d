#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace WylCombatSim {

// Maps for the viewer, each in a folder of its own. For example, Valley/Valley.json names the scene of the map
// "Valley".
class ZooMapContainer {
 public:
  struct MapInfo {
    std::string m_SceneName, m_DisplayName;
  };
  struct MapNames {
    std::vector<std::string> m_Names;
  };

  void LoadMapInfo(const std::filesystem::path& folder);  // adds the maps in the folder; known maps stay unchanged
  MapNames GetSortedAvailableMapNames() const;
  const std::map<std::string, MapInfo>& Maps() const { return m_MapNamesToInfos; }

 private:
  std::map<std::string, MapInfo> m_MapNamesToInfos;
};

}  // namespace WylCombatSim
