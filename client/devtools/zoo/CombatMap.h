#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Settings for a scene that is to become a battle map. They go into its map file.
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
