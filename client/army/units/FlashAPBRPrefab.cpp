/*
 * Fades a unit's materials to a color and back. On start it collects the materials that have a
 * diffuse color along with their original colors; a flash then enables the component, whose
 * updates blend the colors until the time is up, restore them and disable it again.
 */
#include "client/army/units/FlashAPBRPrefab.h"

#include <cmath>
#include <numbers>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/looks/CombatMaterialEffects.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

namespace WYL::Units::Helpers {

REGISTER_CLASS(FlashAPBRPrefab, engine::Component);

static const engine::Property kDiffuseColor("_DiffuseColor");

void FlashAPBRPrefab::OnStart() {
  const auto* entity = Owner().Get<Entity>();
  engine::SceneObject* visualRoot = entity ? entity->GetVisualRoot() : nullptr;
  if (!visualRoot) return;
  std::vector<engine::Renderer*> renderers;
  visualRoot->GetAllInChildren(renderers);
  for (engine::Renderer* renderer : renderers) {
    for (const auto& material : renderer->OwnMaterials()) {
      if (!material || !material->Has(kDiffuseColor)) continue;
      // The two lists grow together, since SetColorPercent pairs them by index.
      m_materials.push_back(material);
      m_colors.push_back(material->GetColor(kDiffuseColor));
    }
  }
  // Stays enabled if Flash was called before the start; otherwise there is nothing to update yet.
  SetEnabled(m_timeLeft > 0);
}

void FlashAPBRPrefab::Flash(float time, const engine::Color& color) {
  if (time <= 0 || m_timeLeft > 0) return;
  m_timeLeft = m_totalTime = time;
  m_targetColor = color;
  SetEnabled(true);
}

void FlashAPBRPrefab::OnUpdate() {
  // Also runs without a flash if OnStart found no visual root. The initial total of 1 then makes
  // this 0 / 1 instead of 0 / 0.
  SetColorPercent(m_timeLeft / m_totalTime);
  m_timeLeft -= engine::time::FrameTime();
  if (m_timeLeft > 0) return;
  // The last blend was not exactly the original color, so it is restored explicitly.
  SetColorPercent(0);
  SetEnabled(false);
}

void FlashAPBRPrefab::SetColorPercent(float percent) {
  // Half a sine wave. For a flash of 0.4 seconds, 0.4 left gives about 0, 0.2 left gives 1 (the
  // full target color), and 0 left gives 0.
  const float fraction = std::sin(percent * std::numbers::pi_v<float>);
  for (std::size_t i = 0; i < m_materials.size(); ++i) {
    m_materials[i]->SetColor(kDiffuseColor, engine::Lerp(m_colors[i], m_targetColor, fraction));
  }
}

bool FlashAPBRPrefab::shouldFlash(float health, float newHealth, const EntityConfig& config, bool isLayout) {
  // The change is negative for a loss: from 100 to 80 it is -20.
  return WylCombatSim::CombatMaterialEffects::DeservesFlash(m_lastDelta, newHealth - health, config, isLayout);
}

}  // namespace WYL::Units::Helpers
