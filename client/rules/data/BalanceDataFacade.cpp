/*
 * Gives access to balance data owned elsewhere and derives a lookup of item ids per loot profile
 * from them. Init keeps only a pointer, so the data must outlive their use here.
 */
#include "client/rules/data/BalanceDataFacade.h"

#include <stdexcept>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"

void BalanceDataFacade::Init(const BalanceData& balanceData) {
  // Set first, because the lookup builder dereferences it without a check.
  balancedata = &balanceData;
  BuildNPCLootLookup();
}

const GlobalValues::Info& BalanceDataFacade::global_values() const {
  if (!balancedata || !balancedata->global_values) throw std::runtime_error("the balance data lack global_values");
  return *balancedata->global_values;
}

const AvE::Info& BalanceDataFacade::ave() const {
  if (!balancedata || !balancedata->ave) throw std::runtime_error("the balance data lack ave");
  return *balancedata->ave;
}

void BalanceDataFacade::BuildNPCLootLookup() {
  // A repeated Init must not keep profiles from earlier data.
  lootProfileLookup.clear();
  if (!balancedata->world_loot_profiles) return;
  for (const auto& [profileId, profile] : balancedata->world_loot_profiles->lootProfiles) {
    // Added before the scan, so a profile without "inv" redeemers still gets an empty set. Items
    // found in several groups are stored once.
    std::set<std::string>& items = lootProfileLookup.Add(profileId);
    for (const auto& [category, groups] : profile.categories) {
      for (const auto& [group, redeemers] : groups) {
        for (const RedeemerObject& redeemer : redeemers) {
          if (redeemer.type == "inv") items.insert(redeemer.data);
        }
      }
    }
  }
}
