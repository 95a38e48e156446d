/*
 * Looks up buildings of one base by scanning its list from the front, so the first match wins. The
 * scans expect a list without null entries, which OnRead removes after loading.
 */
#include "client/region/data/BaseData.h"

#include "client/rules/data/BuildingRows.h"
#include "engine/core/Find.h"

namespace {

// `trait` selects the column of the row to compare. A building without a row is passed over, so it
// can't be found by type or class, only by its id.
std::shared_ptr<BuildingData> FindByTrait(const BaseData& base, InternedString BuildingConfig::*trait,
                                          std::string_view value) {
  for (const auto& building : base.buildingData) {
    const BuildingConfig* config = building->Config();
    if (config && config->*trait == value) return building;
  }
  return nullptr;
}

}  // namespace

std::shared_ptr<BuildingData> BaseData::BuildingDataForEntityId(std::string_view entityId) const {
  const auto idOf = [](const auto& building) { return std::string_view(building->entityId); };
  return engine::Find(buildingData, entityId, idOf);
}

std::shared_ptr<BuildingData> BaseData::GetBuildingDataByType(std::string_view buildingType) const {
  return FindByTrait(*this, &BuildingConfig::BuildingType, buildingType);
}

std::shared_ptr<BuildingData> BaseData::GetBuildingDataByClass(std::string_view buildingClass) const {
  return FindByTrait(*this, &BuildingConfig::BuildingClass, buildingClass);
}

RegionHarvestData* BaseData::GetRegionHarvestDataForId(std::string_view entityId) const {
  const auto building = BuildingDataForEntityId(entityId);
  // Points into the building itself, so the result must not be kept longer than the building or
  // its harvest data.
  return building && building->harvestData ? &*building->harvestData : nullptr;
}
