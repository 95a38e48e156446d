#pragma once

#include <memory>
#include <string>

#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

// Shows on the recovery building whether a commander is recovering there.
class RecoveryBuilding : public BuildingViewBehaviour {
 public:
  bool isActive() const { return isActive_; }
  // Does nothing, because all recovery buildings show the same state.
  void SetBuildingData(const std::shared_ptr<BuildingData>&) override {}

  static void describe(auto& type) {
    type.field("ActiveStateGO", &RecoveryBuilding::ActiveStateGO).main();
    Fields<&RecoveryBuilding::ActiveStateAnimator, &RecoveryBuilding::ActivationParameter>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void Refresh();

  engine::Ref<engine::SceneObject> ActiveStateGO;
  engine::Ref<engine::Animator> ActiveStateAnimator;  // may be absent
  std::string ActivationParameter = "Active";         // parameter of ActiveStateAnimator
  bool isActive_ = false;
};
