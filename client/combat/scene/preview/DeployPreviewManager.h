#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

struct EntityConfig;
namespace WylGameplay {
class SimEntityManager;
}

namespace WylCombatSim {

class DeployPreview;

// Makes the ghosts of units that the player is about to deploy, and places them where the simulation would.
class DeployPreviewManager {
 public:
  void Init(WylGameplay::SimEntityManager& entityManager) { m_entityMgr = &entityManager; }

  // Creates one ghost for each member of the squad, all at `position`.
  std::vector<engine::Ref<engine::SceneObject>> CreatePreviews(const EntityConfig& config,
                                                               const engine::Vector3& position, std::int32_t playerIdx);
  // Moves the ghosts to where the units would be deployed if the card were dropped at `position`. Returns the squad's
  // position, or the origin if the simulation has no preview.
  engine::Vector3 ApplyPreviewPositions(const EntityConfig& config, std::int32_t playerIdx,
                                        const engine::Vector3& position, const DeployPreview& preview);

 private:
  engine::SceneObject* CreatePreviewRecursive(const EntityConfig& config, const engine::Vector3& position,
                                              const engine::Quaternion& rotation);
  void MakeGhostly(engine::SceneObject& object);

  engine::Held<engine::Material> m_ghostMaterial;  // shared by all ghosts, because they have the same color

  WylGameplay::SimEntityManager* m_entityMgr = nullptr;
};

}  // namespace WylCombatSim
