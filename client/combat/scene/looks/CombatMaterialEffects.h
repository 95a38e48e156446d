#pragma once

#include "client/combat/scene/looks/CombatColors.h"

namespace WylCombatSim {

// How one entity looks for a while, or for its side: house colours, a glaze over all of it, a highlight and flashes.
class CombatMaterialEffects : public engine::Component {
 public:
  using HouseColors = config::CombatColors::HouseColors;

  // `teamColors` null: it wears no house colours.
  void InitForEntity(engine::SceneObject& entityObj, const HouseColors* teamColors, int idxPlayerTeamSlot,
                     bool isOutpostEntity);
  void SetPoisonGlaze(bool enable);
  void SetSlowedGlaze(bool enable);
  void SetPowerHighlight(bool enable);
  void Flash(float time, const engine::Color& color);
};

}  // namespace WylCombatSim
