#pragma once

#include <string>
#include <vector>

// A place in the home region. Its numbers are x, y and z.
struct RegionLocatorConfig {
  std::string id;
  std::vector<std::string> position;
  std::vector<std::string> rotation;
  std::string unlockConfigId;  // the unlock that reveals the place

  static void describe(auto& type) {
    type.field("id", &RegionLocatorConfig::id);
    type.field("position", &RegionLocatorConfig::position);
    type.field("rotation", &RegionLocatorConfig::rotation);
    type.field("unlockConfigId", &RegionLocatorConfig::unlockConfigId);
  }
};

// Something that stands in the home region without being a building.
struct RegionObjects {
  std::string id;
  std::string prefab;
  std::string faction;
  std::string unlockId;
  std::string buildingType;
  std::string viewType;
  std::string prefabLocatorId;  // the place where it stands

  static void describe(auto& type) {
    type.field("id", &RegionObjects::id);
    type.field("prefab", &RegionObjects::prefab);
    type.field("faction", &RegionObjects::faction);
    type.field("unlockId", &RegionObjects::unlockId);
    type.field("buildingType", &RegionObjects::buildingType);
    type.field("viewType", &RegionObjects::viewType);
    type.field("prefabLocatorId", &RegionObjects::prefabLocatorId);
  }
};

// An entry of the menu around a building.
struct RadialMenuData {
  std::string id;
  std::string title;
  std::string spriteName;
  std::string kovantspriteName;

  static void describe(auto& type) {
    type.field("id", &RadialMenuData::id);
    type.field("title", &RadialMenuData::title);
    type.field("spriteName", &RadialMenuData::spriteName);
    type.field("kovantspriteName", &RadialMenuData::kovantspriteName);
  }
};

// The round sign over a building.
struct GuitarPickConfig {
  std::string id;
  std::string background;
  std::string icon;
  std::string iconColorLookup;  // names the icon's colour, if it has one
  float scale = 0;              // 0: as drawn
  bool glow = false;

  static void describe(auto& type) {
    type.field("id", &GuitarPickConfig::id);
    type.field("background", &GuitarPickConfig::background);
    type.field("icon", &GuitarPickConfig::icon);
    type.field("iconColorLookup", &GuitarPickConfig::iconColorLookup);
    type.field("scale", &GuitarPickConfig::scale);
    type.field("glow", &GuitarPickConfig::glow);
  }
};
