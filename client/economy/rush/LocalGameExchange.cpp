/*
 * Answers questions about premium prices and free rush time by passing them to Prices together
 * with the local player and, where a price or free time is computed, the current time. No state is
 * kept here, so an answer holds for the moment of the call and has to be asked for again when
 * time, buffs or goods have changed.
 */
#include "client/economy/rush/LocalGameExchange.h"

#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/goods/Prices.h"
#include "client/session/LocalPlayerFacts.h"
#include "engine/core/Saturate.h"

using Hux::Time;
using RushCost::RushCostType;

std::int32_t LocalGameExchange::HCCostForSpeedup(std::int32_t duration, RushCostType rushCostType) {
  return Prices::OfSpeedup(duration, rushCostType, LocalPlayer(), Time::NowMS());
}

std::int32_t LocalGameExchange::HCCostForSpeedupMS(std::int64_t durationMS) {
  // The division drops a started second, so 1999 ms are priced as 1 second and 999 ms as 0.
  // Saturate keeps a duration beyond the range of 32 bits from wrapping around to a small or
  // negative one.
  const auto seconds = engine::Saturate<std::int32_t>(static_cast<double>(durationMS / 1000));
  return HCCostForSpeedup(seconds, RushCostType::Default);
}

void LocalGameExchange::AssignRushValues(RushCostType type, std::int32_t& freeTime) {
  // Gives the same number as the two methods below when called with their types.
  freeTime = Prices::FreeSeconds(type, LocalPlayer(), Time::NowMS());
}

std::int32_t LocalGameExchange::FreeBuildingRushCostTimeSeconds() {
  return Prices::FreeSeconds(RushCostType::Building, LocalPlayer(), Time::NowMS());
}

std::int32_t LocalGameExchange::FreeCommanderRecoveryTimeSeconds() {
  return Prices::FreeSeconds(RushCostType::CommanderRecovery, LocalPlayer(), Time::NowMS());
}

std::int32_t LocalGameExchange::HCCostForItem(std::string_view reqId, float itemCount) {
  return Prices::OfItem(reqId, itemCount, LocalPlayer(), Time::NowMS());
}

std::int32_t LocalGameExchange::AdjustEscalationCost(const Item& item, std::int32_t cost) {
  return Prices::EscalatedPrice(item, cost, LocalPlayer(), Time::NowMS());
}

std::int32_t LocalGameExchange::HCCostForSpends(const Redeemers& spends) {
  return Prices::OfAll(spends, LocalPlayer(), Time::NowMS());
}

LocalGameExchange::Redeemers LocalGameExchange::CreateAffordableSpends(const Redeemers& spends) {
  return Prices::Affordable(spends, LocalPlayer());
}

LocalGameExchange::Redeemers LocalGameExchange::CreateDeficitSpends(const Redeemers& spends) {
  return Prices::Deficit(spends, LocalPlayer());
}

LocalGameExchange::Redeemers LocalGameExchange::CreateAffordableSpendsWithHCDeficit(const Redeemers& spends) {
  return Prices::WithDeficitBought(spends, LocalPlayer(), Time::NowMS());
}
