#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

class Entity;
class EnergyBar;
struct EntityConfig;
namespace WylGameplay {
class SimEntityManager;
}

namespace WylCombatSim {

struct SimContextKnob;

// Previews a deploy while its card is dragged over the battlefield: the squad where the simulation would place it, its
// range, and the targets that a power would hit. When the card is dropped, it shows the cost and the time until the
// units are deployed, and stays until the simulation has created them.
class DeployPreview {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;

  DeployPreview(SimContextKnob& knob, WylGameplay::SimEntityManager& entityManager, const EntityConfig& config,
                std::int32_t playerIdx, const Vector3& position);
  ~DeployPreview();
  DeployPreview(const DeployPreview&) = delete;
  DeployPreview& operator=(const DeployPreview&) = delete;

  const std::vector<engine::Ref<SceneObject>>& GetGhostObjects() const { return m_unitGhostObjs; }
  void UpdateObjectPositions(const Vector3& position);
  void DragReleased();  // call when the card is dropped
  void DragCancelled();
  void Show(bool show);
  void Dispose();

  engine::Ref<EnergyBar> energyBar;  // flashes the energy that is spent

 private:
  void AddPowerRings();
  void AddRangeRings(WylGameplay::SimEntityManager& entityManager);
  void AddRing(SceneObject* prefab, float radius);
  void ShowOtherEntityIndicators(bool show, const Vector3& position = Vector3(0));

  const std::shared_ptr<SimContextKnob> m_simKnob;
  const EntityConfig& m_entityConfig;
  const std::int32_t m_playerIndex;
  const bool m_isSpecialPower;
  Vector3 m_position{0};  // where the units would be deployed
  engine::Ref<SceneObject> m_previewRoot;
  std::vector<engine::Ref<SceneObject>> m_unitGhostObjs;
  engine::Ref<SceneObject> m_labelObj;   // a widget over the battlefield, not an object on it
  engine::Ref<SceneObject> m_squareObj;  // on the ground below the ghosts; null for powers
  std::vector<engine::Ref<SceneObject>> m_rangeReticleObjs;
};

}  // namespace WylCombatSim
