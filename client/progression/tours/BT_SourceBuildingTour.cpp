/*
 * Forms the shared base of tours that lead to the building behind an item. The constructor
 * resolves the config row and, if the player has no building yet, listens for new ones.
 * AddCommonSteps then lays out the way to the region and the build steps, and returns the selector
 * to which a derived class adds its own steps. SourceBuilding is the shared state: the event fills
 * it in, and the steps read it on later ticks.
 */
#include "client/progression/tours/BT_SourceBuildingTour.h"

#include "client/progression/tours/BuildingSteps.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"

BT_SourceBuildingTour::BT_SourceBuildingTour(std::string itemId, BuildingPtr sourceBuilding,
                                             const std::string& sourceBuildingConfigId)
    : SourceBuilding(std::move(sourceBuilding)),
      SourceBuildingConfigId(sourceBuildingConfigId),
      itemId(std::move(itemId)),
      isBuilt(SourceBuilding != nullptr) {
  SourceBuildingConfig = BuildingSteps::FindRow(sourceBuildingConfigId);
  if (!SourceBuildingConfig) return;
  SourceBuildingType = SourceBuildingConfig->BuildingType;
  SourceBuildingFirstConfig =
      RulesFacade::Instance().GetFirstBuilding(SourceBuildingType, SourceBuildingConfig->Faction);
  SourceBuildingRequiredLevel = SourceBuildingConfig->Level;
  // A building that was passed in is not replaced by later ones, since the event is subscribed to
  // only when there is none.
  if (!SourceBuilding) Listen<BaseManager>(&BaseManager::onNewBuilding, &BT_SourceBuildingTour::OnNewBuilding);
}

// Does not show how to build while the player's building is under construction: it does not have the row
// `builtConfigId` yet, but a second building can't be built.
BTSelector& BT_SourceBuildingTour::AddCommonSteps(const std::string& builtConfigId) {
  Add<BT_ComeToRegion>();
  auto& inTown = Add<BTSequence>();
  inTown.Add<BT_IsRegionReady>();
  // The build steps are the first choice of this selector. The steps that a derived class adds are
  // tried when those fail, for example because the player already has the row.
  auto& next = inTown.Add<BTSelector>();
  auto& build = next.Add<BTSequence>();
  build.Add<BTConditionFunc>(
      [this] { return isBuilt || LocalBuildingUtils::CountBuildingsOfType(SourceBuildingType) == 0; });
  build.Add<BT_BuildIfNotAlreadyBuilt>(builtConfigId);
  return next;
}

bool BT_SourceBuildingTour::IsBuildingUpgraded() const {
  // For a required level of 0 or 1 it is enough that the building exists. For 3, a building at
  // level 2 gives false and one at level 3 gives true.
  return SourceBuilding && (SourceBuildingRequiredLevel < 2 || SourceBuilding->level >= SourceBuildingRequiredLevel);
}

void BT_SourceBuildingTour::Terminate(Status status) {
  // Success and failure keep the subscription, so a building that appears after such a run still
  // reaches SourceBuilding.
  if (status == Status::Abort || status == Status::Invalid) StopListening();
}

void BT_SourceBuildingTour::OnNewBuilding(const std::string& configId, const std::string& entityId) {
  if (!BuildingSteps::IsOfType(configId, SourceBuildingType)) return;
  // If the lookup fails, this sets SourceBuilding to null, which the steps treat as having no
  // building.
  SourceBuilding = BuildingSteps::FindBuilding(entityId, "SourceBuilding");
}
