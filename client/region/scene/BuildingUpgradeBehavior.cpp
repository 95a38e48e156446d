/*
 * Shows the object "upgradeState" while the building is upgrading, checking again whenever
 * BuildingStore changes or a building is assigned.
 */
#include "client/region/scene/BuildingUpgradeBehavior.h"

#include "client/region/BuildingStore.h"

REGISTER_CLASS(BuildingUpgradeBehavior, BuildingViewBehaviour);

void BuildingUpgradeBehavior::OnEnable() {
  BuildingStore::Instance().onChanged += {this, &BuildingUpgradeBehavior::SetVisuals};
  upgradeRoot = Owner().Find("upgradeState");
}

void BuildingUpgradeBehavior::OnDisable() {
  BuildingStore::Instance().onChanged -= {this, &BuildingUpgradeBehavior::SetVisuals};
}

void BuildingUpgradeBehavior::SetBuildingData(const std::shared_ptr<BuildingData>& building) {
  buildingData = building;
  SetVisuals();
}

void BuildingUpgradeBehavior::SetVisuals() {
  // The store may report a change before a building has been assigned, and the object may not
  // exist.
  if (upgradeRoot && buildingData) upgradeRoot->SetActive(buildingData->IsUpgrading());
}
