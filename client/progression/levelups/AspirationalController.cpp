#include "client/progression/levelups/AspirationalController.h"

#include <algorithm>

#include "client/economy/tradingpost/OrderBoards.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"

namespace {

using Unlocks = AspirationalController::Unlocks;

// Adds the item to each level that it requires of that building type.
void AddTo(Unlocks& unlocks, const std::string& buildingType, const RequirementsConfig& needs,
           const AspirationalItem& item) {
  const std::size_t count = std::min(needs.RequiredBuildingType.size(), needs.RequiredBuildingLevel.size());
  for (std::size_t i = 0; i < count; ++i) {
    if (needs.RequiredBuildingType[i] == buildingType) unlocks[needs.RequiredBuildingLevel[i]].push_back(item);
  }
}

AspirationalItem ItemOf(const BuildingConfig& building) {
  const std::string type(std::string_view(building.BuildingType));
  const RegionPos cells = building.BoundingFootprint().value_or(RegionPos(1, 1));
  return {.id = building.id,
          .title = "ID_BASE_" + type,
          .info = "ID_INFO_ASPIRATIONAL_BASE_" + type,
          .model = std::string(std::string_view(building.PrefabId)),
          .cells = std::max(cells.px, cells.py),
          .goal = type};
}

AspirationalItem BoatOf(const BuildingConfig& post) {
  constexpr int kLength = 2;
  return {.id = post.id,
          .title = "ID_ASPIRATIONAL_NEW_BOAT_TITLE",
          .info = "ID_ASPIRATIONAL_NEW_BOAT_DESCRIPTION",
          .model = OrderBoards::BoatModel(),
          .cells = kLength,
          .goal = std::string(std::string_view(post.BuildingType))};
}

// Whether the next level of a trading post has more boats. The first boats do not count, as they come with the trading
// post itself.
bool BringsBoats(const BuildingConfig& post, const BuildingConfig& next) {
  const auto boats = [](const BuildingConfig& level) {
    const auto* row = RulesFacade::Instance().rules->TradingPostBuildingConfig.Find(level.id);
    return row ? row->unlocks.size() : 0;
  };
  return post.BuildingClass == BuildingConfig::ORDER && boats(post) > 0 && boats(next) > boats(post);
}

void AddFeatures(Unlocks& unlocks, const std::string& buildingType) {
  const RulesFacade& rules = RulesFacade::Instance();
  for (const auto& [id, row] : rules.worldRules->Unlocks) {
    const bool isBuilding = rules.GetBuildingConfigForType(id, 0, true);  // buildings have cards of their own
    if (isBuilding || FeatureKillManager::IsFeatureDisabled(id)) continue;
    if (!row.featureKill.empty() && !FeatureKillManager::IsFeatureActive(row.featureKill)) continue;
    AspirationalItem item{
        .id = id, .title = row.aspirationalTitle, .info = row.aspirational, .picture = row.GetFullTexturePath()};
    if (id.starts_with("AvE")) {
      item.goal = "AvE";
      item.goalType = "OpenUI";
    }
    AddTo(unlocks, buildingType, row, item);
  }
}

void AddRewards(Unlocks& unlocks, const BuildingConfig& building) {
  const std::string& faction = LocalPlayerUtils::Faction();
  for (const RedeemerObject& reward : building.Redeems) {
    if (reward.type != RedeemerUtil::GACHA_TYPE && reward.data != "hc") continue;
    const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGood(reward.type, reward.data, {});
    unlocks[building.Level].push_back({.id = reward.data,
                                       .title = {},
                                       .info = "ID_info_aspirational_" + reward.data,
                                       .good = good,
                                       .quantity = reward.quantity,
                                       .picture = good->GetStrongholdAspirationalIconPath(faction)});
  }
}

void AddBuildings(Unlocks& unlocks, const std::string& buildingType) {
  const auto& rows = RulesFacade::Instance().rules->BuildingConfigs;
  for (const auto& [id, row] : rows) {
    if (row.BuildingType == buildingType) AddRewards(unlocks, row);
    const BuildingConfig* next = rows.Find(row.UpgradesTo);
    if (!next || FeatureKillManager::IsFeatureHidden(row)) continue;
    if (row.BuildOption > 0) AddTo(unlocks, buildingType, row, ItemOf(*next));
    if (BringsBoats(row, *next)) AddTo(unlocks, buildingType, row, BoatOf(*next));
  }
}

}  // namespace

const Unlocks& AspirationalController::GetUnlocks(const std::string& buildingType) {
  const auto [known, isNew] = cache.try_emplace(buildingType);
  if (isNew) {
    AddFeatures(known->second, buildingType);
    AddBuildings(known->second, buildingType);
  }
  return known->second;
}

std::shared_ptr<AspirationalController> MakeAspirationalController() {
  return std::make_shared<AspirationalController>();
}
