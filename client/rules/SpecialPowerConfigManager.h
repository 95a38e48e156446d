#pragma once

#include <cstdint>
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

// Whose power flies over the battlefield. The effect gets it with the message "InitFlyThrough".
struct FlyThroughData {
  std::shared_ptr<WylCombatSim::SimContextKnob> simKnob;
  std::int32_t playerIndex = 0;
};

// How special powers look in battles: by the ids of their units, sections such as "Client" with their values.
class SpecialPowerConfigManager : public config::ConfigManagerOf<SpecialPowerConfigManager> {
 public:
  static constexpr std::string_view url = "/combat/special_powers.json";

  engine::Json getClientData(std::string_view unitId) const { return m_data[unitId]["Client"]; }  // or null
  // What crosses the battlefield when the card is played; many powers have nothing of the kind.
  void CreateFlyThrough(const FlyThroughData& data, const EntityConfig& unit, const engine::Vector3& position) const;

  // Marks where the card would be played; null for most powers.
  engine::SceneObject* CreateCursor(const EntityConfig& unit) const;

  engine::Json m_data;

 protected:
  void LoadConfig(const engine::Json& config, const std::filesystem::path&) override { m_data = config; }
};
