#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/scene/Component.h"

struct EntityConfig;

namespace WYL::Units::Helpers {

// Briefly tints a unit in a battle, then restores its colors.
class FlashAPBRPrefab : public engine::Component {
 public:
  void Flash(float time, const engine::Color& color);  // ignored during another flash
  // Returns whether a change of health deserves a flash. Entities that lose health as they age flash only when the rate
  // of loss changes.
  bool shouldFlash(float health, float newHealth, const EntityConfig& config, bool isLayout);

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void SetColorPercent(float percent);

  std::vector<engine::Held<engine::Material>> m_materials;
  std::vector<engine::Color> m_colors;  // original colors
  engine::Color m_targetColor;
  float m_timeLeft = 0, m_totalTime = 1;  // of the flash, in seconds
  float m_lastDelta = 0;                  // last loss of health
};

}  // namespace WYL::Units::Helpers
