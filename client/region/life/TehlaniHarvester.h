#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "client/fx/CharacterMotion.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

// Somebody who walks to a place, gathers there until he is told to stop, and goes.
class TehlaniHarvester : public engine::Component {
 public:
  enum class State { Unknown, Standing, Walking, Harvesting, CoolingDown, Destroy };

  engine::Held<engine::SceneObject> character;  // a template

  bool EnterState(State newState);  // false: it is in that one
  void StartWalkPhase(const engine::Vector3& fromPos, const engine::Vector3& toPos);
  void StopHarvesting();

  static void describe(auto& type) { Fields<&TehlaniHarvester::character>(type); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void Show(float speed, bool gathers);

  engine::Ref<engine::Animator> m_animator;
  std::optional<MoveAnimationController> m_moveAnimController;
  State m_state = State::Unknown;
  engine::Vector3 m_moveTarget{0};
  float m_stateTime = 0;  // seconds that are left of cooling down
};

// Gives the model of a harvester, and what is piled up there, the color of what it gathers.
class TehlaniHarvesterController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> MeshAssetLoader;  // has the model
  engine::Held<engine::Material> Red, Blue, Green, Yellow, Purple;

  // Of a type of buildings; null for others.
  engine::Material* MaterialFor(std::string_view buildingType) const;
  void SetProperties(std::string_view buildingType);  // throws for what is no harvester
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
