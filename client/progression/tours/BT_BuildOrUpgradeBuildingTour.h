#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/progression/tours/BTBehavior.h"
#include "client/ui/view/Listening.h"

struct BuildingConfig;
struct BuildingData;

// Until the player has a building of that type and level: to the build menu, to the building, and to the buttons that
// upgrade it.
class BT_BuildOrUpgradeBuildingTour : public BTSelector, public Hux::Listening {
 public:
  using BuildingPtr = std::shared_ptr<BuildingData>;

  // `forceBuildUi`: another one of the type is to be built. `forcePointAtUpgradeButton`: he is shown how to upgrade it,
  // even when it is high enough.
  BT_BuildOrUpgradeBuildingTour(const std::string& buildingConfigId, bool forceBuildUi, bool forcePointAtUpgradeButton);
  void Terminate(Status status) override;

  BuildingPtr Building;  // the highest one of the type, then the latest that was built; null: there is none
  const std::string BuildingConfigId;
  const ::BuildingConfig* BuildingConfig = nullptr;       // null: the rules have no such row, and the tour ends
  const ::BuildingConfig* BuildingFirstConfig = nullptr;  // as which the build menu offers it
  std::string BuildingType;
  std::int32_t BuildingRequiredLevel = 0;
  const bool ForceBuildUi;
  bool ForcePointAtUpgradeButton;
  bool StartedAtCorrectLevel = false;

  bool IsBuildingPlaced() const { return Building != nullptr; }
  bool IsBuildingUnfinished() const;
  bool BuildingUpgradedToRequiredLevel() const;
  bool IsViewingMatchingBuildingUpgradeUI() const;  // its window, with the bar that upgrades it

 private:
  void OnNewBuilding(const std::string& configId, const std::string& entityId);
};
