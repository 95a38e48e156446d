#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// The colors that show who owns something on the map, and its state. The first scene contains an instance that outlives
// the scene.
class ColorLookup : public engine::Component {
 public:
  using Color = engine::Color;

  std::vector<Color> Tier, CommanderHealthBar;
  Color AttackMarchColor, HEnemyColour, HAllyColour, HPlayerColour, ShieldActive, ShieldNotActive, ShieldInvalid;

  // Returns the latest instance, or one with white colors if there is none.
  static const ColorLookup& Instance();

  static void describe(auto& type) {
    Fields<&ColorLookup::Tier, &ColorLookup::CommanderHealthBar, &ColorLookup::AttackMarchColor,
           &ColorLookup::HEnemyColour, &ColorLookup::HAllyColour, &ColorLookup::HPlayerColour,
           &ColorLookup::ShieldActive, &ColorLookup::ShieldNotActive, &ColorLookup::ShieldInvalid>(type);
  }

 protected:
  void OnCreate() override;
};
