#include "client/economy/rush/LocalGameExchange.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

using RushCost::RushCostType;

namespace {

std::int32_t Whole(double price) { return engine::Saturate<std::int32_t>(price); }

// Timers that are no longer than this cost nothing.
std::int32_t FreeSecondsOf(RushCostType type) {
  if (type == RushCostType::Gate) return BuffUtils::GetBuffAmount("free_gate_duration", 1);
  if (type == RushCostType::CommanderRecovery) return BuffUtils::GetBuffAmount("free_healing_duration", 1);
  if (type != RushCostType::Building) return 0;
  const std::int32_t seconds = BalanceDataFacade::Instance().Section(&BalanceData::rush_costs).FreeRushSecondsBuilding;
  return Whole(0.0 + seconds + BuffUtils::GetBuffAmount("free_build_duration", seconds));
}

// On the line between the tiers around a duration; nothing beyond the last one.
std::int32_t PriceOnCurve(const std::vector<RushCost::CostTier>& tiers, std::int32_t duration) {
  const auto tier = std::ranges::find_if(tiers, [&](const auto& each) { return each.t >= duration; });
  if (tier == tiers.end()) return LocalGameExchange::kNoPrice;
  if (tier == tiers.begin()) return tier->cost;
  const RushCost::CostTier& before = *std::prev(tier);
  const float share = static_cast<float>(duration - before.t) / static_cast<float>(tier->t - before.t);
  const float price = share * static_cast<float>(tier->cost) + (1 - share) * static_cast<float>(before.cost);
  return Whole(std::nearbyint(double{price}));  // halves go to the even neighbour
}

// Those of one thing, and how many of them the player has.
template <class Quantity>
std::vector<RedeemerObject> PartsOf(const std::vector<RedeemerObject>& spends, Quantity quantity) {
  std::vector<RedeemerObject> parts;
  for (const RedeemerObject& spend : RedeemerObject::Flatten(spends)) {
    const std::int64_t count = quantity(spend.quantity, std::int64_t{LocalItemUtils::GetItemCount(spend.data)});
    if (count <= 0) continue;
    parts.push_back({.type = spend.type, .data = spend.data, .quantity = count, .context = {}, .source = {}});
  }
  return parts;
}

}  // namespace

std::int32_t LocalGameExchange::FreeBuildingRushCostTimeSeconds() { return FreeSecondsOf(RushCostType::Building); }

std::int32_t LocalGameExchange::FreeCommanderRecoveryTimeSeconds() {
  return FreeSecondsOf(RushCostType::CommanderRecovery);
}

std::int32_t LocalGameExchange::HCCostForSpeedup(std::int32_t duration, RushCostType rushCostType) {
  if (FreeSecondsOf(rushCostType) >= duration) return 0;
  const auto& curves = BalanceDataFacade::Instance().Section(&BalanceData::rush_costs).CostCurves;
  const auto curve = curves.find(rushCostType);
  const std::string_view name = engine::EnumName(rushCostType);
  if (curve == curves.end()) {
    engine::log::Error("[ERROR]: Specified CostTierType[{}] Does not exist in Data", name);
    return kNoPrice;
  }
  const std::int32_t price = PriceOnCurve(curve->second, duration);
  if (price == kNoPrice) {
    engine::log::Error("[ERROR]: HCCostForSpeedup cost not found on curve rushCostType={} duration={}", name, duration);
  }
  return price;
}

std::int32_t LocalGameExchange::HCCostForItem(std::string_view reqId, float itemCount) {
  const Item* item = RulesFacade::Instance().GetItemConfig(reqId);
  if (!item) throw std::invalid_argument(fmt::format("There is no item \"{}\" that could be bought", reqId));
  return AdjustEscalationCost(*item, Whole(std::ceil(item->calculatedValue * itemCount)));
}

std::int32_t LocalGameExchange::AdjustEscalationCost(const Item& item, std::int32_t cost) {
  for (const auto& [group, entry] : BalanceDataFacade::Instance().Section(&BalanceData::escalating_costs).entries) {
    if (std::ranges::find(entry.items, item.id) == entry.items.end()) continue;
    if (entry.costs.empty()) return kNoPrice;
    const auto player = LocalPlayerUtils::PlayerData();
    const EscalatingCostData* bought = player ? player->ecd.Find(group) : nullptr;
    const bool isToday = bought && Hux::Time::Now() < TimeUtils::GetNextRefreshTimeUTC(bought->ts / 1000, 0);
    const std::int32_t last = static_cast<std::int32_t>(entry.costs.size()) - 1;
    return entry.costs[static_cast<std::size_t>(isToday ? std::clamp(bought->count, 0, last) : 0)];
  }
  return cost;
}

std::int32_t LocalGameExchange::HCCostForSpends(const Redeemers& spends) {
  double sum = 0;
  for (const RedeemerObject& spend : spends) sum += HCCostForItem(spend.data, static_cast<float>(spend.quantity));
  return Whole(sum);
}

LocalGameExchange::Redeemers LocalGameExchange::CreateAffordableSpends(const Redeemers& spends) {
  return PartsOf(spends, [](std::int64_t wanted, std::int64_t owned) { return std::min(wanted, owned); });
}

LocalGameExchange::Redeemers LocalGameExchange::CreateDeficitSpends(const Redeemers& spends) {
  return PartsOf(spends, [](std::int64_t wanted, std::int64_t owned) { return wanted - owned; });
}

LocalGameExchange::Redeemers LocalGameExchange::CreateAffordableSpendsWithHCDeficit(const Redeemers& spends) {
  Redeemers payable = CreateAffordableSpends(spends);
  if (const std::int32_t price = HCCostForDeficit(spends); price > 0) {
    payable.push_back(RedeemerUtil::CostDataToRedeemer(RedeemerUtil::HARD_CURRENCY_ID, price));
  }
  return payable;
}
