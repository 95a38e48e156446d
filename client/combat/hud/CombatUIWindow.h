#pragma once

#include "client/combat/hud/CombatWindow.h"

// Has what battles share with the rest of the game.
class CombatUIWindow : public CombatWindow {
 public:
  static void Create(std::shared_ptr<Knob> simKnob) { Open("CombatUIWindow", std::move(simKnob)); }

  void SetupWindow() override;
};
