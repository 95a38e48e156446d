#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// On a scene that is to become the ground of battles: what its file among the maps will say.
class CombatMap : public engine::Component {
 public:
  std::string MapName, SceneName, PrefabName, BattleLineTemplate;
  float EdgeLengthX = 0, EdgeLengthZ = 0, AirHeight = 0;
  bool EnableBuffer = true;  // who walks keeps away from what he cannot walk on
  float GridPrecision = 1;   // the edge of a cell
  engine::Ref<engine::SceneObject> Objects, GroundCollection, VisualObjects;

  void CalcBounds();  // takes both edges from the ground

  static void describe(auto& type) {
    using Own = CombatMap;
    Fields<&Own::MapName, &Own::SceneName, &Own::PrefabName, &Own::BattleLineTemplate, &Own::EdgeLengthX,
           &Own::EdgeLengthZ, &Own::AirHeight, &Own::EnableBuffer, &Own::GridPrecision, &Own::Objects,
           &Own::GroundCollection, &Own::VisualObjects>(type);
  }
};
