#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/progression/tours/BTBehavior.h"
#include "client/ui/view/Listening.h"

struct BuildingConfig;
struct BuildingData;

// To the building that makes or gathers an item. Who has none of its type builds it first.
class BT_MakerTour : public BTSelector, public Hux::Listening {
 public:
  using BuildingPtr = std::shared_ptr<BuildingData>;

  const std::string& ItemId() const { return itemId; }
  BuildingPtr SourceBuilding;  // the player's, or the latest of its type that he has built; null: he has none
  const std::string SourceBuildingConfigId;  // at the level that gives the item
  const ::BuildingConfig* SourceBuildingConfig = nullptr;  // null: the rules have no such row, and the tour ends
  const ::BuildingConfig* SourceBuildingFirstConfig = nullptr;
  std::string SourceBuildingType;
  std::int32_t SourceBuildingRequiredLevel = 0;

  bool IsBuildingUpgraded() const;  // high enough for the item
  void Terminate(Status status) override;

 protected:
  // Without a row there is nothing to add any more.
  BT_MakerTour(std::string itemId, BuildingPtr sourceBuilding, const std::string& sourceBuildingConfigId);
  // The player comes to his town, builds what is missing, and goes on with the steps that are added to the result.
  BTSelector& AddWay(const std::string& builtConfigId);

 private:
  void OnNewBuilding(const std::string& configId, const std::string& entityId);

  const std::string itemId;
  const bool isBuilt;  // when the tour began
};
