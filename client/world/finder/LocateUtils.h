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

// Finds where the player can get an item, or do what a quest, the tutorial or a button asks for. These functions only
// look things up; TourManager takes the player there. A source on the continent contains a search, and the world server
// responds with the nearest match. Main thread only.
struct LocateUtils {
  using Building = std::shared_ptr<BuildingData>;
  using SourceType = ItemSourceInfo::ItemSourceType;
  using Source = std::optional<ItemSourceInfo>;
  using Sources = std::vector<ItemSourceInfo>;
  using Tags = std::span<const std::string>;

  // ---- Goals
  struct Found {  // a source, a location or neither
    Source source;
    std::shared_ptr<LocationInfo> location;
  };
  // `type`: see HomeMapController::RegionFindItem.
  static Found GetBestSourceForAnyItem(std::string_view itemId, std::string_view type, std::int32_t count,
                                       std::int32_t level);
  static Source GetBestSourceForTags(Tags tags);      // tags of an objective, such as "combat", "lv12"
  static std::int32_t GetSourceLevel(Tags tags);      // -1 if the tags have none
  static ItemSourceInfo GetNextAffordableSCTarget();  // what to spend soft currency on
  static bool CanAffordUpgradeUnit(const UnitData& unit);

  // ---- Items
  static bool IsItemUnlocked(std::string_view itemId);  // whether the player can already get it
  static Source GetBestSourceForItem(std::string_view itemId);
  struct SourceLists {
    Sources now;
    Sources withEffort;  // after building or upgrading something, or searching the map
    Sources later;
  };
  static SourceLists GetSourcesForItem(const Item& item);
  // Adds the player's own buildings that provide the item. If none provides it now, also adds buildings to construct.
  static void SourceEvaluateBuildingHelper(std::string_view item, const std::vector<const BuildingConfig*>& makers,
                                           SourceType type, SourceLists& lists);
  // Returns the source whose type comes first in `priorities`; if none is listed there, the first in the order of
  // ItemSourceType. Without any sources, returns one of type None.
  static ItemSourceInfo GetBestSourceFromList(const Sources& sources, std::span<const SourceType> priorities = {});
  static std::vector<SourceType> MakePriorityList(Tags names);
  static void UnitTest_GetBestSource();  // checks GetBestSourceFromList, and prints the results to the standard output

  // ---- The home base
  // If `building` is null, leads to the construction of a new one. Empty if the player's faction has no such type.
  static Source GetSourceForBuildOrUpgradeBuilding(std::string_view buildingType, const Building& building,
                                                   std::int32_t level);
  static ItemSourceInfo GetSourceForBuildingData(const Building& building, std::int32_t level);
  static LocationInfo GetLocationInfoForBuildingData(const Building& building);
  static std::shared_ptr<LocationInfo> GetLocationInfoForBuiltBuilding(std::string_view buildingType);  // or null
  static LocationInfo GetBestSourceForBuilding(std::string_view buildingConfigId, std::int32_t count);
  static std::string_view GetNextBuildingToBuild();  // the first that can be built now; empty if there is none
  static Building GetNextBuildingToUpgrade();        // the first that can be upgraded now, or null
  static Source GetSourceForRegionObject(std::string_view unlockId);
  static Source GetSourceForCampaign(std::string_view nodeId);  // leads to the campaign, and highlights the node there
  // Leads to news in the home base, if any: the wounded, something to unlock, or events. Does nothing while the player
  // is elsewhere, since each item counts as news only once: the next visit shows it.
  static void CheckForRegionUpdatesAndPanTo();

  // ---- The continent
  static ItemSourceInfo SourceOnMap(std::string_view item, SourceType type, engine::Value search);
  static bool IsHarvestableType(std::string_view id);
  static void SourceEvaluateWorldHarvestables(std::string_view id, bool isRally, SourceLists& lists);
  static Source GetBestSourceForHarvestable(std::string_view id, bool isRally);  // `id` may be a type, or "Any"
  static ItemSourceInfo GetBestSourceToFightForItem(std::string_view itemId);
  static ItemSourceInfo GetBestSourceForLootSteal(std::string_view id, bool isRally,
                                                  WorldShared::EntityFaction faction);
  // Level -1 stands for an opponent whom the player can beat.
  static ItemSourceInfo SourceEvaluateCombat(std::optional<std::string> configId, std::int32_t level,
                                             std::optional<std::string> requiredFaction = {});
  static ItemSourceInfo SourceEvaluateWorldLookAt(std::string configId);
  static ItemSourceInfo SourceEvaluateWorldMessage(std::string text);  // the text is shown on the map
  static ItemSourceInfo SourceEvaluateOutpostCommander(std::string commanderId);
  static ItemSourceInfo SourceEvaluateOutpostOfLevel(std::int32_t level);
  static ItemSourceInfo SourceEvaluateNPCCommander(std::string commanderId, std::int32_t combatPower);
  static Source GetSourceForUsingAdvanceTeleport();  // leads to a hex near the leader of the player's alliance
  static LocationInfo GetLocationForNearestSacredSite(std::string_view item);

  // Returns the power of the army that the player would probably attack with; 0 if there is none.
  static std::int32_t GetBestGuessAttackPower(const ClientContinentContext& context);
  static std::int32_t GuessPower();  // GetBestGuessAttackPower for the player's current continent; 0 without one

 private:
  static bool MaybeRecoveryBuildingRequiresAttention();
  static bool MaybePanToRegionUnlocks();
};
