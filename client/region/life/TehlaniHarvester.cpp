/*
 * Drives a villager through a small state machine and colors a harvester building. The villager
 * starts out standing, walks once StartWalkPhase sets a target, gathers on arrival, and after
 * StopHarvesting cools down for two seconds before its object is destroyed. For the building,
 * SetProperties only picks a material, and ApplyMaterials puts it on the mesh, which happens at
 * the start.
 */
#include "client/region/life/TehlaniHarvester.h"

#include <stdexcept>

#include "client/core/runtime/Util.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

REGISTER_CLASS(TehlaniHarvester, engine::Component);
REGISTER_CLASS(TehlaniHarvesterController, engine::Component);

using engine::Vector3;

// ---- Harvester

void TehlaniHarvester::OnCreate() {
  auto* actor = character ? Hux::Util::AddChild(&Owner(), character.Get()) : nullptr;
  m_animator = actor ? actor->GetInChildren<engine::Animator>(engine::Inactive::Included) : nullptr;
  m_moveAnimController.emplace(m_animator.Get(), false);
  // Needs the controller created above, since Show dereferences it. The state is Unknown until
  // here, so this is a real change and sets the standing animation.
  EnterState(State::Standing);
}

void TehlaniHarvester::Show(float speed, bool gathers) {
  static const engine::AnimatorParameter ANIM_HARVEST = "Gather";
  m_moveAnimController->SetSpeed(speed);
  if (m_animator) m_animator->SetBool(ANIM_HARVEST, gathers);
}

bool TehlaniHarvester::EnterState(State newState) {
  constexpr float WALK_SPEED = 2, COOLDOWN_TIME = 2;
  if (newState == m_state) return false;
  m_state = newState;
  if (newState == State::Destroy) {
    engine::Destroy(&Owner());
  } else if (newState != State::Unknown) {
    Show(newState == State::Walking ? WALK_SPEED : 0, newState == State::Harvesting);
  }
  // Set only on entry; as entering the same state again returns early, a repeated call can't
  // prolong the countdown.
  if (newState == State::CoolingDown) m_stateTime = COOLDOWN_TIME;
  return true;
}

void TehlaniHarvester::OnUpdate() {
  constexpr float kArrivalDistance = 0.2f;
  if (m_state == State::CoolingDown) {
    m_stateTime -= engine::time::FrameTime();
    if (m_stateTime <= 0) EnterState(State::Destroy);
  } else if (m_state == State::Walking) {
    const Vector3 position = Owner().Position();
    if (glm::distance(position, m_moveTarget) < kArrivalDistance) {
      EnterState(State::Harvesting);
      return;
    }
    // Moves one world unit per second, as the step is the bare frame time. WALK_SPEED goes to the
    // animation only.
    Owner().SetPosition(engine::MoveTowards(position, m_moveTarget, engine::time::FrameTime()));
    // The direction is never zero here, because a target closer than kArrivalDistance has already
    // ended the walk.
    Owner().SetRotation(engine::LookRotation(m_moveTarget - position));
  }
}

void TehlaniHarvester::StartWalkPhase(const Vector3& fromPos, const Vector3& toPos) {
  Owner().SetPosition(fromPos);
  // Set before the state changes, and also when the villager is already walking: EnterState then
  // does nothing, but the walk goes on to the new target.
  m_moveTarget = toPos;
  EnterState(State::Walking);
}

void TehlaniHarvester::StopHarvesting() {
  // A call in any other state has no effect, so a villager who is still walking goes on and
  // gathers on arrival.
  if (m_state == State::Harvesting) EnterState(State::CoolingDown);
}

// ---- Colors of the building

void TehlaniHarvesterController::OnStart() {
  if (auto* shadow = Hux::Util::GetObjectBreadthFirstExactMatch(MeshAssetLoader, "ShadowQuad")) {
    shadow->SetLayer(engine::layers::Find("DynamicDecals"));
  }
  ApplyMaterials();
}

engine::Material* TehlaniHarvesterController::MaterialFor(std::string_view buildingType) const {
  static constexpr std::pair<std::string_view, engine::Held<engine::Material> TehlaniHarvesterController::*> kColors[] =
      {{"HarvesterFoodTehlani", &TehlaniHarvesterController::Blue},
       {"HarvesterFoodKovant", &TehlaniHarvesterController::Blue},
       {"HarvesterWood", &TehlaniHarvesterController::Red},
       {"HarvesterBKovant", &TehlaniHarvesterController::Red},
       {"HarvesterPlantTehlani", &TehlaniHarvesterController::Green},
       {"HarvesterPlantKovant", &TehlaniHarvesterController::Green},
       {"HarvesterDTehlani", &TehlaniHarvesterController::Yellow},
       {"HarvesterDKovant", &TehlaniHarvesterController::Yellow},
       {"HarvesterE", &TehlaniHarvesterController::Purple},
       {"HarvesterEKovant", &TehlaniHarvesterController::Purple}};
  for (const auto& [type, color] : kColors) {
    // The whole name must match: "HarvesterWood" gives Red, but "HarvesterWoodKovant" gives null.
    if (type == buildingType) return (this->*color).Get();
  }
  return nullptr;
}

void TehlaniHarvesterController::SetProperties(std::string_view buildingType) {
  auto* material = MaterialFor(buildingType);
  // Checked before the assignment, so a wrong type leaves the previous color in place.
  if (!material) throw std::invalid_argument(fmt::format("Invalid building type for Harvester: {}", buildingType));
  activeMaterial = material;
}

void TehlaniHarvesterController::ApplyMaterials() {
  constexpr std::string_view MESH_COMPONENT_NAME = "bld_tl_resourceSite_01_msh";
  auto* mesh = Hux::Util::FindComponent<engine::Renderer>(MeshAssetLoader, MESH_COMPONENT_NAME);
  // The color goes into the second slot, so a mesh with fewer than two materials stays as it is.
  if (!mesh || mesh->SharedMaterials().size() < 2) return;
  auto materials = mesh->SharedMaterials();
  materials[1] = activeMaterial ? activeMaterial : Red;
  mesh->SetSharedMaterials(std::move(materials));
}
