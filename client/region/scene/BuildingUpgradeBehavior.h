#pragma once

#include <memory>

#include "client/region/scene/BuildingViewBehaviour.h"

// Shows the part "upgradeState" of a building's model while the building is being built or upgraded.
class BuildingUpgradeBehavior : public BuildingViewBehaviour {
 public:
  void SetBuildingData(const std::shared_ptr<BuildingData>& building) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetVisuals();

  std::shared_ptr<BuildingData> buildingData;
  engine::Ref<engine::SceneObject> upgradeRoot;
};
