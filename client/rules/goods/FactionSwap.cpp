/*
 * Looks up each good in the rules and, if it belongs to another faction, replaces it with the
 * counterpart that its item names for this source. Type and quantity stay the same.
 */
#include "client/rules/goods/FactionSwap.h"

#include "client/rules/data/GameData.h"

using Goods = std::vector<RedeemerObject>;

RedeemerObject FactionSwap::ForFaction(const RedeemerObject& redeemer, std::string_view faction,
                                       std::string_view source) {
  const RulesFacade& rules = RulesFacade::Instance();
  const Item* item = rules.GetItemConfig(redeemer.data);
  // Goods that have no item config are passed through too.
  if (!item || item->faction == faction || item->faction == "All") return redeemer;
  const std::string_view other = item->GetFactionSwap(source, rules.worldRules->FactionSwapOverride);
  if (other.empty()) return redeemer;
  return {.type = redeemer.type, .data = std::string(other), .quantity = redeemer.quantity};
}

Goods FactionSwap::ForFaction(const Goods& redeemers, std::string_view faction, std::string_view source) {
  Goods swapped;
  swapped.reserve(redeemers.size());
  // The result has one entry per input entry, in the same order; duplicates are not merged.
  for (const RedeemerObject& redeemer : redeemers) swapped.push_back(ForFaction(redeemer, faction, source));
  return swapped;
}
