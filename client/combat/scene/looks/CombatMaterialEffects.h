#pragma once

#include <optional>
#include <vector>

#include "client/combat/scene/looks/CombatColors.h"
#include "client/world/render/RenderHelpers.h"

struct EntityConfig;

namespace WylCombatSim {

// How one entity looks for a while, or for its side: house colours, a glaze over all of it, a highlight and flashes.
// They change only what wears a material of the shaders Quillwave/PBR_Building. There is one glaze at a time.
class CombatMaterialEffects : public engine::Component {
 public:
  using HouseColors = config::CombatColors::HouseColors;

  // `teamColors` null: it wears none.
  void InitForEntity(engine::SceneObject& entityObj, const HouseColors* teamColors, int idxPlayerTeamSlot,
                     bool isOutpostEntity);
  void SetPoisonGlaze(bool enable) { SetGlaze("vfx_glaze_gasGrenade_debuff_01_mat", enable); }
  void SetSlowedGlaze(bool enable) { SetGlaze("vfx_glaze_poison_debuff_01_mat", enable); }
  void SetPowerHighlight(bool enable);
  void Flash(float time, const engine::Color& color);  // unless one goes on
  void ResetFlash();

 private:
  void OnUpdate() override;
  void SetHouseColors();
  void SetGlaze(std::string_view address, bool enable);
  void ShowGlaze(const engine::Material& glaze);
  void SetColorPercent(float percent);  // towards that of the flash
  // Changes the properties of each renderer, and its own materials.
  void ForEach(const std::function<void(RenderHelpers::MaterialProperties&)>& change);

  std::optional<RenderHelpers::PropertyCollection> m_propertyCollection;
  std::optional<engine::Color> m_houseColor;
  engine::Held<engine::Material> m_preGlazeMaterial;  // the glaze that it has usually
  bool m_powerHighlighted = false;
  bool m_FlashEnable = false;
  float m_timeLeft = 0, m_totalTime = 1;
  engine::Color m_targetColor;
};

}  // namespace WylCombatSim
