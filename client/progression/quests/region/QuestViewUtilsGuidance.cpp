// Leads the player to where each type of quest requirement can be met.

#include <algorithm>
#include <charconv>
#include <map>

#include "client/army/commanders/CommanderUtils.h"
#include "client/core/runtime/Coroutines.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/progression/tours/BT_BuildOrUpgradeBuildingTour.h"
#include "client/progression/tours/BT_OpenUIStackTour.h"
#include "client/progression/tours/BT_UnlockTour.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/perches/SkyreaverRoostBehaviour.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/finder/FinderControllerView.h"
#include "engine/core/Find.h"

using WorldShared::EntityFaction;

namespace {

// One requirement of a quest.
struct Requirement {
  // A reference, so the config must outlive the call of the handler. GoToRequirement builds this
  // struct for one call only.
  const QuestsConfig& config;
  std::string item;  // may be empty
  // The meaning depends on the handler: GoToBuilding takes it as a level, GoToItem as an amount.
  std::int32_t count;
};

// Goes straight to the home map's search with an amount of 1. RegionFindItem takes the item before
// the type, the reverse of the order here.
void FindItem(std::string_view type, std::string_view item, std::int32_t level = 1) {
  HomeMapController::RegionFindItem(item, type, /*needDelay=*/false, /*amount=*/1, level);
}

// Prefers the quest camera. Without one, the same values go to the home map's search, so the
// request is not lost.
void PanToItem(std::string_view type, const std::string& item, std::int32_t count = 1, std::int32_t level = 1) {
  if (auto* camera = QuestCameraController::Instance()) {
    camera->PanCameraToItem(item, std::string(type), count, level);
  } else {
    HomeMapController::RegionFindItem(item, type, /*needDelay=*/false, count, level);
  }
}

// If `end` is missing, find returns npos and substr keeps the whole text: with "Any" as the end,
// "WoodAny" gives "Wood", and "Wood" stays "Wood".
std::string TextBefore(std::string_view text, std::string_view end) {
  return std::string(text.substr(0, text.find(end)));
}

// Removes the first occurrence of `part`. Returns false if there is none.
bool RemovePart(std::string& text, std::string_view part) {
  const std::size_t position = text.find(part);
  if (position == std::string::npos) return false;
  text.erase(position, part.size());
  return true;
}

// Settles on a building type first and then takes one of three ways: a search if the player has no
// building of the type, the unlock tour if the type is still locked, and otherwise the tour to
// build or upgrade.
void GoToBuilding(const Requirement& requirement) {
  std::string type = requirement.item;
  // BUILDING_ANY takes the type of the lowest building of all. Other items are read as a class,
  // whose highest building gives the type. If no building is found, the item itself is used as the
  // type.
  const auto nextBuilding = requirement.item == QuestUtils::BUILDING_ANY
                                ? LocalBuildingUtils::GetLowestLevelBuilding()
                                : LocalBuildingUtils::GetHighestLevelBuildingOfClass(requirement.item);
  if (nextBuilding) type = std::string_view(nextBuilding->Config()->BuildingType);
  const auto lowestBuilding = LocalBuildingUtils::GetLowestLevelBuildingOfType(type);
  // The count of this requirement is a level, so it goes into the last argument while the amount
  // stays 1.
  if (!lowestBuilding) return PanToItem("RequiredBuildingType", type, /*count=*/1, requirement.count);
  // A type without a row in Unlocks cannot be locked, so it skips the unlock tour.
  if (WorldRulesFacade::Instance().worldRules->Unlocks.Find(type) && !LocalPlayerUtils::IsUnlocked(type)) {
    return TourManager::Instance().StartTour(std::make_unique<BT_UnlockTour>(lowestBuilding));
  }
  // Looks up the row of the required level, not of the building's current one: a count of 5 asks
  // for the row of level 5. If the rules have no such row, no tour starts.
  const BuildingConfig* row =
      LocalBuildingUtils::GetBuildingConfigByBuildingType(type, LocalPlayerUtils::Faction(), requirement.count);
  if (row)
    TourManager::Instance().StartTour(std::make_unique<BT_BuildOrUpgradeBuildingTour>(
        row->id, /*forceBuildUi=*/false, /*forcePointAtUpgradeButton=*/true));
}

void GoToBuildingToUpgrade(const Requirement& requirement) {
  // Of several buildings of the class, the lowest is chosen. If the player has none, nothing
  // happens.
  const auto lowestBuilding = LocalBuildingUtils::GetLowestLevelBuildingOfClass(requirement.item);
  if (lowestBuilding) PanToItem("RequiredBuildingType", lowestBuilding->buildingConfigId);
}

// Leads to the build menu, to a building of the required class that the player does not have yet.
void GoToMissingBuilding(const Requirement& requirement) {
  const auto& rows = RulesFacade::Instance().GetBuildingConfigForFactions(LocalPlayerUtils::Faction());
  // All three conditions must hold. If the player already has a building of each type that could
  // match, no row is found and nothing opens.
  const BuildingConfig* missing = engine::FindIf(rows, [&](const BuildingConfig* row) {
    return row->BuildOption > 0 && row->BuildingClass == requirement.item &&
           LocalBuildingUtils::CountBuildingsOfType(row->BuildingType) == 0;
  });
  if (missing) PanToItem("RequiredBuildingType", std::string(std::string_view(missing->BuildingType)));
}

// Leads to an enemy. A requirement such as "combat_Lvl12" asks for an enemy of this level, others for any enemy.
void GoToEnemy(const Requirement& requirement) {
  constexpr std::string_view kLevel = "Lvl";
  std::int32_t level = 1;
  // In "combat_Lvl12" the marker is at position 7, so the number is read from position 10 and the
  // level is 12. Without the marker the level stays 1.
  if (const std::size_t position = requirement.item.find(kLevel); position != std::string::npos) {
    const char* number = requirement.item.data() + position + kLevel.size();
    // from_chars stops at the first character that is not a digit, so text after the number does
    // no harm. It fails if no number follows the marker or if the number does not fit, and then no
    // search starts.
    if (std::from_chars(number, requirement.item.data() + requirement.item.size(), level).ec != std::errc()) {
      return engine::log::Error("The quest {} names no level: {}", requirement.config.id, requirement.item);
    }
  }
  FindItem("Kill", requirement.item, level);
}

void GoToRoost(const Requirement& requirement) {
  RegionManager* region = RegionManager::Instance();
  const auto* roosts = region ? region->SkyreaverRoostController() : nullptr;
  // The first count of the config is an index into Roosts, starting at 0, whichever requirement
  // was asked for. A negative count becomes a huge unsigned number, which the range check below
  // rejects.
  const auto index =
      static_cast<std::size_t>(requirement.config.itemCount.empty() ? 0 : requirement.config.itemCount.front());
  // roosts is null whenever region is, so this check also covers the use of region at the end.
  if (!roosts) return;
  if (index >= roosts->Roosts.size())
    return engine::log::Error("The quest {} does not name a roost", requirement.config.id);
  const auto& roost = roosts->Roosts[index];
  if (roost) region->MoveTo(roost->Owner());
}

void GoToHarvest(const Requirement& requirement) {
  // The names for any harvest must stay whole: "HarvestAny" cut at "Any" would leave "Harvest",
  // which no longer means everything. Other names lose the ending, so "StoneAny" becomes "Stone".
  const bool isAny = requirement.item == QuestUtils::HARVEST_ANY || requirement.item == QuestUtils::WM_HARVEST_ANY;
  QuestViewUtils::StartTourToNearestObject(isAny ? requirement.item : TextBefore(requirement.item, "Any"),
                                           /*bRally=*/false);
}

void GoToStealable(const Requirement& requirement) {
  std::string item = requirement.item;
  // "pvp_wood" becomes "wood". An item without this part is passed on unchanged.
  RemovePart(item, "pvp_");
  QuestViewUtils::StartTourToStealable(item, /*isRally=*/false, EntityFaction::Neutral);
}

void GoToEnemyWithResource(const Requirement& requirement) {
  std::string item = requirement.item;
  EntityFaction faction = EntityFaction::Neutral;
  // The item's text also carries the faction. "pve_kovant_wood" first loses "kovant_", which
  // selects Kovant, and then "pve_", which leaves "wood". Without a faction part the search is for
  // Neutral.
  if (RemovePart(item, "tehlani_")) {
    faction = EntityFaction::Tehlani;
  } else if (RemovePart(item, "kovant_")) {
    faction = EntityFaction::Kovant;
  }
  RemovePart(item, "pve_");
  QuestViewUtils::StartTourToAttackableWithResource(item, faction);
}

void GoToRally(const Requirement& requirement) {
  // This item names an attack, not something to harvest, so it is searched for by tag and never
  // reaches the harvest tour.
  if (requirement.item == QuestUtils::ATTACK_RALLY) return FindItem("Tags", "rally.pve");
  const bool isAny = requirement.item == QuestUtils::HARVEST_ANY || requirement.item == QuestUtils::WM_HARVEST_ANY;
  // Works as in GoToHarvest, but the ending to cut is "Rally": "WoodRally" becomes "Wood".
  QuestViewUtils::StartTourToNearestObject(isAny ? requirement.item : TextBefore(requirement.item, "Rally"),
                                           /*bRally=*/true);
}

void GoToCommanderOfClass(const Requirement& requirement) {
  // The class is read from the first item of the config, so every requirement of such a quest
  // leads to the same commander. An empty list gives an empty class id.
  const std::string_view classId =
      requirement.config.items.empty() ? std::string_view() : requirement.config.items.front();
  FindItem("Commander", CommanderUtils::GetCommanderClosestToUpgrade(classId));
}

// Guides the player from tap to tap: to the events, the card and the goal.
void GoToAchievement(const Requirement& requirement) {
  using Path = BT_OpenUIStackTour;
  constexpr const char* kTappable = "UIEventListener";
  // Searches all items of the quest, not just the requirement asked for, and takes the first that
  // belongs to an active achievement. If none does, the player is led nowhere.
  for (const std::string& goal : requirement.config.items) {
    const std::string card = AchievementUtils::GetActiveAchievementIdForSubAchievementId(goal);
    if (card.empty()) continue;
    return FindItem("OpenUIStack", Path::ConcatItems({Path::GetItemString(kTappable, "Events", {60, 0, 0}, -90),
                                                      Path::GetItemString(kTappable, card, engine::Vector3(0), 0),
                                                      Path::GetItemString(kTappable, goal, engine::Vector3(0), 0)}));
  }
}

// The fallback for quest types without a handler: the type of the quest itself serves as the type
// of the search.
void GoToItem(const Requirement& requirement) {
  PanToItem(requirement.config.type, requirement.item, requirement.count);
}

using GoTo = void (*)(const Requirement&);

// Quest types that need more than GoToItem have an entry here. The lambdas capture nothing, as
// they must to convert to GoTo, so a handler learns about the quest only from its Requirement.
GoTo FindHandler(std::string_view type) {
  // Built once, on the first call. The keys are views, so the text behind each constant must live
  // as long as the map.
  static const std::map<std::string_view, GoTo> handlers = {
      {QuestUtils::TYPE_BUILDING_LEVEL, &GoToBuilding},
      {QuestUtils::TYPE_BUILDING_TYPE_UPGRADE, &GoToBuildingToUpgrade},
      {QuestUtils::TYPE_BUILDING_COUNT, &GoToMissingBuilding},
      {QuestUtils::TYPE_UNIT_LEVEL, [](const Requirement& requirement) { FindItem("Upgrade", requirement.item); }},
      {QuestUtils::TYPE_TRADE, [](const Requirement&) { PanToItem("RequiredBuildingClass", "order"); }},
      {QuestUtils::TYPE_START_CRAFT, [](const Requirement& requirement) { PanToItem("Collect", requirement.item); }},
      {QuestUtils::TYPE_KILL, &GoToEnemy},
      {QuestUtils::TYPE_UNLOCK_MARCH_SLOT, &GoToRoost},
      {QuestUtils::TYPE_WM_HARVEST, &GoToHarvest},
      {QuestUtils::TYPE_PVP_HARVEST, &GoToStealable},
      {QuestUtils::TYPE_NPC_RESOURCE_FIGHT, &GoToEnemyWithResource},
      {QuestUtils::TYPE_START_RALLY, &GoToRally},
      {QuestUtils::TYPE_COMMANDER_CLASS_LEVEL, &GoToCommanderOfClass},
      {QuestUtils::TYPE_COMMANDER_CLASS, &GoToCommanderOfClass},
      {QuestUtils::TYPE_FIND,
       [](const Requirement& requirement) { Finder::FinderControllerView::Open(requirement.item); }},
      {QuestUtils::TYPE_OTA_PROGRESS, &GoToAchievement},
      {QuestUtils::TYPE_OTA_PROGRESS_HOVER, &GoToAchievement},
      {QuestUtils::TYPE_CAMPAIGN_NODE, [](const Requirement& requirement) { FindItem("Campaign", requirement.item); }},
      {QuestUtils::TYPE_REQUEST_ITEM, [](const Requirement&) { FindItem("OpenUI", "AllianceDonateUI"); }},
      {QuestUtils::TYPE_COMMANDER_SKILL_LEVEL, [](const Requirement&) { FindItem("OpenUI", "CommanderUI"); }},
      {QuestUtils::TYPE_PURCHASE_FROM_STORE, [](const Requirement&) { FindItem("OpenUI", "store"); }}};
  const GoTo handler = engine::FindByKey(handlers, type);
  return handler ? handler : &GoToItem;
}

void GoToRequirement(const QuestsConfig& config, std::size_t itemNumber) {
  // items and itemCount are parallel lists, so the number must be valid in both. With two items
  // and one count, requirement 1 is logged as an error and skipped.
  const bool hasBoth = itemNumber < config.items.size() && itemNumber < config.itemCount.size();
  if (!hasBoth) engine::log::Error("The quest {} has no requirement {}", config.id, itemNumber);
  if (hasBoth) FindHandler(config.type)({config, config.items[itemNumber], config.itemCount[itemNumber]});
}

}  // namespace

void QuestViewUtils::FindQuestItem(const QuestData* /*questData*/, const QuestsConfig* config, std::size_t itemNumber,
                                   float delay) {
  if (!config) return engine::log::Warning("initInfo.currentQuestConfig is null");
  // Without a delay the guidance runs within this call, so a tour that it starts can be seen as
  // soon as the call returns.
  if (delay <= 0) return GoToRequirement(*config, itemNumber);
  // The lambda keeps only the pointer, so the config must still exist when the timeout ends.
  // Seconds become whole milliseconds: 0.25 gives 250, and any fraction of a millisecond is
  // dropped.
  Hux::Coroutines::SetTimeout([config, itemNumber] { GoToRequirement(*config, itemNumber); },
                              static_cast<int>(delay * 1000));
}
