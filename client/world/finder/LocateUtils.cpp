#include "client/world/finder/LocateUtils.h"

using Source = ItemSourceInfo::ItemSourceType;

LocateUtils::Found LocateUtils::GetBestSourceForAnyItem(std::string_view, std::string_view, std::int32_t,
                                                        std::int32_t) {
  return {};
}
ItemSourceInfo LocateUtils::GetSourceForBuildOrUpgradeBuilding(std::string_view, const std::shared_ptr<BuildingData>&,
                                                               std::int32_t) {
  return {"", Source::FindBuilding};
}
std::optional<ItemSourceInfo> LocateUtils::GetSourceForRegionObject(std::string_view) { return std::nullopt; }
std::optional<ItemSourceInfo> LocateUtils::GetSourceForCampaign(std::string_view) { return std::nullopt; }
