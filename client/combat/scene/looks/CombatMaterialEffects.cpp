/*
 * Changes how an entity's renderers look through property blocks and shader keywords, with ForEach
 * as the single path to both. InitForEntity has to run first, since ForEach does nothing until the
 * collection of renderers exists. Glazes, the highlight and flashes all write the same diffuse
 * color, so whichever writes last is what shows. Taking off the last glaze empties the blocks,
 * after which the house color and the material's own color are written again. OnUpdate only drives
 * flashes; the other changes take effect at once.
 */
#include "client/combat/scene/looks/CombatMaterialEffects.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/assets/BundleManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

using engine::Color;
using engine::Material;
using engine::Property;
using RenderHelpers::MaterialProperties;

namespace WylCombatSim {

REGISTER_CLASS(CombatMaterialEffects, engine::Component);

static const int kAdditiveMode = Property("_ADDITIVE_MODE").Id();
static const int kDiffuseColor = Property("_DiffuseColor").Id();
static const int kHouseColor = Property("_HouseColor").Id();
static const int kHouseColorTex = Property("_HouseColorTex").Id();
static const int kEnableHouseColor = Property("_HOUSE_COLOR").Id();
static const int kHouseKeyword = Property("_ENABLE_HOUSE_COLOR").Id();
static const int kAdditiveKeyword = Property("_ADDITIVE_MODE_ON").Id();
static const int kFresnelKeyword = Property("_ADDITIVE_MODE_FRESNEL_ON").Id();

// Filter for the property collection: it accepts a material only if both the shader's name and the
// house color texture property match.
static bool UsesHouseColor(const Material& material) {
  const engine::Shader* shader = material.GetShader();
  return shader && shader->Name().starts_with("Quillwave/PBR_Building") && material.Has(kHouseColorTex);
}

// Keywords belong to materials and not to property blocks, so clearing a block does not reset
// them; they have to be switched separately.
static void SetKeyword(const MaterialProperties& entry, int keyword, bool on) {
  for (const auto& material : entry.originalMaterials) {
    if (!material) continue;
    if (on) {
      material->EnableKeyword(keyword);
    } else {
      material->DisableKeyword(keyword);
    }
  }
}

void CombatMaterialEffects::ForEach(const std::function<void(MaterialProperties&)>& change) {
  if (!m_propertyCollection) return;
  for (auto& [renderer, entry] : m_propertyCollection->m_propertyBlocks) {
    // The order matters: the block is refreshed before the change and pushed after it, so `change`
    // need not do either.
    entry.RefreshPropertyBlock();
    change(entry);
    entry.PushChanges();
  }
}

void CombatMaterialEffects::InitForEntity(engine::SceneObject& entityObj, const HouseColors* teamColors,
                                          int idxPlayerTeamSlot, bool isOutpostEntity) {
  // This has to precede ShowGlaze and SetHouseColors below, which would otherwise have no
  // renderers to work on.
  m_propertyCollection.emplace(entityObj, UsesHouseColor);
  // Outposts ignore the caller's team colors and use the special ones. If they get a glaze whose
  // material lacks the house color keyword, they have no house color at all.
  if (isOutpostEntity) {
    teamColors = &config::CombatColors::Instance().HouseColor_Special;
    const auto& combat = config::CombatConfigManager::Instance()->Data;
    if (combat && combat->EnableOutpostUnitGlaze) {
      m_preGlazeMaterial = BundleManager::Load<Material>("vfx_glaze_npcOutpost_special_01_mat");
      if (m_preGlazeMaterial) {
        ShowGlaze(*m_preGlazeMaterial);
        if (!m_preGlazeMaterial->IsKeywordEnabled(kHouseKeyword)) teamColors = nullptr;
      }
    }
  }
  if (teamColors && !teamColors->empty()) {
    // Clamps the slot to the colors at hand: with three colors, slot -1 gives color 0 and slot 5
    // gives color 2. The check for an empty list above keeps size() - 1 from wrapping around.
    const auto slot = std::min(static_cast<std::size_t>(std::max(idxPlayerTeamSlot, 0)), teamColors->size() - 1);
    m_houseColor = (*teamColors)[slot];
  }
  // Comes after ShowGlaze, because both write the house color switch and the entity's own choice
  // has to win. It is also needed without a house color, to turn the keyword off.
  SetHouseColors();
}

void CombatMaterialEffects::SetHouseColors() {
  ForEach([this](MaterialProperties& entry) {
    SetKeyword(entry, kHouseKeyword, m_houseColor.has_value());
    entry.propertyBlock.SetFloat(kEnableHouseColor, m_houseColor ? 1 : 0);
    if (m_houseColor) entry.propertyBlock.SetColor(kHouseColor, *m_houseColor);
  });
}

// ---- Glazes

void CombatMaterialEffects::SetGlaze(std::string_view address, bool enable) {
  // Turning a glaze off brings back the permanent one, if there is one. If a glaze can't be
  // loaded, the current look stays.
  if (enable || m_preGlazeMaterial) {
    const Material* glaze = enable ? BundleManager::Load<Material>(address) : m_preGlazeMaterial.Get();
    if (glaze) ShowGlaze(*glaze);
    return;
  }
  // Clear drops every override in the block, including the house color and the diffuse color,
  // which is why the two calls after this loop follow it.
  ForEach([](MaterialProperties& entry) {
    entry.propertyBlock.Clear();
    SetKeyword(entry, kFresnelKeyword, /*on=*/false);
    SetKeyword(entry, kAdditiveKeyword, /*on=*/false);
  });
  SetHouseColors();
  // Ends a running flash too, and writes the material's own diffuse color into the emptied block.
  ResetFlash();
}

void CombatMaterialEffects::ShowGlaze(const Material& glaze) {
  const bool isFresnel = glaze.IsKeywordEnabled("_USE_ADDITIVE_FRESNEL_ON");
  ForEach([&](MaterialProperties& entry) {
    engine::PropertyBlock& block = entry.propertyBlock;
    const auto scale = glaze.GetTextureScale("_AdditiveTex");
    const auto offset = glaze.GetTextureOffset("_AdditiveTex");
    block.SetColor(kDiffuseColor, glaze.GetColor(kDiffuseColor));
    block.SetColor("_AdditiveColor", glaze.GetColor("_AdditiveColor"));
    block.SetTexture("_AdditiveTex", glaze.GetTexture("_AdditiveTex"));
    // Tiling and offset share one vector: a scale of (2, 2) with an offset of (0.5, 0) becomes {2,
    // 2, 0.5, 0}.
    block.SetVector("_AdditiveTex_ST", {scale.x, scale.y, offset.x, offset.y});
    for (const char* other : {"_AdditiveTex_ST2", "_AdditiveTex_ST3"}) block.SetVector(other, glaze.GetVector(other));
    block.SetFloat("_AdditiveModeFresnel", glaze.GetFloat("_ADDITIVE_MODE_FRESNEL"));
    block.SetFloat(kEnableHouseColor, glaze.GetFloat(kEnableHouseColor));
    // The mode and the two keywords must agree: exactly one of fresnel and plain additive is on
    // while a glaze shows.
    block.SetInt(kAdditiveMode, isFresnel ? MaterialProperties::FRESNEL_ON : MaterialProperties::ON);
    SetKeyword(entry, kFresnelKeyword, isFresnel);
    SetKeyword(entry, kAdditiveKeyword, !isFresnel);
  });
}

// ---- Highlight and flashes

static Color OwnColor(const MaterialProperties& entry) {
  // Reads the material and not the property block, so the result is unaffected by colors that a
  // flash or highlight has set there. The first material speaks for the whole renderer, and the
  // list must not be empty.
  return entry.originalMaterials.front() ? entry.originalMaterials.front()->GetColor(kDiffuseColor) : Color{};
}

// Changes the diffuse color, as flashes do; the latest change wins.
void CombatMaterialEffects::SetPowerHighlight(bool enable) {
  // Repeated calls with the same value must not write the color again, as that would disturb a
  // flash in progress.
  if (enable == m_powerHighlighted) return;
  m_powerHighlighted = enable;
  ForEach([enable](MaterialProperties& entry) {
    const Color& markColor = config::CombatColors::Instance().Reticle_Aoe_Local;
    entry.propertyBlock.SetColor(kDiffuseColor, enable ? markColor : OwnColor(entry));
  });
}

void CombatMaterialEffects::Flash(float time, const Color& color) {
  // Only the remaining time blocks a new flash. One that has run out of time but is still
  // finishing its pulse can be replaced.
  if (time <= 0 || m_timeLeft > 0) return;
  m_timeLeft = m_totalTime = time;
  m_targetColor = color;
  m_FlashEnable = true;
}

void CombatMaterialEffects::ResetFlash() {
  m_timeLeft = m_totalTime = 0;
  // Zero percent restores each material's own color, whatever the target color is.
  SetColorPercent(0);
  m_FlashEnable = false;
}

bool CombatMaterialEffects::DeservesFlash(float& lastDelta, float delta, const EntityConfig& config, bool layout) {
  if (double{delta} >= -0.01) return false;
  // Computed before the return, because a short-circuited condition would leave the loss
  // unrecorded. For an entity with a lifespan, successive changes of -5, -5, -30, -5 flash on the
  // first, third and fourth. Gains and tiny losses return earlier and leave the remembered loss
  // alone.
  const bool isNewRate = engine::SetIfChanged(lastDelta, delta);
  return layout || config.Lifespan == 0 || isNewRate;
}

// A flash pulses. Once its time is over, it ends as soon as the pulse is almost back at the material's own color.
void CombatMaterialEffects::OnUpdate() {
  if (!m_FlashEnable) return;
  // Also guards the division by m_totalTime below.
  if (m_totalTime <= 0) return ResetFlash();
  m_timeLeft -= engine::time::FrameTime();
  // Swings between 0 and 1 with a period of twice the total time: a flash of 0.5 seconds pulses
  // once per second. The phase comes from the game clock and not from the start of the flash, so a
  // flash can begin at any brightness.
  const float percent = 0.5f + 0.5f * std::sin(std::numbers::pi_v<float> * engine::time::Game() / m_totalTime);
  if (m_timeLeft <= 0 && percent <= 0.1f) return ResetFlash();
  SetColorPercent(percent);
}

void CombatMaterialEffects::SetColorPercent(float percent) {
  ForEach([&](MaterialProperties& entry) {
    // Blends from the material's own color each time and not from the last result, so the color
    // does not drift over many frames.
    entry.propertyBlock.SetColor(kDiffuseColor, engine::Lerp(OwnColor(entry), m_targetColor, percent));
  });
}

}  // namespace WylCombatSim
