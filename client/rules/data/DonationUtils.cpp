/*
 * Decides whether an item may be requested and computes donation limits from tables that map item
 * attributes to numbers. The send and request caps differ only in the global table they use; both
 * look up the item and add up the values of its attributes. An unknown item, or a sum of zero,
 * gets the table's default.
 */
#include "client/rules/data/DonationUtils.h"

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "engine/core/Saturate.h"

namespace {

std::int32_t DonationCap(std::string_view itemId, const Table<std::int32_t>& valueMap) {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  return item ? DonationUtils::GetPersonalDonationCap(*item, valueMap) : DonationUtils::GetDefault(valueMap);
}

}  // namespace

bool DonationUtils::CanBeRequested(const Item& item, std::string_view faction, std::int32_t commonsLevel) {
  return item.isRequestable && item.faction == faction && commonsLevel >= item.minSHLevelToDonate;
}

std::int32_t DonationUtils::GetDefault(const Table<std::int32_t>& valueMap) {
  const std::int32_t* value = valueMap.Find("default");
  // A missing or zero "default" gives 1, so the fallback is never zero.
  return value && *value != 0 ? *value : 1;
}

std::int32_t DonationUtils::GetPersonalDonationCap(const Item& item, const Table<std::int32_t>& valueMap) {
  // Attributes worth 5 and 3 give a cap of 8, and those not in the table add nothing. The 64-bit
  // sum keeps the additions from overflowing before the result is clamped to 32 bits.
  std::int64_t sum = 0;
  for (const std::string& attribute : item.attributes) {
    if (const std::int32_t* value = valueMap.Find(attribute)) sum += *value;
  }
  return sum != 0 ? engine::Saturate<std::int32_t>(static_cast<double>(sum)) : GetDefault(valueMap);
}

std::int32_t DonationUtils::GetPersonalDonationSendCap(std::string_view itemId) {
  return DonationCap(itemId, BalanceDataFacade::Instance().global_values().DonationSendCount);
}

std::int32_t DonationUtils::GetPersonalDonationRequestCap(std::string_view itemId) {
  return DonationCap(itemId, BalanceDataFacade::Instance().global_values().DonationRequestCount);
}
