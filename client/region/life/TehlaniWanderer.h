#pragma once

#include <optional>

#include "client/fx/CharacterMotion.h"
#include "engine/scene/SceneObject.h"

// Strays over the open ground of the home base, around its parent: now slowly, now in a hurry, with pauses.
class TehlaniWanderer : public engine::Component {
 public:
  engine::Held<engine::SceneObject> character;                // a template
  engine::Ref<engine::SceneObject> DebugTargetSpotIndicator;  // marks the current target; may be null

  static void describe(auto& type) {
    type.field("character", &TehlaniWanderer::character).main();
    Fields<&TehlaniWanderer::DebugTargetSpotIndicator>(type);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  engine::Routine Wander();
  bool IsEncroaching(const engine::Vector3& position) const;  // whether the position is taken, or near a building
  std::optional<engine::Vector3> FindFreePosition() const;
  void SetTarget(const engine::Vector3& target);

  engine::Ref<engine::SceneObject> m_actor;
  std::optional<MoveAnimationController> m_moveAnimController;
  engine::Vector3 m_targetPos{0};  // relative to the wanderer's parent, like all positions here
};
