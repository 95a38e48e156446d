#pragma once

#include <string>
#include <vector>

// A battlefield, as the client and the simulation read it.

namespace WylCombatSim {

struct MapInfo {
  std::string PrefabName;  // the ground's template, or
  std::string SceneName;   // its scene
  std::string BattleLineTemplate;
  float EdgeLengthX = 0;
  float EdgeLengthZ = 0;
  float AirHeight = 0;
  // The grid of where one can walk.
  int GridWidth = 0;
  int GridHeight = 0;
  float OffsetX = 0;  // of the middle of its first cell
  float OffsetZ = 0;
  float Precision = 0;                // the edge of a cell
  int Digits = 0;                     // hexadecimal ones of each cell
  std::vector<std::string> GridData;  // its rows

  static void describe(auto& type) {
    Fields<&MapInfo::PrefabName, &MapInfo::SceneName, &MapInfo::BattleLineTemplate, &MapInfo::EdgeLengthX,
           &MapInfo::EdgeLengthZ, &MapInfo::AirHeight, &MapInfo::GridWidth, &MapInfo::GridHeight,
           &MapInfo::OffsetX, &MapInfo::OffsetZ, &MapInfo::Precision, &MapInfo::Digits, &MapInfo::GridData>(
        type);
  }
};

struct ObjectInfo {
  int Player = 0;  // who owns it
  std::string EntityID;
  float PosX = 0;
  float PosY = 0;
  float PosZ = 0;

  static void describe(auto& type) {
    Fields<&ObjectInfo::Player, &ObjectInfo::EntityID, &ObjectInfo::PosX, &ObjectInfo::PosY, &ObjectInfo::PosZ>(
        type);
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

  static void describe(auto& type) {
    Fields<&MapConfig::Map, &MapConfig::Objects, &MapConfig::VisualObjects>(type);
  }
};

}  // namespace WylCombatSim
