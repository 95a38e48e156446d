#pragma once

#include "engine/scene/SceneObject.h"

// The ground of a battle, with the bases of players who fight from their base.
class CombatGround : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> NoBaseRoot;
  engine::Ref<engine::SceneObject> BaseTehlaniLeftRoot, BaseTehlaniRightRoot;
  engine::Ref<engine::SceneObject> BaseKovantLeftRoot, BaseKovantRightRoot;

  void Init(bool isPlayer0, bool isTehlani, bool isRotatedView);  // call for each player who fights from a base
  void InitForPlainsBattle();

  static void describe(auto& type) {
    Fields<&CombatGround::NoBaseRoot, &CombatGround::BaseTehlaniLeftRoot, &CombatGround::BaseTehlaniRightRoot,
           &CombatGround::BaseKovantLeftRoot, &CombatGround::BaseKovantRightRoot>(type);
  }

 protected:
  void OnStart() override;
};
