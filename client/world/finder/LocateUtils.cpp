#include "client/world/finder/LocateUtils.h"

#include <stdexcept>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"

using Building = std::shared_ptr<BuildingData>;
using Source = ItemSourceInfo::ItemSourceType;
using Location = LocationInfo::Location;

static ItemSourceInfo SourceAt(std::string item, Source type, LocationInfo location) {
  ItemSourceInfo source(std::move(item), type);
  source.location = std::make_shared<LocationInfo>(std::move(location));
  return source;
}

static LocationInfo PlaceOf(const Building& building) {
  LocationInfo location;
  location.item = building->buildingConfigId;
  location.location = Location::BuildingInstance;
  location.instance = building;
  location.instanceId = building->entityId;
  return location;
}

// The first building that the player has and that gives it, or else the first one that he could build.
static std::optional<ItemSourceInfo> FindMaker(std::string_view itemId, Source type,
                                               const std::vector<const BuildingConfig*>& makers) {
  for (const BuildingConfig* maker : makers) {
    const Building building = LocalBuildingUtils::GetHighestLevelBuildingOfType(maker->BuildingType);
    if (building) return SourceAt(std::string(itemId), type, PlaceOf(building));
  }
  if (makers.empty()) return std::nullopt;
  LocationInfo location;
  location.item = makers.front()->id;
  location.location = Location::BuildOptionUI;
  return SourceAt(std::string(itemId), type, std::move(location));
}

LocateUtils::Found LocateUtils::GetBestSourceForAnyItem(std::string_view itemId, std::string_view /*type*/,
                                                        std::int32_t count, std::int32_t level) {
  const RulesFacade& rules = RulesFacade::Instance();
  const std::string& faction = LocalPlayerUtils::Faction();
  if (rules.GetItemConfig(itemId)) {
    if (auto source = FindMaker(itemId, Source::Gather, rules.GetItemHarvestSources(itemId, faction)))
      return {source, {}};
    return {FindMaker(itemId, Source::Craft, rules.GetItemCraftSources(itemId, faction)), {}};
  }
  const BuildingConfig* building = rules.GetBuildingConfig(itemId, true);
  if (!building) {
    building = LocalBuildingUtils::GetBuildingConfigByBuildingType(itemId, faction, level);
    if (!building) return {};
    const std::vector<Building> owned = LocalBuildingUtils::GetBuildingsOfType(itemId);
    if (!owned.empty()) return {{}, std::make_shared<LocationInfo>(PlaceOf(owned.front()))};
  }
  auto location = std::make_shared<LocationInfo>();
  location->item = building->id;
  if (count >= 2) location->location = Location::BuildUI;
  return {{}, location};
}

ItemSourceInfo LocateUtils::GetSourceForBuildingData(const Building& building, std::int32_t level) {
  LocationInfo location;
  location.instance = building;
  location.instanceId = building->buildingConfigId;
  if (level == 0 || building->level >= level) return SourceAt({}, Source::FindBuilding, std::move(location));
  const BuildingConfig* config = building->Config();
  const BuildingConfig* wanted = config ? LocalBuildingUtils::GetBuildingConfigByBuildingType(
                                              config->BuildingType, LocalPlayerUtils::Faction(), level)
                                        : nullptr;
  location.item = wanted ? wanted->id : building->buildingConfigId;
  return SourceAt({}, Source::Upgrade, std::move(location));
}

ItemSourceInfo LocateUtils::GetSourceForBuildOrUpgradeBuilding(std::string_view buildingType, const Building& building,
                                                               std::int32_t level) {
  if (building) return GetSourceForBuildingData(building, level);
  const std::string& faction = LocalPlayerUtils::Faction();
  const BuildingConfig* first = RulesFacade::Instance().GetFirstBuilding(buildingType, faction);
  if (!first) {
    throw std::runtime_error(fmt::format(
        "GetSourceForBuildOrUpgradeBuilding: no BuildingConfig for buildingType={} faction={}", buildingType, faction));
  }
  LocationInfo location;
  location.item = first->id;
  location.location = Location::BuildUI;
  return SourceAt({}, Source::Location, std::move(location));
}

// ---- Places of the home base that are no buildings

static LocationInfo PlaceInRegion(std::string item, const std::optional<engine::Vector3>& position) {
  LocationInfo location;
  location.item = std::move(item);
  location.itemType = LocationInfo::ItemType::RegionEntity;
  location.location = Location::Region;
  if (!position) return location;
  location.location = Location::RegionPosition;
  location.instance = *position;
  return location;
}

std::optional<ItemSourceInfo> LocateUtils::GetSourceForRegionObject(std::string_view unlockId) {
  const RegionObjects* object = RulesFacade::Instance().GetRegionObjectsConfigForUnlockId(unlockId);
  if (!object) return std::nullopt;
  return SourceAt(std::string(unlockId), Source::None,
                  PlaceInRegion(object->id, LocalBuildingUtils::GetLocatorPosition(object->id)));
}

std::optional<ItemSourceInfo> LocateUtils::GetSourceForCampaign(std::string_view nodeId) {
  const auto position = LocalBuildingUtils::GetLocatorPosition("Campaign_" + LocalPlayerUtils::Faction());
  if (!position) return std::nullopt;
  return SourceAt(std::string(nodeId), Source::None, PlaceInRegion(std::string(nodeId), position));
}

std::int32_t LocateUtils::GetBestGuessAttackPower(const ClientContinentContext& context) {
  const auto commanders = ClientCommanderUtils::GetValidCommandersForAction("Attack");
  if (commanders.empty()) return 0;
  ArmySelect::TargetInfo target;
  target.type = ArmySelect::TargetType::Attack;
  const auto ranked = ArmySelectUtils::SortAndRecommendCommanders(&context, commanders, target);
  const auto best = LocalPlayerUtils::GetCommanderById(ranked.front().commanderId);
  const auto* deck = LocalPlayerUtils::GetDeck(ranked.front().commanderId, ArmyUtils::DefaultArmyId);
  return best && deck ? ArmySelectUtils::GetLocalArmyPower(*best, *deck, target) : 0;
}
