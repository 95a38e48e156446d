#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace config {

// The colors that distinguish the two sides of a battle. They are set on the root of the battle's scene; missing ones
// are magenta.
class CombatColors : public engine::Component {
 public:
  using Color = engine::Color;
  using HouseColors = std::vector<Color>;  // one for each player of a side, by player index / 2
  static constexpr Color kMissing{1, 0, 1, 1};

  static const CombatColors& Instance();  // returns the latest battle's colors
  static const Color& ReticleColorFor(bool isLocal) {
    return isLocal ? Instance().Reticle_Aoe_Local : Instance().Reticle_Aoe_Enemy;
  }

  Color UnitHealthBar_Local = kMissing, UnitHealthBar_Enemy = kMissing, UnitHealthBar_Neutral = kMissing;
  Color UnitLevel_Normal = kMissing, UnitLevel_Buffed = kMissing, UnitShieldBar = kMissing;
  HouseColors HouseColor_Local{3, kMissing}, HouseColor_Enemy{3, kMissing}, HouseColor_Special{3, kMissing};
  Color HouseColor_Neutral = kMissing;
  Color Reticle_Aoe_Local = kMissing, Reticle_Aoe_Enemy = kMissing;
  Color DeployPreview = kMissing, DeployWillCover = kMissing;  // for units that are about to be deployed
  Color FlashDamage_Local = kMissing, FlashDamage_Enemy = kMissing;
  Color BattleLine_Local = kMissing, BattleLine_Enemy = kMissing;
  Color Grid_Local = kMissing, Grid_Enemy = kMissing;
  Color DeployInvalidZone = kMissing;

  static void describe(auto& type) {
    Fields<&CombatColors::UnitHealthBar_Local, &CombatColors::UnitHealthBar_Enemy, &CombatColors::UnitHealthBar_Neutral,
           &CombatColors::UnitLevel_Normal, &CombatColors::UnitLevel_Buffed, &CombatColors::UnitShieldBar,
           &CombatColors::HouseColor_Local, &CombatColors::HouseColor_Enemy, &CombatColors::HouseColor_Special,
           &CombatColors::HouseColor_Neutral, &CombatColors::Reticle_Aoe_Local, &CombatColors::Reticle_Aoe_Enemy,
           &CombatColors::DeployPreview, &CombatColors::DeployWillCover, &CombatColors::FlashDamage_Local,
           &CombatColors::FlashDamage_Enemy, &CombatColors::BattleLine_Local, &CombatColors::BattleLine_Enemy,
           &CombatColors::Grid_Local, &CombatColors::Grid_Enemy, &CombatColors::DeployInvalidZone>(type);
  }

 protected:
  void OnCreate() override;
};

}  // namespace config
