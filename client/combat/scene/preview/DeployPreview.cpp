#include "client/combat/scene/preview/DeployPreview.h"

#include "client/combat/hud/deploy/EnergyBar.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/EntityRows.h"

using engine::SceneObject;

namespace WylCombatSim {

DeployPreview::DeployPreview(SimContextKnob&, WylGameplay::SimEntityManager& entityManager, const EntityConfig& config,
                             std::int32_t playerIdx, const engine::Vector3& position)
    : m_entityConfig(config),
      m_previewRoot(SceneObject::Create("DeployPreview:" + config.id, entityManager.FreeEntityRoot())),
      m_unitGhostObjs(entityManager.DeployPreviews().CreatePreviews(config, position, playerIdx)) {
  for (const auto& ghost : m_unitGhostObjs) ghost->SetParent(m_previewRoot.Get());
}

DeployPreview::~DeployPreview() { Dispose(); }

void DeployPreview::DragReleased() {
  if (energyBar && !m_entityConfig.HasAttribute("SpecialPower")) energyBar->PulseSpend(static_cast<int>(m_entityConfig.DeployCost));
}

void DeployPreview::Show(bool show) {
  if (m_previewRoot && m_previewRoot->IsActive() != show) m_previewRoot->SetActive(show);
}

void DeployPreview::Dispose() {
  if (m_previewRoot) Hux::Util::Destroy(m_previewRoot);
  m_previewRoot = nullptr;
}

}  // namespace WylCombatSim
