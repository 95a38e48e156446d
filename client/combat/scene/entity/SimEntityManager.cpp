#include "client/combat/scene/entity/SimEntityManager.h"

#include "client/combat/scene/preview/DeployPreview.h"

namespace WylGameplay {

using engine::Vector3;

Entity* SimEntityManager::GetEntity(const Knob&, EntityId) const { return nullptr; }
void SimEntityManager::PauseAllAnimations(const Knob&, bool) {}
void SimEntityManager::HideAllThreatIndicators() {}

void SimEntityManager::HandlePress(const Vector3&, bool) {}
bool SimEntityManager::HandleDragDrop(const Vector3&, std::int32_t, std::shared_ptr<WylCombatSim::DeployPreview>) {
  return false;
}
bool SimEntityManager::DebugDeploy(const Vector3&, std::int32_t, WylCombatSim::UniqId) { return false; }

std::int32_t SimEntityManager::GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const Vector3&,
                                                std::int32_t) {
  ids.assign(static_cast<std::size_t>(maxIds), {});
  return 0;
}

bool SimEntityManager::GetDeployPreviewData(PreviewData&, const Vector3&, std::int32_t, std::int32_t) { return false; }

}  // namespace WylGameplay
