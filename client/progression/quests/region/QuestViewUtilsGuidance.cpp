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
  const QuestsConfig& config;
  std::string item;  // may be empty
  std::int32_t count;
};

void Find(std::string_view type, std::string_view item, std::int32_t level = 1) {
  HomeMapController::RegionFindItem(item, type, false, 1, level);
}

void Pan(std::string_view type, const std::string& item, std::int32_t count = 1, std::int32_t level = 1) {
  if (auto* camera = QuestCameraController::Instance()) {
    camera->PanCameraToItem(item, std::string(type), count, level);
  } else {
    HomeMapController::RegionFindItem(item, type, false, count, level);
  }
}

std::string Until(std::string_view text, std::string_view end) { return std::string(text.substr(0, text.find(end))); }

// Removes the first occurrence of `part`; false if there is none.
bool Drop(std::string& text, std::string_view part) {
  const std::size_t at = text.find(part);
  if (at == std::string::npos) return false;
  text.erase(at, part.size());
  return true;
}

void GoToBuilding(const Requirement& want) {
  std::string type = want.item;
  const auto nextOne = want.item == QuestUtils::BUILDING_ANY
                           ? LocalBuildingUtils::GetLowestLevelBuilding()
                           : LocalBuildingUtils::GetHighestLevelBuildingOfClass(want.item);
  if (nextOne) type = std::string_view(nextOne->Config()->BuildingType);
  const auto lowestBuilding = LocalBuildingUtils::GetLowestLevelBuildingOfType(type);
  if (!lowestBuilding) return Pan("RequiredBuildingType", type, 1, want.count);
  if (WorldRulesFacade::Instance().worldRules->Unlocks.Find(type) && !LocalPlayerUtils::IsUnlocked(type)) {
    return TourManager::Instance().StartTour(std::make_unique<BT_UnlockTour>(lowestBuilding));
  }
  const BuildingConfig* row =
      LocalBuildingUtils::GetBuildingConfigByBuildingType(type, LocalPlayerUtils::Faction(), want.count);
  if (row)
    TourManager::Instance().StartTour(std::make_unique<BT_BuildOrUpgradeBuildingTour>(
        row->id, /*forceBuildUi=*/false, /*forcePointAtUpgradeButton=*/true));
}

void GoToClassToUpgrade(const Requirement& want) {
  const auto lowestBuilding = LocalBuildingUtils::GetLowestLevelBuildingOfClass(want.item);
  if (lowestBuilding) Pan("RequiredBuildingType", lowestBuilding->buildingConfigId);
}

// The item stands for any enemy, or for those of a level: "combat_Lvl12".
void GoToEnemy(const Requirement& want) {
  constexpr std::string_view kLevel = "Lvl";
  std::int32_t level = 1;
  if (const std::size_t at = want.item.find(kLevel); at != std::string::npos) {
    const char* number = want.item.data() + at + kLevel.size();
    if (std::from_chars(number, want.item.data() + want.item.size(), level).ec != std::errc()) {
      return engine::log::Error("The quest {} names no level: {}", want.config.id, want.item);
    }
  }
  Find("Kill", want.item, level);
}

void GoToPerch(const Requirement& want) {
  RegionManager* region = RegionManager::Instance();
  const auto* roosts = region ? region->SkyreaverRoostController() : nullptr;
  const auto index = static_cast<std::size_t>(want.config.itemCount.empty() ? 0 : want.config.itemCount.front());
  if (!roosts) return;
  if (index >= roosts->Roosts.size()) return engine::log::Error("The quest {} does not name a perch", want.config.id);
  const auto& perch = roosts->Roosts[index];
  if (perch) region->MoveTo(perch->Owner());
}

void GoToHarvest(const Requirement& want) {
  const bool isAny = want.item == QuestUtils::HARVEST_ANY || want.item == QuestUtils::WM_HARVEST_ANY;
  QuestViewUtils::StartTourToNearestObject(isAny ? want.item : Until(want.item, "Any"), false);
}

void GoToStealable(const Requirement& want) {
  std::string item = want.item;
  Drop(item, "pvp_");
  QuestViewUtils::StartTourToStealable(item, false, EntityFaction::Neutral);
}

void GoToFightFor(const Requirement& want) {
  std::string item = want.item;
  const EntityFaction faction = Drop(item, "tehlani_")  ? EntityFaction::Tehlani
                                : Drop(item, "kovant_") ? EntityFaction::Kovant
                                                        : EntityFaction::Neutral;
  Drop(item, "pve_");
  QuestViewUtils::StartTourToAttackableWithResource(item, faction);
}

void GoToRally(const Requirement& want) {
  if (want.item == QuestUtils::ATTACK_RALLY) return Find("Tags", "rally.pve");
  const bool isAny = want.item == QuestUtils::HARVEST_ANY || want.item == QuestUtils::WM_HARVEST_ANY;
  QuestViewUtils::StartTourToNearestObject(isAny ? want.item : Until(want.item, "Rally"), true);
}

void GoToCommanderOfClass(const Requirement& want) {
  const std::string_view classId = want.config.items.empty() ? std::string_view() : want.config.items.front();
  Find("Commander", CommanderUtils::GetCommanderClosestToUpgrade(classId));
}

// Guides the player from tap to tap: to the events, the card and the goal.
void GoToAchievement(const Requirement& want) {
  using Path = BT_OpenUIStackTour;
  constexpr const char* kTappable = "UIEventListener";
  for (const std::string& goal : want.config.items) {
    const std::string card = AchievementUtils::GetActiveAchievementIdForSubAchievementId(goal);
    if (card.empty()) continue;
    return Find("OpenUIStack", Path::ConcatItems({Path::GetItemString(kTappable, "Events", {60, 0, 0}, -90),
                                                  Path::GetItemString(kTappable, card, engine::Vector3(0), 0),
                                                  Path::GetItemString(kTappable, goal, engine::Vector3(0), 0)}));
  }
}

void GoByType(const Requirement& want) { Pan(want.config.type, want.item, want.count); }

using GoTo = void (*)(const Requirement&);

GoTo WayFor(std::string_view type) {
  static const std::map<std::string_view, GoTo> handlers = {
      {QuestUtils::TYPE_BUILDING_LEVEL, &GoToBuilding},
      {QuestUtils::TYPE_BUILDING_TYPE_UPGRADE, &GoToClassToUpgrade},
      {QuestUtils::TYPE_UNIT_LEVEL, [](const Requirement& want) { Find("Upgrade", want.item); }},
      {QuestUtils::TYPE_TRADE, [](const Requirement&) { Pan("RequiredBuildingClass", "order"); }},
      {QuestUtils::TYPE_START_CRAFT, [](const Requirement& want) { Pan("Collect", want.item); }},
      {QuestUtils::TYPE_KILL, &GoToEnemy},
      {QuestUtils::TYPE_UNLOCK_MARCH_SLOT, &GoToPerch},
      {QuestUtils::TYPE_WM_HARVEST, &GoToHarvest},
      {QuestUtils::TYPE_PVP_HARVEST, &GoToStealable},
      {QuestUtils::TYPE_NPC_RESOURCE_FIGHT, &GoToFightFor},
      {QuestUtils::TYPE_START_RALLY, &GoToRally},
      {QuestUtils::TYPE_COMMANDER_CLASS_LEVEL, &GoToCommanderOfClass},
      {QuestUtils::TYPE_COMMANDER_CLASS, &GoToCommanderOfClass},
      {QuestUtils::TYPE_FIND, [](const Requirement& want) { Finder::FinderControllerView::Open(want.item); }},
      {QuestUtils::TYPE_OTA_PROGRESS, &GoToAchievement},
      {QuestUtils::TYPE_OTA_PROGRESS_HOVER, &GoToAchievement},
      {QuestUtils::TYPE_CAMPAIGN_NODE, [](const Requirement& want) { Find("Campaign", want.item); }},
      {QuestUtils::TYPE_REQUEST_ITEM, [](const Requirement&) { Find("OpenUI", "AllianceDonateUI"); }}};
  const GoTo handler = engine::FindByKey(handlers, type);
  return handler ? handler : &GoByType;
}

void GoToRequirement(const QuestsConfig& config, std::size_t itemNumber) {
  const bool hasBoth = itemNumber < config.items.size() && itemNumber < config.itemCount.size();
  if (!hasBoth) engine::log::Error("The quest {} has no requirement {}", config.id, itemNumber);
  if (hasBoth) WayFor(config.type)({config, config.items[itemNumber], config.itemCount[itemNumber]});
}

}  // namespace

void QuestViewUtils::FindQuestItem(const QuestData* /*questData*/, const QuestsConfig* config, std::size_t itemNumber,
                                   float delay) {
  if (!config) return engine::log::Warning("initInfo.currentQuestConfig is null");
  if (delay <= 0) return GoToRequirement(*config, itemNumber);
  Hux::Coroutines::SetTimeout([config, itemNumber] { GoToRequirement(*config, itemNumber); },
                              static_cast<int>(delay * 1000));
}
