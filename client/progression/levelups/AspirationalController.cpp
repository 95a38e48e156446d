/*
 * Works out which items each level of one building type unlocks, from the unlock rows, the
 * building rows and the boats of trading posts. GetUnlocks runs the worker of each crawler that
 * accepts the kind of id and appends what it finds, level by level. The order in
 * MakeAspirationalController is therefore the order within a level: unlock rows, then rewards and
 * buildings, then boats. The merged result stays in the controller's cache, and callers get a
 * reference to it.
 */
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
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Text.h"

namespace {

using Unlocks = AspirationalUnlocks;

// Adds the item to each level of this building type that it requires.
void AddToRequiredLevels(Unlocks& unlocks, const std::string& buildingType, const RequirementsConfig& needs,
                         const AspirationalItem& item) {
  // The two lists are read in pairs, so entries beyond the end of the shorter one are ignored.
  // With types Gate, Hall, Hall and levels 1, 2, 4, the building type Hall gets the item at 2 and
  // at 4.
  const std::size_t count = std::min(needs.RequiredBuildingType.size(), needs.RequiredBuildingLevel.size());
  for (std::size_t i = 0; i < count; ++i) {
    if (needs.RequiredBuildingType[i] == buildingType) unlocks[needs.RequiredBuildingLevel[i]].push_back(item);
  }
}

// `next` is the building's next level, whose model is shown; null if there is none.
AspirationalItem MakeBuildingItem(const BuildingConfig& row, const BuildingConfig* next) {
  // Texts, model and size come from the next level if there is one, while the id below stays that
  // of the row itself.
  const BuildingConfig& building = next ? *next : row;
  const std::string type(std::string_view(building.BuildingType));
  // A building without a footprint counts as one cell. Otherwise the longer side decides, so 2 by
  // 3 cells give 3.
  const RegionPos cells = building.BoundingFootprint().value_or(RegionPos(1, 1));
  return {.id = row.id,
          .title = "ID_BASE_" + type,
          .info = "ID_INFO_ASPIRATIONAL_BASE_" + type,
          .model = std::string(std::string_view(building.PrefabId)),
          .cells = std::max(cells.px, cells.py),
          .goal = type};
}

AspirationalItem MakeBoatItem(const BuildingConfig& post) {
  constexpr int kBoatCells = 2;
  return {.id = post.id,
          .title = "ID_ASPIRATIONAL_NEW_BOAT_TITLE",
          .info = "ID_ASPIRATIONAL_NEW_BOAT_DESCRIPTION",
          .model = OrderBoards::BoatModel(),
          .cells = kBoatCells,
          .goal = std::string(std::string_view(post.BuildingType)),
          .infoIcon = BySide("icn_tl_buildOrderBoardBoat_01", "icn_kovant_buildOrderBoardBoat_01")};
}

// Whether the next level of a trading post has more boats. The first boats do not count, because they come with the
// trading post itself.
bool AddsBoats(const BuildingConfig& post, const BuildingConfig& next) {
  // A level without a row in the trading post table has 0 boats.
  const auto boats = [](const BuildingConfig& level) {
    const auto* row = RulesFacade::Instance().rules->TradingPostBuildingConfig.Find(level.id);
    return row ? row->unlocks.size() : 0;
  };
  // Going from 1 boat to 3 counts, but from 0 to 1 or from 1 to 1 does not.
  return post.BuildingClass == BuildingConfig::ORDER && boats(post) > 0 && boats(next) > boats(post);
}

class UnlocksWorker : public IWorker {
  Unlocks DoWork(const std::string& id) override;
};

Unlocks UnlocksWorker::DoWork(const std::string& id) {
  Unlocks unlocks;
  for (const auto& [unlockId, row] : RulesFacade::Instance().worldRules->Unlocks) {
    // A row can be switched off by its own id or by the feature it names. An empty featureKill
    // sets no condition.
    if (FeatureKillManager::IsFeatureDisabled(unlockId)) continue;
    if (!row.featureKill.empty() && !FeatureKillManager::IsFeatureActive(row.featureKill)) continue;
    AspirationalItem item{
        .id = unlockId, .title = row.aspirationalTitle, .info = row.aspirational, .picture = row.GetFullTexturePath()};
    if (engine::ContainsText(unlockId, "AvE")) {
      item.goal = "AvE";
      item.goalType = "OpenUI";
    }
    // A row that names no building type, for instance only a building class, has an empty type
    // list here and is added nowhere.
    AddToRequiredLevels(unlocks, id, row, item);
  }
  return unlocks;
}

void AddRewards(Unlocks& unlocks, const BuildingConfig& building) {
  const std::string& faction = LocalPlayerUtils::Faction();
  for (const RedeemerObject& reward : building.Redeems) {
    // Keeps a reward if its type is GACHA_TYPE, whatever its data, or if its data is "hc",
    // whatever its type.
    if (reward.type != RedeemerUtil::GACHA_TYPE && reward.data != "hc") continue;
    const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGood(reward.type, reward.data, {});
    // Rewards are filed under the row's own level, not under the levels it requires, because
    // reaching that level grants them.
    unlocks[building.Level].push_back({.id = reward.data,
                                       .title = {},
                                       .info = "ID_info_aspirational_" + reward.data,
                                       .good = good,
                                       .quantity = reward.quantity,
                                       .picture = good->GetStrongholdAspirationalIconPath(faction)});
  }
}

class BuildingsWorker : public IWorker {
  Unlocks DoWork(const std::string& id) override;
};

Unlocks BuildingsWorker::DoWork(const std::string& id) {
  Unlocks unlocks;
  const auto& rows = RulesFacade::Instance().rules->BuildingConfigs;
  for (const auto& [rowId, row] : rows) {
    // One row can pass both checks: as a level of this building it gives rewards, and as something
    // to build it is listed where its requirements name this building.
    if (row.BuildingType == id) AddRewards(unlocks, row);
    if (row.BuildOption > 0) AddToRequiredLevels(unlocks, id, row, MakeBuildingItem(row, rows.Find(row.UpgradesTo)));
  }
  return unlocks;
}

class BoatsWorker : public IWorker {
  Unlocks DoWork(const std::string& id) override;
};

Unlocks BoatsWorker::DoWork(const std::string& id) {
  // For other building types the result is empty, without a pass over the rows.
  if (id != "CommonsTehlani" && id != "CommonsKovant") return {};
  Unlocks unlocks;
  const auto& rows = RulesFacade::Instance().rules->BuildingConfigs;
  for (const auto& [rowId, row] : rows) {
    const BuildingConfig* next = rows.Find(row.UpgradesTo);
    // The requirements are those of the row before the upgrade. If post_2 requires level 5 and its
    // next level adds boats, the boats are listed at level 5.
    if (next && AddsBoats(row, *next)) AddToRequiredLevels(unlocks, id, row, MakeBoatItem(row));
  }
  return unlocks;
}

template <class Worker>
class BuildingTypeCrawler : public ICrawler {
  bool IsValidFor(IDType type) const override { return type == IDType::BuildingType; }
  std::unique_ptr<IWorker> GetWorker() const override { return std::make_unique<Worker>(); }
};
using UnlocksCrawler = BuildingTypeCrawler<UnlocksWorker>;
using BuildingsCrawler = BuildingTypeCrawler<BuildingsWorker>;
using BoatsCrawler = BuildingTypeCrawler<BoatsWorker>;

}  // namespace

const AspirationalUnlocks& AspirationalController::GetUnlocks(const std::string& id, IDType type) {
  // The entry is created before the search, so a building that unlocks nothing is cached too. The
  // key is the id alone, without its type. Feature switches are read only in the first call for an
  // id; a later change does not alter its entry. References to map entries stay valid when other
  // ids are added.
  const auto [entry, isNew] = cache.try_emplace(id);
  if (!isNew) return entry->second;
  for (const auto& crawler : availableCrawlers) {
    if (!crawler->IsValidFor(type)) continue;
    for (const auto& [level, items] : crawler->GetWorker()->DoWork(id)) {
      std::ranges::copy(items, std::back_inserter(entry->second[level]));
    }
  }
  return entry->second;
}

std::shared_ptr<AspirationalController> MakeAspirationalController() {
  AspirationalController::Crawlers crawlers;
  crawlers.push_back(std::make_unique<UnlocksCrawler>());
  crawlers.push_back(std::make_unique<BuildingsCrawler>());
  crawlers.push_back(std::make_unique<BoatsCrawler>());
  return std::make_shared<AspirationalController>(std::move(crawlers));
}
