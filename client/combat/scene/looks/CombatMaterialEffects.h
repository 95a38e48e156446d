#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "client/combat/scene/looks/CombatColors.h"
#include "client/world/render/RenderHelpers.h"

struct EntityConfig;

namespace WylCombatSim {

// Changes the look of an entity, permanently or for a while: house colors, a glaze, a highlight and flashes. This only
// affects materials with the Quillwave/PBR_Building shaders. There is one glaze at a time.
class CombatMaterialEffects : public engine::Component {
 public:
  using HouseColors = config::CombatColors::HouseColors;

  // `teamColors` null: no house color.
  void InitForEntity(engine::SceneObject& entityObj, const HouseColors* teamColors, int idxPlayerTeamSlot,
                     bool isOutpostEntity);
  void SetPoisonGlaze(bool enable) { SetGlaze("vfx_glaze_gasGrenade_debuff_01_mat", enable); }
  void SetSlowedGlaze(bool enable) { SetGlaze("vfx_glaze_poison_debuff_01_mat", enable); }
  void SetPowerHighlight(bool enable);
  void Flash(float time, const engine::Color& color);  // ignored during another flash
  void ResetFlash();
  bool ShouldFlash(float currentHealth, float newHealth, const EntityConfig& config, bool layout) {
    return DeservesFlash(m_lastDelta, newHealth - currentHealth, config, layout);
  }
  // Returns whether a change of health deserves a flash, and remembers the loss. Entities that lose health as they age
  // flash only when the rate of loss changes.
  static bool DeservesFlash(float& lastDelta, float delta, const EntityConfig& config, bool layout);

 private:
  void OnUpdate() override;
  void SetHouseColors();
  void SetGlaze(std::string_view address, bool enable);
  void ShowGlaze(const engine::Material& glaze);
  void SetColorPercent(float percent);  // 0: own color, 1: color of the flash
  // Applies `change` to the properties and materials of each renderer.
  void ForEach(const std::function<void(RenderHelpers::MaterialProperties&)>& change);

  std::optional<RenderHelpers::PropertyCollection> m_propertyCollection;
  std::optional<engine::Color> m_houseColor;
  engine::Held<engine::Material> m_preGlazeMaterial;  // the permanent glaze; null: none
  bool m_powerHighlighted = false;
  bool m_FlashEnable = false;
  float m_timeLeft = 0, m_totalTime = 1;
  float m_lastDelta = 0;
  engine::Color m_targetColor;
};

}  // namespace WylCombatSim
