#pragma once

#include "engine/scene/SceneObject.h"

// The ground of a battle, with the base of whoever fights from one.
class CombatGround : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> NoBaseRoot;
  engine::Ref<engine::SceneObject> BaseTehlaniLeftRoot, BaseTehlaniRightRoot;
  engine::Ref<engine::SceneObject> BaseKovantLeftRoot, BaseKovantRightRoot;

  void Init(bool isPlayer0, bool isTehlani, bool isRotatedView);  // for each player who fights from a base
  void InitForPlainsBattle();

  static void describe(auto& type) {
    type.field("NoBaseRoot", &CombatGround::NoBaseRoot);
    type.field("BaseTehlaniLeftRoot", &CombatGround::BaseTehlaniLeftRoot);
    type.field("BaseTehlaniRightRoot", &CombatGround::BaseTehlaniRightRoot);
    type.field("BaseKovantLeftRoot", &CombatGround::BaseKovantLeftRoot);
    type.field("BaseKovantRightRoot", &CombatGround::BaseKovantRightRoot);
  }

 protected:
  void OnStart() override;
};
