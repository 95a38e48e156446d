#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Describes a scene that is being made into a battle map, with the values that its map file needs.
class CombatMap : public engine::Component {
 public:
  std::string MapName, SceneName, PrefabName, BattleLineTemplate;
  float EdgeLengthX = 0, EdgeLengthZ = 0, AirHeight = 0;
  bool EnableBuffer = true;  // keeps walking units away from obstacles
  float GridPrecision = 1;   // edge length of a cell
  engine::Ref<engine::SceneObject> Objects, GroundCollection, VisualObjects;

  void CalcBounds();  // sets both edge lengths from the size of the ground

  static void describe(auto& type) {
    using Own = CombatMap;
    Fields<&Own::MapName, &Own::SceneName, &Own::PrefabName, &Own::BattleLineTemplate, &Own::EdgeLengthX,
           &Own::EdgeLengthZ, &Own::AirHeight, &Own::EnableBuffer, &Own::GridPrecision, &Own::Objects,
           &Own::GroundCollection, &Own::VisualObjects>(type);
  }
};
