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
    type.field("PrefabName", &MapInfo::PrefabName);
    type.field("SceneName", &MapInfo::SceneName);
    type.field("BattleLineTemplate", &MapInfo::BattleLineTemplate);
    type.field("EdgeLengthX", &MapInfo::EdgeLengthX);
    type.field("EdgeLengthZ", &MapInfo::EdgeLengthZ);
    type.field("AirHeight", &MapInfo::AirHeight);
    type.field("GridWidth", &MapInfo::GridWidth);
    type.field("GridHeight", &MapInfo::GridHeight);
    type.field("OffsetX", &MapInfo::OffsetX);
    type.field("OffsetZ", &MapInfo::OffsetZ);
    type.field("Precision", &MapInfo::Precision);
    type.field("Digits", &MapInfo::Digits);
    type.field("GridData", &MapInfo::GridData);
  }
};

struct ObjectInfo {
  int Player = 0;  // who owns it
  std::string EntityID;
  float PosX = 0;
  float PosY = 0;
  float PosZ = 0;

  static void describe(auto& type) {
    type.field("Player", &ObjectInfo::Player);
    type.field("EntityID", &ObjectInfo::EntityID);
    type.field("PosX", &ObjectInfo::PosX);
    type.field("PosY", &ObjectInfo::PosY);
    type.field("PosZ", &ObjectInfo::PosZ);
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
    type.field("Name", &VisualObjectInfo::Name);
    type.field("PosX", &VisualObjectInfo::PosX);
    type.field("PosY", &VisualObjectInfo::PosY);
    type.field("PosZ", &VisualObjectInfo::PosZ);
    type.field("RotX", &VisualObjectInfo::RotX);
    type.field("RotY", &VisualObjectInfo::RotY);
    type.field("RotZ", &VisualObjectInfo::RotZ);
  }
};

struct MapConfig {
  MapInfo Map;
  std::vector<ObjectInfo> Objects;
  std::vector<VisualObjectInfo> VisualObjects;

  static void describe(auto& type) {
    type.field("Map", &MapConfig::Map);
    type.field("Objects", &MapConfig::Objects);
    type.field("VisualObjects", &MapConfig::VisualObjects);
  }
};

}  // namespace WylCombatSim
