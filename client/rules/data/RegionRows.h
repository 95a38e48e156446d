#pragma once

#include <string>
#include <vector>

// A place in the home region. Position and rotation are x, y and z.
struct RegionLocatorConfig {
  std::string id;
  std::vector<std::string> position;
  std::vector<std::string> rotation;
  std::string unlockConfigId;  // the unlock that reveals the place

  static void describe(auto& type) {
    Fields<&RegionLocatorConfig::id, &RegionLocatorConfig::position, &RegionLocatorConfig::rotation,
           &RegionLocatorConfig::unlockConfigId>(type);
  }
};

// An object in the home region that is not a building.
struct RegionObjects {
  std::string id;
  std::string prefab;
  std::string faction;
  std::string unlockId;
  std::string buildingType;
  std::string viewType;
  std::string prefabLocatorId;  // id of the RegionLocatorConfig where it stands

  static void describe(auto& type) {
    Fields<&RegionObjects::id, &RegionObjects::prefab, &RegionObjects::faction, &RegionObjects::unlockId,
           &RegionObjects::buildingType, &RegionObjects::viewType, &RegionObjects::prefabLocatorId>(type);
  }
};

// An entry of the menu around a building.
struct RadialMenuData {
  std::string id;
  std::string title;
  std::string spriteName;
  std::string kovantspriteName;

  static void describe(auto& type) {
    Fields<&RadialMenuData::id, &RadialMenuData::title, &RadialMenuData::spriteName, &RadialMenuData::kovantspriteName>(
        type);
  }
};

// The round icon above a building.
struct GuitarPickConfig {
  std::string id;
  std::string background;
  std::string icon;
  std::string iconColorLookup;  // key of the icon's color; empty: none
  float scale = 0;              // 0 counts as 1
  bool glow = false;

  static void describe(auto& type) {
    Fields<&GuitarPickConfig::id, &GuitarPickConfig::background, &GuitarPickConfig::icon,
           &GuitarPickConfig::iconColorLookup, &GuitarPickConfig::scale, &GuitarPickConfig::glow>(type);
  }
};
