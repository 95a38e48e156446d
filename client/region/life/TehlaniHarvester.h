#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/fx/CharacterMotion.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

// A villager who walks to a spot, gathers there until told to stop, and disappears.
class TehlaniHarvester : public engine::Component {
 public:
  enum class State { Unknown, Standing, Walking, Harvesting, CoolingDown, Destroy };

  engine::Held<engine::SceneObject> character;  // a template

  bool EnterState(State newState);  // false: already in that state
  void StartWalkPhase(const engine::Vector3& fromPos, const engine::Vector3& toPos);
  void StopHarvesting();

  static void describe(auto& type) { Fields<&TehlaniHarvester::character>(type); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void Show(float speed, bool gathers);  // updates the animation; speed 0: stands still

  engine::Ref<engine::Animator> m_animator;
  std::optional<MoveAnimationController> m_moveAnimController;
  State m_state = State::Unknown;
  engine::Vector3 m_moveTarget{0};
  float m_stateTime = 0;  // remaining seconds of cooling down
};

// Colors the model of a harvester building by what is gathered there. The bundles on its pile get the same color.
class TehlaniHarvesterController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> MeshAssetLoader;  // contains the model's mesh
  engine::Held<engine::Material> Red, Blue, Green, Yellow, Purple;

  // Returns the color for a type of harvester; null for other types.
  engine::Material* MaterialFor(std::string_view buildingType) const;
  void SetProperties(std::string_view buildingType);  // throws if it is not a harvester
  void ApplyMaterials();

  static void describe(auto& type) {
    using Harvester = TehlaniHarvesterController;
    Fields<&Harvester::MeshAssetLoader, &Harvester::Red, &Harvester::Blue, &Harvester::Green, &Harvester::Yellow,
           &Harvester::Purple>(type);
  }

 protected:
  void OnStart() override;

 private:
  engine::Held<engine::Material> activeMaterial;  // null: the red one
};
