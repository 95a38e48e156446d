// Leads the player to goods, buildings and screens, or shows a hint on how to get them.
#include <array>

#include "client/army/commanders/CommanderUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/HomeMapController.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/world/finder/LocateUtils.h"
#include "engine/core/Find.h"

using Building = std::shared_ptr<BuildingData>;
using Source = ItemSourceInfo::ItemSourceType;

// ---- Finding the source

namespace {

// The kinds that FindTargetBuilding understands. It treats whatever is left after its checks as a
// class, so a kind added here needs a branch there too.
bool IsBuildingKind(std::string_view type) {
  return type == "GotoBuilding" || type == "RequiredBuildingType" || type == "RequiredBuildingClass" ||
         type == "BuildingEntityId";
}

// Returns the building to which `itemId` and `type` refer, or null. If `itemId` is a class without a building in the
// base, it is changed to a building type of that class.
Building FindTargetBuilding(std::string& itemId, std::string_view type) {
  if (itemId.empty()) return nullptr;
  if (type == "GotoBuilding") {
    return itemId == "NextUpgradable" ? LocalBuildingUtils::GetNextUpgradableBuilding() : nullptr;
  }
  if (type == "RequiredBuildingType") return LocalBuildingUtils::GetLowestLevelBuildingOfType(itemId);
  if (type == "BuildingEntityId") return LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(itemId);
  if (Building building = LocalBuildingUtils::GetLowestLevelBuildingOfClass(itemId)) return building;
  const auto* config = RulesFacade::Instance().GetBuildingConfigForClass(itemId, LocalPlayerUtils::Faction(), 0);
  // The caller can then look for a way to build this type: in the tests, the class "crafting"
  // leads to the row mill_00.
  if (config) itemId = std::string_view(config->BuildingType);
  return nullptr;
}

// Returns whether a tour can start from the source alone, without a location.
bool CanStartFrom(Source source) {
  using enum Source;
  // Kinds missing here, such as Upgrade, count in HasValidGoTo only if there is a location.
  constexpr std::array kSources{Combat,    Gather, Craft,       Order,           WorldHarvest, Gacha,
                                Commander, OpenUI, WorldLookAt, AdvanceTeleport, Giver};
  return engine::Contains(kSources, source);
}

// For the four kinds excluded here, GoToSource reports failure, so that GoWithoutSource gets its
// turn. This applies to results of GetBestSourceForAnyItem, not to those of FindGotoTypes.
bool LeadsToAnyTour(Source source) {
  using enum Source;
  return source != Challenge && source != Event && source != OpenUIStack && source != None;
}

}  // namespace

std::optional<ItemSourceInfo> HomeMapController::FindGotoTypes(std::string_view itemId, std::string_view type,
                                                               std::int32_t level, std::int32_t amount) {
  // A copy, because FindTargetBuilding may replace a class by a building type.
  std::string item(itemId);
  if (IsBuildingKind(type)) {
    const Building building = FindTargetBuilding(item, type);
    // An amount above 1 serves as the level if the level is 1: level 1 with amount 2 asks for
    // level 2, but level 2 with amount 5 stays at 2.
    const std::int32_t wantedLevel = level == 1 && amount > 1 ? amount : level;
    return LocateUtils::GetSourceForBuildOrUpgradeBuilding(item, building, wantedLevel);
  }
  if (type == "OpenUI") return ItemSourceInfo(item, Source::OpenUI);
  if (type == "OpenUIStack") return ItemSourceInfo(item, Source::OpenUIStack);
  if (type == "NextUnlock") {
    const std::string commander(CommanderUtils::GetCommanderClosestToUnlock(item));
    // An empty name must not become a source with an empty id.
    return commander.empty() ? std::nullopt : std::optional(ItemSourceInfo(commander, Source::Commander));
  }
  if (type == "RegionBuilding") return LocateUtils::GetSourceForRegionObject(item);
  if (type == "Campaign") return LocateUtils::GetSourceForCampaign(item);
  // Other types, such as "Collect", are left to the callers, which ask GetBestSourceForAnyItem
  // next.
  return std::nullopt;
}

// Asks FindGotoTypes first and GetBestSourceForAnyItem second, like GoToSource, but starts no
// tour. The amount comes before the level here and after it in FindGotoTypes; both are integers,
// so the compiler won't notice a swap.
bool HomeMapController::HasValidGoTo(std::string_view itemId, std::int32_t amount, std::int32_t level,
                                     std::string_view type) {
  if (itemId.empty()) return false;
  if (LocalItemUtils::UseFinderOverride(itemId) || FindGotoTypes(itemId, type, level, amount)) return true;
  const auto [source, location] = LocateUtils::GetBestSourceForAnyItem(itemId, type, amount, level);
  // A location suffices whether it comes alone or inside the source; without one, the kind of
  // source decides.
  return location || (source && (source->location || CanStartFrom(source->sourceType)));
}

// ---- Hints

namespace {

void ShowHint(const std::string& text) { FloatingTextManager::SpawnTextUI(text); }

void ShowBuildingHint(const BuildingConfig& config, std::int32_t level) {
  const bool isOwned = LocalBuildingUtils::CountBuildingsOfType(config.BuildingType) > 0;
  const char* text = "Build the {0} to craft this item.";
  if (isOwned) {
    text = "Upgrade the {0} to level {1} to craft this item.";
  } else if (level > 1) {
    text = "Build the {0} and upgrade it to level {1} to craft this item.";
  }
  // The text is chosen at run time, so fmt can't check it during compilation and needs
  // fmt::runtime. The shortest text has no {1}; fmt ignores the surplus argument.
  ShowHint(fmt::format(fmt::runtime(text), config.FlavorName(), config.Level));
}

void OpenBuilding(const BuildingData& building, bool needDelay) {
  engine::SceneObject* model = RegionGameObjectStore::Instance().Get(building.entityId);
  RegionManager* region = RegionManager::Instance();
  // If the store has no object for the building, because it hasn't appeared or was destroyed,
  // nothing happens and the caller isn't told.
  if (region && model) region->MoveToAndOpen(needDelay, *model);
}

// Handles items without a source. Returns true if the player was only shown a hint.
bool GoWithoutSource(std::string_view itemId, std::string_view type, bool needDelay, std::int32_t level) {
  if (!RegionManager::Instance()) return false;
  if (type == "ChaseScore") {
    ShowHint("Build or upgrade buildings to increase your chase score.");
    return true;
  }
  if (type != "order" && type != "Collect") return false;
  if (const Building building = LocalBuildingUtils::GetFirstBuildingGivingItem(itemId)) {
    OpenBuilding(*building, needDelay);
    return false;
  }
  const BuildingConfig* config = LocalBuildingUtils::GetFirstBuildingConfigGivingItem(itemId);
  // GotoItemInRegion returns true after opening a building, whereas true here means that the
  // player only got a hint, so the result is negated.
  if (!config) return !HomeMapController::GotoItemInRegion(itemId, type, needDelay);
  ShowBuildingHint(*config, level);
  return true;
}

// Leads the player to where the item can be found. Returns false if there is no such place.
bool GoToSource(std::string_view itemId, std::string_view type, std::int32_t amount, std::int32_t level) {
  TourManager& tours = TourManager::Instance();
  if (const auto source = HomeMapController::FindGotoTypes(itemId, type, level, amount)) {
    // The result of GoThere is ignored here: a target found through its type counts as reached,
    // and no fallback is tried.
    tours.GoThere(*source);
    return true;
  }
  const auto [source, location] = LocateUtils::GetBestSourceForAnyItem(itemId, type, amount, level);
  // The location goes first; if GoThere returns false for it, the source gets its chance below.
  if (location && tours.GoThere(*location)) return true;
  if (!source || !LeadsToAnyTour(source->sourceType)) return false;
  tours.GoThere(*source);
  return true;
}

}  // namespace

// ---- Navigation

bool HomeMapController::RegionFindItem(std::string_view itemId, std::string_view type, bool needDelay,
                                       std::int32_t amount, std::int32_t level) {
  // GoWithoutSource runs only after GoToSource has failed. If it returns true for a hint, the
  // popups stay open.
  if (!GoToSource(itemId, type, amount, level) && GoWithoutSource(itemId, type, needDelay, level)) return true;
  NoxPopup::CloseAllPopups();
  return false;
}

bool HomeMapController::RegionFindRegionBuilding(std::string_view regionObjectId) {
  return RegionFindItem(regionObjectId, "RegionBuilding");
}

bool HomeMapController::RegionFindEventCenter() {
  // For "OpenUI", FindGotoTypes yields a source whatever the id, so RegionFindItem returns false
  // here; its result carries no news and is dropped.
  RegionFindItem("OTAProgress", "OpenUI");
  return true;
}

bool HomeMapController::RegionFindMeetGiver() {
  for (const auto& [id, unlock] : RulesFacade::Instance().worldRules->Unlocks) {
    // Only the first entry that is still locked counts. "MeetGiver" has no branch in
    // FindGotoTypes, so the search goes on to GetBestSourceForAnyItem. If everything is unlocked,
    // no search starts and the popups stay open.
    if (!LocalPlayerUtils::IsUnlocked(id)) return RegionFindItem(id, "MeetGiver");
  }
  return false;
}

bool HomeMapController::GotoItemInRegion(std::string_view itemId, std::string_view type, bool needDelay) {
  if (const Building building = LocalBuildingUtils::GetBuildingByConfigId(itemId)) {
    OpenBuilding(*building, needDelay);
    return true;
  }
  const std::string& faction = LocalPlayerUtils::Faction();
  const Item* item = RulesFacade::Instance().GetItemConfig(itemId);
  if (item && !item->attributes.empty()) {
    const std::string& attribute = item->attributes.front();
    ShowHint(Hux::Localizer::GetString(fmt::format("ID_FIND_ITEM_PRIMARY_ATTRIBUTE_{}_{}", faction, attribute)));
    return true;
  }
  // Faction Tehlani, item "wood" and type "Collect" give ID_FIND_ITEM_Tehlani_wood_TYPE_Collect;
  // without a type, the key ends after the item.
  std::string key = fmt::format("ID_FIND_ITEM_{}_{}", faction, itemId);
  if (!type.empty()) key += fmt::format("_TYPE_{}", type);
  WylCommon::WylLogger::GetLogger<HomeMapController>().Warn(
      fmt::format("No find logic for item={} type={} faction={}, add locKey={} to a localization file with a "
                  "description to have it "
                  "display find instructions for this case.",
                  itemId, type, faction, key));
  ShowHint(Hux::Localizer::GetString(key));
  return false;
}
