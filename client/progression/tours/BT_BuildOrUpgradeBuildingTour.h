#pragma once

#include <cstdint>
#include <string>

#include "client/progression/tours/BTBehavior.h"
#include "client/region/data/BuildingData.h"
#include "client/ui/view/Listening.h"

struct BuildingConfig;

// Leads to the build menu, the building and its upgrade buttons, until the building has the required level.
class BT_BuildOrUpgradeBuildingTour : public BTSelector, public Hux::Listening {
 public:
  // `forceBuildUi`: another building of the type should be built. `forcePointAtUpgradeButton`: shows how to upgrade the
  // building even if its level is high enough.
  BT_BuildOrUpgradeBuildingTour(const std::string& buildingConfigId, bool forceBuildUi, bool forcePointAtUpgradeButton);
  void Terminate(Status status) override;

  // The type's building with the highest level, or the latest one built during the tour; may be null.
  BuildingPtr Building;
  const std::string BuildingConfigId;
  const ::BuildingConfig* BuildingConfig = nullptr;       // null: the rules have no such row, and the tour ends
  const ::BuildingConfig* BuildingFirstConfig = nullptr;  // the row that the build menu offers
  std::string BuildingType;
  std::int32_t BuildingRequiredLevel = 0;
  const bool ForceBuildUi;
  bool ForcePointAtUpgradeButton;
  bool StartedAtCorrectLevel = false;

  bool IsBuildingPlaced() const { return Building != nullptr; }
  bool IsBuildingUnfinished() const;
  bool IsBuildingBuilt() const { return Building && Building->level > 0; }
  bool IsBuildingRequiresUpgrade() const { return BuildingRequiredLevel > 1; }
  bool IsBuildingUpgraded() const { return Building && Building->level >= BuildingRequiredLevel; }
  bool BuildingUpgradedToRequiredLevel() const;
  bool IsViewingMatchingBuildingUpgradeUI() const;  // whether the building's window is open, with its upgrade bar
  bool IsViewingMatchingUpgradeUI() const { return IsViewingMatchingBuildingUpgradeUI(); }

 private:
  void OnNewBuilding(const std::string& configId, const std::string& entityId);
};
