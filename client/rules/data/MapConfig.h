#pragma once

#include <string>
#include <vector>

// A battlefield, as the client and the simulation read it.

namespace WylCombatSim {

struct MapInfo {
  std::string PrefabName;  // template of the ground; empty: SceneName is used
  std::string SceneName;   // scene of the ground
  std::string BattleLineTemplate;
  float EdgeLengthX = 0;
  float EdgeLengthZ = 0;
  float AirHeight = 0;
  // The grid of walkable cells.
  int GridWidth = 0;
  int GridHeight = 0;
  float OffsetX = 0;  // position of the first cell's center
  float OffsetZ = 0;
  float Precision = 0;                // length of a cell's edge
  int Digits = 0;                     // hexadecimal digits per cell
  std::vector<std::string> GridData;  // rows of the grid

  static void describe(auto& type) {
    Fields<&MapInfo::PrefabName, &MapInfo::SceneName, &MapInfo::BattleLineTemplate, &MapInfo::EdgeLengthX,
           &MapInfo::EdgeLengthZ, &MapInfo::AirHeight, &MapInfo::GridWidth, &MapInfo::GridHeight, &MapInfo::OffsetX,
           &MapInfo::OffsetZ, &MapInfo::Precision, &MapInfo::Digits, &MapInfo::GridData>(type);
  }
};

struct ObjectInfo {
  int Player = 0;  // owner
  std::string EntityID;
  float PosX = 0;
  float PosY = 0;
  float PosZ = 0;

  static void describe(auto& type) {
    Fields<&ObjectInfo::Player, &ObjectInfo::EntityID, &ObjectInfo::PosX, &ObjectInfo::PosY, &ObjectInfo::PosZ>(type);
  }
};

// Decoration.
struct VisualObjectInfo {
  std::string Name;  // its template's address
  float PosX = 0;
  float PosY = 0;
  float PosZ = 0;
  float RotX = 0;
  float RotY = 0;
  float RotZ = 0;

  static void describe(auto& type) {
    Fields<&VisualObjectInfo::Name, &VisualObjectInfo::PosX, &VisualObjectInfo::PosY, &VisualObjectInfo::PosZ,
           &VisualObjectInfo::RotX, &VisualObjectInfo::RotY, &VisualObjectInfo::RotZ>(type);
  }
};

struct MapConfig {
  MapInfo Map;
  std::vector<ObjectInfo> Objects;
  std::vector<VisualObjectInfo> VisualObjects;

  static void describe(auto& type) { Fields<&MapConfig::Map, &MapConfig::Objects, &MapConfig::VisualObjects>(type); }
};

}  // namespace WylCombatSim
