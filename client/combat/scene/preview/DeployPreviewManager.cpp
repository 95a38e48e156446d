#include "client/combat/scene/preview/DeployPreviewManager.h"

#include <algorithm>

#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/preview/DeployPreview.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"

namespace WylCombatSim {

using engine::SceneObject;

std::vector<engine::Ref<SceneObject>> DeployPreviewManager::CreatePreviews(const EntityConfig& config,
                                                                           const engine::Vector3& position,
                                                                           std::int32_t playerIdx) {
  const engine::Quaternion facing = engine::AngleAxis(playerIdx == 0 ? 90.f : -90.f, {0, 1, 0});
  std::vector<engine::Ref<SceneObject>> ghosts;
  for (int i = 0; i < config.SquadSize; ++i) ghosts.emplace_back(CreatePreviewRecursive(config, position, facing));
  return ghosts;
}

SceneObject* DeployPreviewManager::CreatePreviewRecursive(const EntityConfig& config, const engine::Vector3& position,
                                                          const engine::Quaternion& rotation) {
  const Rules& rules = *RulesFacade::Instance().rules;
  const EntitySetupConfig* setup = rules.EntitySetupConfigs.Find(config.id);
  const SceneObject* prefab = setup && !setup->PrefabName.empty() ? m_entityMgr->Assets().get(setup->PrefabName) : nullptr;
  SceneObject* root = m_entityMgr->FreeEntityRoot();
  SceneObject* ghost = prefab ? prefab->Instantiate(position, rotation, root)
                              : SceneObject::Create("preview_" + config.id, root);
  ghost->SetPosition(position);
  ghost->SetRotation(rotation);
  if (setup) ghost->SetLocalScale(engine::Vector3(setup->Scale));
  for (const std::string& child : config.ChildrenArray()) {
    if (const EntityConfig* mounted = rules.EntityConfigs.Find(child)) {
      CreatePreviewRecursive(*mounted, position, rotation)->SetParent(ghost);
    }
  }
  return ghost;
}

engine::Vector3 DeployPreviewManager::ApplyPreviewPositions(const EntityConfig& config, std::int32_t playerIdx,
                                                            const engine::Vector3& position,
                                                            const DeployPreview& preview) {
  const auto& ghosts = preview.GetGhostObjects();
  const MovementConfig* movement = RulesFacade::Instance().rules->MovementConfigs.Find(config.MoveConfig);
  const engine::Vector3 lift(0, movement ? movement->logicalHeight : 0, 0);

  WylGameplay::SimEntityManager::PreviewData data;
  const bool isKnown = m_entityMgr->GetDeployPreviewData(data, position, static_cast<std::int32_t>(ghosts.size()), playerIdx);
  for (std::size_t i = 0; i < ghosts.size(); ++i) {
    if (ghosts[i]) ghosts[i]->SetPosition((isKnown ? data.positions[i] : position) + lift);
  }
  return isKnown ? data.fixedPos : position;  // what the simulation does not know stays under the finger
}

}  // namespace WylCombatSim
