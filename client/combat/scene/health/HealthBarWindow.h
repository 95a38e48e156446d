#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <utility>

#include "client/combat/hud/CombatWindow.h"
#include "client/combat/scene/looks/MarkedIndicator.h"

class Entity;
struct EntityConfig;
namespace WylGameplay {
class AssetCache;
}

// A window over the battlefield for health bars and other widgets of units. It is hidden once somebody has won.
class HealthBarWindow : public CombatWindow {
 public:
  static void Create(std::shared_ptr<Knob> simKnob) { Open("HealthBarWindow", std::move(simKnob)); }
  static HealthBarWindow* Instance();  // returns the latest battle's window; null if there is none
  // Keeps a widget of the window above an object on the battlefield.
  static void Follow(engine::SceneObject& part, engine::SceneObject& target, const engine::Vector3& offset);

  void RegisterEntity(Entity& entity, const WylCombatSim::EntityInfo& info, WylGameplay::AssetCache& assetCache);

  // Shows the energy that a unit has cost, above a position on the battlefield.
  void EnergySpent(const EntityConfig& config, const engine::Vector3& position, WylGameplay::AssetCache& assetCache);
  // Shows the time until a unit is deployed, above a position on the battlefield.
  void ShowDeployTimer(const EntityConfig& config, const engine::Vector3& position,
                       WylGameplay::AssetCache& assetCache);

  void SetupWindow() override;

 protected:
  void OnCreate() override;
  void OnBattleOver() override { HideWindow(); }

 private:
  engine::SceneObject* MakeAt(std::string_view name, const engine::Vector3& position,
                              WylGameplay::AssetCache& assetCache);

  std::optional<MarkedIndicator> m_marks;
};
