/*
 * Answers questions about trading boats by passing the rules in Caravans what they depend on: the
 * building's config, the local player and the current time. The building's config ID selects which
 * of two records in a base holds its boats, and reading a record and adding boats both go through
 * that one choice. Nothing is cached here, and time is read on each call, so the answers for a
 * boat that is away change as time passes. The loaded rules must be available for lookups by ID.
 */
#include "client/economy/tradingpost/TradingPostUtils.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/economy/Caravans.h"
#include "client/rules/Factions.h"
#include "client/session/LocalPlayerFacts.h"

static Caravans::Harbor MakeHarbor(const BuildingConfig& building) {
  return {building, LocalPlayer(), Hux::Time::NowMS()};
}

static const BuildingConfig& RowOf(std::string_view buildingConfigId) {
  return RulesFacade::Instance().rules->BuildingConfigs.At(buildingConfigId);
}

bool TradingPostUtils::IsTechTree(std::string_view buildingConfigId) {
  return Caravans::IsTechTree(RowOf(buildingConfigId));
}

// Returns the member that holds the trading record of the building's boats.
static std::optional<TradingPostData> BaseData::*PostMember(std::string_view buildingConfigId) {
  // A pointer to member lets PostOf and GetTradingPostData share this choice, one for a mutable
  // base and the other for a const one.
  return TradingPostUtils::IsTechTree(buildingConfigId) ? &BaseData::techOrdersData : &BaseData::tradingPostData;
}

std::optional<TradingPostData>& TradingPostUtils::PostOf(BaseData& base, std::string_view buildingConfigId) {
  // Returns the optional itself, which may be empty, so that a caller can create the record in
  // place.
  return base.*PostMember(buildingConfigId);
}

const TradingPostData* TradingPostUtils::GetTradingPostData(const BaseData& base, std::string_view buildingConfigId) {
  const auto& post = base.*PostMember(buildingConfigId);
  // Points into the base, so the result is valid only while the base and its record exist.
  return post ? &*post : nullptr;
}

void TradingPostUtils::AddCaravans(BaseData& base, const BuildingData& building) {
  Caravans::Harbor harbor = MakeHarbor(RowOf(building.buildingConfigId));
  // Only adding boats fills in these two fields; the reward calculations use the harbor as
  // MakeHarbor returns it.
  harbor.baseId = base.baseId;
  harbor.uid = base.uid;
  Caravans::AddBoats(PostOf(base, building.buildingConfigId), base.uid, harbor);
}

// ---- A boat

std::int64_t TradingPostUtils::RemainingTime(const TradingPostCaravanData& caravan) {
  return Caravans::SecondsAway(caravan, Hux::Time::NowMS());
}

bool TradingPostUtils::IsTimingDown(const TradingPostCaravanData& caravan) {
  return Caravans::IsAway(caravan, Hux::Time::NowMS());
}

std::int32_t TradingPostUtils::GetNumCompletedOrders(const TradingPostCaravanData& caravan) {
  // Counts the orders whose `complete` equals 1.
  return static_cast<std::int32_t>(std::ranges::count(caravan.orders, 1, &TradingPostOrderData::complete));
}

std::string_view TradingPostUtils::GetGachaForData(const TradingPostCaravanData& caravan) {
  return Caravans::GachaOf(caravan);
}

std::optional<TradingPostCaravansUnlocks> TradingPostUtils::GetUnlockForData(const BuildingConfig& building,
                                                                             const TradingPostCaravanData& caravan) {
  return Caravans::FindUnlock(caravan, building);
}

const ClanConfig* TradingPostUtils::GetClan(const BuildingConfig& building, const TradingPostCaravanData& caravan) {
  const auto& clans = RulesFacade::Instance().rules->ClanConfig;
  const auto unlock = GetUnlockForData(building, caravan);
  const ClanConfig* clan = unlock ? clans.Find(unlock->clan) : nullptr;
  const std::string_view faction = LocalPlayer().Faction();
  // The fallback also covers an unlock whose clan isn't in the config.
  return clan ? clan : clans.FindFirst([&](const ClanConfig& each) { return each.faction == faction; });
}

// ---- An order

bool TradingPostUtils::CanBuyOrder(const TradingPostOrderData& order, bool allowBuying) {
  // A delivered order is refused even with `allowBuying`. For an open order of 5, a player with 4
  // needs `allowBuying`.
  return order.complete == 0 && (allowBuying || LocalPlayer().CountOf(order.item) >= order.quantity);
}

bool TradingPostUtils::CanBuyOrder(const TradingPostData& post, std::int32_t caravan, std::int32_t order,
                                   bool allowBuying) {
  const auto& orders = post.caravans.at(caravan).orders;
  return CanBuyOrder(orders.at(order), allowBuying);
}

std::int32_t TradingPostUtils::getOrderWithClosestValue(const TradingPostCaravanData& caravan, std::int32_t hcValue) {
  const auto distance = [hcValue](const TradingPostOrderData& order) {
    // Widened to 64 bits so that the subtraction can't overflow. For an `hcValue` of 60, orders
    // worth 40 and 75 are 20 and 15 away, so the second wins.
    return std::abs(std::int64_t{CalculateHCValue(order)} - hcValue);
  };
  // On a tie the first order wins. Without orders this is the end iterator, which equals begin, so
  // the result is 0 and callers must check before using it as an index.
  const auto closestOrder = std::ranges::min_element(caravan.orders, {}, distance);
  return static_cast<std::int32_t>(closestOrder - caravan.orders.begin());
}

// ---- Values

std::int32_t TradingPostUtils::CalculateHCValue(const TradingPostOrderData& order) { return Caravans::ValueOf(order); }
std::int32_t TradingPostUtils::CalculateHCValue(const TradingPostCaravanData& caravan) {
  return Caravans::ValueOf(caravan);
}

std::int32_t TradingPostUtils::CalculateXPValue(std::int32_t hcValue, const BuildingConfig& building) {
  return Caravans::RewardAmount(hcValue, "xp", MakeHarbor(building));
}

// Unlike the XP calculation, this and the next one pass on no building or player, so the result
// depends on `hcValue` alone.
std::int32_t TradingPostUtils::CalculateSCValue(std::int32_t hcValue) { return Caravans::CalculateSCValue(hcValue); }
std::int32_t TradingPostUtils::CalculateTPValue(std::int32_t hcValue) { return Caravans::CalculateTPValue(hcValue); }

std::int32_t TradingPostUtils::CalculateValue(std::int32_t hcValue, std::string_view rewardId,
                                              const BuildingConfig& building) {
  return Caravans::RewardAmount(hcValue, rewardId, MakeHarbor(building));
}

// ---- Levels

std::vector<std::int32_t> TradingPostUtils::GetBoatUnlockLevels() {
  const Rules& rules = *RulesFacade::Instance().rules;
  std::vector<std::int32_t> levels;
  std::string_view id = Factions::IsTehlani(LocalPlayer().Faction()) ? "tl_order_01" : "kovant_order_01";
  // Follows the upgrade chain from the faction's first post and counts levels by steps. The chain
  // must end in a building with an empty UpgradesTo, or the loop won't stop.
  for (std::int32_t level = 1; !id.empty(); ++level) {
    const BuildingConfig& building = rules.BuildingConfigs.At(id);
    const auto* boats = rules.TradingPostBuildingConfig.Find(id);
    // Growing the list gives the current level to the new entries only. If levels 1, 2 and 3 have
    // 1, 1 and 3 unlocks, the result is 1, 3, 3. A building without a boat config adds nothing.
    if (boats && boats->unlocks.size() > levels.size()) levels.resize(boats->unlocks.size(), level);
    id = building.UpgradesTo;
  }
  return levels;
}
