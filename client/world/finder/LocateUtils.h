#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "client/ui/items/ItemSourceInfo.h"

struct BuildingData;
class ClientContinentContext;

// Where the player gets something. Nothing happens by asking; TourManager takes him there. It knows the home base so
// far.
struct LocateUtils {
  // One of the two, or none. `type` says what the id names, as for HomeMapController::RegionFindItem.
  struct Found {
    std::optional<ItemSourceInfo> source;
    std::shared_ptr<LocationInfo> location;
  };
  static Found GetBestSourceForAnyItem(std::string_view itemId, std::string_view type, std::int32_t count,
                                       std::int32_t level);

  // Without a building it is a new one of that type. Throws when the player's faction has no such type.
  static ItemSourceInfo GetSourceForBuildOrUpgradeBuilding(std::string_view buildingType,
                                                           const std::shared_ptr<BuildingData>& building,
                                                           std::int32_t level);
  static ItemSourceInfo GetSourceForBuildingData(const std::shared_ptr<BuildingData>& building, std::int32_t level);
  static std::optional<ItemSourceInfo> GetSourceForRegionObject(std::string_view unlockId);
  static std::optional<ItemSourceInfo> GetSourceForCampaign(std::string_view nodeId);

  // Of the army that he would send to an attack; 0 when he has nobody for it.
  static std::int32_t GetBestGuessAttackPower(const ClientContinentContext& context);
};
