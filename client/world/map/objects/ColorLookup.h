#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// The colours that tell on the map whose something is, and how it fares. One stands in the first scene and outlives it.
class ColorLookup : public engine::Component {
 public:
  using Color = engine::Color;

  std::vector<Color> Tier, CommanderHealthBar;
  Color AttackMarchColor, HEnemyColour, HAllyColour, HPlayerColour, ShieldActive, ShieldNotActive, ShieldInvalid;

  // The latest; without one, colours that have no meaning.
  static const ColorLookup& Instance();

  static void describe(auto& type) {
    Fields<&ColorLookup::Tier, &ColorLookup::CommanderHealthBar, &ColorLookup::AttackMarchColor,
           &ColorLookup::HEnemyColour, &ColorLookup::HAllyColour, &ColorLookup::HPlayerColour,
           &ColorLookup::ShieldActive, &ColorLookup::ShieldNotActive, &ColorLookup::ShieldInvalid>(type);
  }

 protected:
  void OnCreate() override;
};
