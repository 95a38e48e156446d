#pragma once

#include <cstdint>
#include <string>

#include "client/progression/tours/BTBehavior.h"
#include "client/region/data/BuildingData.h"
#include "client/ui/view/Listening.h"

struct BuildingConfig;

// Leads to the building that makes or gathers an item, or shows how to build it if the player has none of its type.
class BT_SourceBuildingTour : public BTSelector, public Hux::Listening {
 public:
  const std::string& ItemId() const { return itemId; }
  BuildingPtr SourceBuilding;                // the player's building, or the latest one built during the tour; or null
  const std::string SourceBuildingConfigId;  // row of the level that provides the item
  const ::BuildingConfig* SourceBuildingConfig = nullptr;  // null: the rules have no such row, and the tour ends
  const ::BuildingConfig* SourceBuildingFirstConfig = nullptr;
  std::string SourceBuildingType;
  std::int32_t SourceBuildingRequiredLevel = 0;

  bool IsBuildingRequiresUpgrade() const { return SourceBuildingRequiredLevel > 1; }
  bool IsBuildingUpgraded() const;  // whether its level is high enough for the item
  void Terminate(Status status) override;

 protected:
  // If SourceBuildingConfig is null afterwards, derived classes must not add any steps.
  BT_SourceBuildingTour(std::string itemId, BuildingPtr sourceBuilding, const std::string& sourceBuildingConfigId);
  // Adds the steps that bring the player to the home base and build what is missing. Add the next steps to the result.
  BTSelector& AddCommonSteps(const std::string& builtConfigId);

 private:
  void OnNewBuilding(const std::string& configId, const std::string& entityId);

  const std::string itemId;
  const bool isBuilt;  // whether the building existed when the tour began
};
