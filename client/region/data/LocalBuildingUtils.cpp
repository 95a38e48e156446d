#include "client/region/data/LocalBuildingUtils.h"

#include <algorithm>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/session/LocalPlayerUtils.h"

const BuildingConfig* LocalBuildingUtils::ConfigOf(const BuildingData& building) {
  return RulesFacade::Instance().GetBuildingConfig(building.buildingConfigId, false);
}

std::string LocalBuildingUtils::GetFlavorName(const BuildingData& building) {
  const BuildingConfig* config = ConfigOf(building);
  return config ? config->FlavorName() : "";
}

std::vector<LocalBuildingUtils::Building> LocalBuildingUtils::GetBuildingsOfType(std::string_view type) {
  std::vector<Building> buildings = LocalPlayerUtils::HomeBase()->buildingData;
  if (type == "ANY") return buildings;
  std::erase_if(buildings, [&](const Building& building) {
    const BuildingConfig* config = ConfigOf(*building);
    return !config || config->BuildingType != type;
  });
  return buildings;
}

LocalBuildingUtils::Building LocalBuildingUtils::GetHighestLevelBuildingOfType(std::string_view type) {
  Building highest;
  std::int32_t level = -1;
  for (const Building& building : GetBuildingsOfType(type)) {
    const BuildingConfig* config = ConfigOf(*building);
    if (!config || config->Level <= level) continue;
    highest = building;
    level = config->Level;
  }
  return highest;
}

LocalBuildingUtils::Building LocalBuildingUtils::GetBuildingOfClass(const BaseData& base,
                                                                    std::string_view buildingClass) {
  for (const Building& building : base.buildingData) {
    const BuildingConfig* config = ConfigOf(*building);
    if (config && config->BuildingClass == buildingClass) return building;
  }
  return nullptr;
}

std::int32_t LocalBuildingUtils::GetBuildingLevelOfClass(const BaseData& base, std::string_view buildingClass) {
  const Building building = GetBuildingOfClass(base, buildingClass);
  return building ? ConfigOf(*building)->Level : 0;
}

std::int32_t LocalBuildingUtils::GetFreeBuildSlot(const BuildingConfig&) {
  const bool isBusy = std::ranges::any_of(LocalPlayerUtils::HomeBase()->buildingData, [](const Building& building) {
    return building->IsUpgrading() && building->builderIndex <= 0;
  });
  return isBusy ? -1 : 0;
}
