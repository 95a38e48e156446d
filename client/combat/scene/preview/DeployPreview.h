#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

struct EntityConfig;
class EnergyBar;
namespace WylGameplay {
class SimEntityManager;
}

namespace WylCombatSim {

struct SimContextKnob;

// What is seen of a unit on the battlefield before it is there: its squad where the simulation would place it. A card
// makes it when it is dragged, and lets it go with the deploy.
class DeployPreview {
 public:
  DeployPreview(SimContextKnob& knob, WylGameplay::SimEntityManager& entityManager, const EntityConfig& config,
                std::int32_t playerIdx, const engine::Vector3& position);
  ~DeployPreview();
  DeployPreview(const DeployPreview&) = delete;
  DeployPreview& operator=(const DeployPreview&) = delete;

  const std::vector<engine::Ref<engine::SceneObject>>& GetGhostObjects() const { return m_unitGhostObjs; }
  void DragReleased();  // the unit is on its way
  void Show(bool show);
  void Dispose();

  engine::Ref<EnergyBar> energyBar;  // that pays for it

 private:
  const EntityConfig& m_entityConfig;
  engine::Ref<engine::SceneObject> m_previewRoot;
  std::vector<engine::Ref<engine::SceneObject>> m_unitGhostObjs;
};

}  // namespace WylCombatSim
