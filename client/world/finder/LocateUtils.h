#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/items/ItemSourceInfo.h"
#include "engine/core/Value.h"

struct BuildingConfig;
struct BuildingData;
class ClientContinentContext;
struct Item;
struct UnitData;
namespace WorldShared {
enum class EntityFaction;
}

// Where the player gets something, and where he does what a quest, the tutorial or a button asks of him. Nothing
// happens by asking; TourManager takes him there. Main thread.
struct LocateUtils {
  using Building = std::shared_ptr<BuildingData>;
  using SourceType = ItemSourceInfo::ItemSourceType;
  using Source = std::optional<ItemSourceInfo>;
  using Sources = std::vector<ItemSourceInfo>;
  using Tags = std::span<const std::string>;

  // ---- Goals. One of the two, or none. `type` says what the id names, as for HomeMapController::RegionFindItem.
  struct Found {
    Source source;
    std::shared_ptr<LocationInfo> location;
  };
  static Found GetBestSourceForAnyItem(std::string_view itemId, std::string_view type, std::int32_t count,
                                       std::int32_t level);
  static Source GetBestSourceForTags(Tags tags);      // of an objective, such as "combat", "lv12"
  static std::int32_t GetSourceLevel(Tags tags);      // -1 where they name none
  static ItemSourceInfo GetNextAffordableSCTarget();  // to spend soft currency on
  static bool CanAffordUpgradeUnit(const UnitData& unit);

  // ---- Items
  static bool IsItemUnlocked(std::string_view itemId);  // the player could get it by now
  static Source GetBestSourceForItem(std::string_view itemId);
  struct SourceLists {
    Sources now;
    Sources withEffort;  // once he has built or upgraded something, or looked around on the map
    Sources later;
  };
  static SourceLists GetSourcesForItem(const Item& item);
  // The first of the kind that the priorities name first, or else of the best kind. There is always an answer.
  static ItemSourceInfo GetBestSourceFromList(const Sources& sources, std::span<const SourceType> priorities = {});
  static std::vector<SourceType> MakePriorityList(Tags names);

  // ---- The home base
  // Without a building it is a new one of that type; nothing when the player's faction has no such type.
  static Source GetSourceForBuildOrUpgradeBuilding(std::string_view buildingType, const Building& building,
                                                   std::int32_t level);
  static ItemSourceInfo GetSourceForBuildingData(const Building& building, std::int32_t level);
  static LocationInfo GetLocationInfoForBuildingData(const Building& building);
  static std::shared_ptr<LocationInfo> GetLocationInfoForBuiltBuilding(std::string_view buildingType);  // or null
  static LocationInfo GetBestSourceForBuilding(std::string_view buildingConfigId, std::int32_t count);
  static Source GetSourceForRegionObject(std::string_view unlockId);
  static Source GetSourceForCampaign(std::string_view nodeId);  // which the campaign then highlights
  // The camera goes to what has news: the wounded, something to unlock, or events. Else it stays.
  static void CheckForRegionUpdatesAndPanTo();

  // ---- The continent. These hold a search, which the world server answers with the nearest place.
  static ItemSourceInfo SourceOnMap(std::string_view item, SourceType type, engine::Value search);
  static bool IsHarvestableType(std::string_view id);
  static Source GetBestSourceForHarvestable(std::string_view id, bool isRally);  // also a type of them, or "Any"
  static ItemSourceInfo GetBestSourceToFightForItem(std::string_view itemId);
  static ItemSourceInfo GetBestSourceForLootSteal(std::string_view id, bool isRally,
                                                  WorldShared::EntityFaction faction);
  // Without a level it is somebody whom the player can beat.
  static ItemSourceInfo SourceEvaluateCombat(std::optional<std::string> configId, std::int32_t level,
                                             std::optional<std::string> requiredFaction = {});
  static ItemSourceInfo SourceEvaluateWorldLookAt(std::string configId);
  static ItemSourceInfo SourceEvaluateWorldMessage(std::string text);  // which is shown there
  static ItemSourceInfo SourceEvaluateOutpostCommander(std::string commanderId);
  static ItemSourceInfo SourceEvaluateOutpostOfLevel(std::int32_t level);
  static ItemSourceInfo SourceEvaluateNPCCommander(std::string commanderId, std::int32_t combatPower);
  static Source GetSourceForUsingAdvanceTeleport();  // near the leader of his alliance
  static LocationInfo GetLocationForNearestSacredSite(std::string_view item);

  // Of the army that he would send to an attack; 0 when he has nobody for it.
  static std::int32_t GetBestGuessAttackPower(const ClientContinentContext& context);
  static std::int32_t GuessPower();  // the same on the continent where he is; 0 without one

 private:
  static bool MaybeRecoveryBuildingRequiresAttention();
  static bool MaybePanToRegionUnlocks();
};
