#pragma once

#include "client/combat/hud/CombatWindow.h"

class Entity;
namespace WylGameplay {
class AssetCache;
}

// Lies over a battlefield for what belongs to its units. It is out of sight once somebody has won.
class HealthBarWindow : public CombatWindow {
 public:
  static void Create(std::shared_ptr<Knob> simKnob) { Open("HealthBarWindow", std::move(simKnob)); }
  static HealthBarWindow* Instance();  // that of the latest battle; null without any

  void RegisterEntity(Entity& entity, const WylCombatSim::EntityInfo& info, WylGameplay::AssetCache& assetCache);

  void SetupWindow() override;

 protected:
  void OnVictory() override { HideWindow(); }
};
