#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string_view>

#include "client/rules/ConfigManager.h"
#include "engine/core/Math.h"

struct EntityConfig;
namespace engine {
class SceneObject;
}
namespace WylCombatSim {
struct SimContextKnob;
}

// Argument of the message "InitFlyThrough" to a fly-through effect: the battle, and the player who uses the power.
struct FlyThroughData {
  std::shared_ptr<WylCombatSim::SimContextKnob> simKnob;
  std::int32_t playerIndex = 0;
};

// How special powers look in battles. The data are keyed by unit id, then by section, such as "Client".
class SpecialPowerConfigManager : public config::ConfigManagerOf<SpecialPowerConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/special_powers.json";

  engine::Json getClientData(std::string_view unitId) const { return m_data[unitId]["Client"]; }  // or null
  // Creates what flies across the battlefield when the card is played. Many powers have no such effect.
  void CreateFlyThrough(const FlyThroughData& data, const EntityConfig& unit, const engine::Vector3& position) const;

  // Creates the marker for the spot where the card would be played; null for most powers.
  engine::SceneObject* CreateCursor(const EntityConfig& unit) const;

  engine::Json m_data;

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path&) override { m_data = config; }
};
