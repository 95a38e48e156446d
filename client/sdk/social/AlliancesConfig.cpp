/*
 * Builds the rules of alliances from two JSON tables: `data` holds limits, ranks and types, while
 * `setData` holds costs, requirements and texts that take precedence over those in `data`. The
 * constructor fills either the store items or the plain costs, depending on
 * gamestore_create_join_cost. The pricing getters follow the same flag, and look the item up in
 * the store on each call.
 */
#include "client/sdk/social/AlliancesConfig.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/GameStoreManager.h"

namespace Hux::Zentro {
namespace {

// Passes an empty list as the default and does not treat an invalid one as an error, since a game
// may have no such cost, reward or requirement.
std::vector<RedeemerItem> Redeemers(const engine::Json& setData, std::string_view name) {
  return Dot::List<RedeemerItem>("redeemers", setData[name], {}, /*invalidIsError=*/false);
}

}  // namespace

// If `data` is not a table, the name stays empty, and AlliancesDB::GetRank then never finds the
// rank. The entitlements pointer is set even if the list is empty, which keeps "no privileges"
// distinct from the null of an unknown rank.
AllianceRank::AllianceRank(std::string_view name, const engine::Json& data)
    : name(data.IsTable() ? name : std::string_view()),
      localizedName(Dot::Loc("loc", data)),
      entitlements(std::make_shared<std::vector<std::string>>(Dot::StringList("entitlements", data))),
      value(Dot::Integer("value", data)),
      max(Dot::Integer("max", data, 1)) {}

// A type without settings is open to everyone, and its display order is the greatest integer, so
// that it sorts last.
AlliancePubType::AlliancePubType(std::string_view id, const engine::Json& data)
    : id(id),
      displayText(Dot::Loc("text", data)),
      isPublic(Dot::Bool("pub", data, /*defaultValue=*/true)),
      allowRequests(Dot::Bool("allowRequests", data, /*defaultValue=*/true)),
      displayOrder(Dot::Integer("displayOrder", data, std::numeric_limits<std::int32_t>::max())) {}

// The minimum search lengths default to the normal minimums: with a name_min_len of 3 and no
// name_min_search_len, both are 3. This relies on the header declaring the normal minimum first,
// because members are initialized in the order of their declaration.
AlliancesConfig::AlliancesConfig(const engine::Json& data, const engine::Json& setData)
    : gamestore_create_join_cost(Dot::Bool("gamestore_create_join_cost", data)),
      membership_max(Dot::Integer("membership_max", data, 1)),
      name_min_len(Dot::Integer("name_min_len", data)),
      name_max_len(Dot::Integer("name_max_len", data)),
      name_min_search_len(Dot::Integer("name_min_search_len", data, name_min_len)),
      tag_min_len(Dot::Integer("tag_min_len", data)),
      tag_max_len(Dot::Integer("tag_max_len", data)),
      tag_min_search_len(Dot::Integer("tag_min_search_len", data, tag_min_len)),
      msg_min_len(Dot::Integer("msg_min_len", data)),
      msg_max_len(Dot::Integer("msg_max_len", data)),
      tag_case_sensitive(Dot::Bool("tag_case_sensitive", data)),
      allow_switch_alliance_invite(Dot::Bool("allow_switch_alliance_invite", data)),
      firstJoinRewards(Redeemers(setData, "firstJoinReward")),
      creationRequirements(Redeemers(setData, "creationReqs")),
      joinRequirements(Redeemers(setData, "joinReqs")) {
  for (const auto& [name, rank] : data["ranks"].Members()) {
    AllianceRank& newRank = ranks.emplace_back(name, rank);
    // The text from `data` is passed as the default, so it remains if `setData` has none for this
    // rank.
    newRank.localizedName = Dot::Loc("loc", setData["ranks"][newRank.name], newRank.localizedName);
  }
  for (const auto& [id, type] : data["pubTypes"].Members()) {
    AlliancePubType& newType = pubTypes.emplace(id, AlliancePubType(id, type)).first->second;
    newType.displayText = Dot::Loc("loc", setData["pubTypes"][id], newType.displayText);
  }
  // Only one pair is read, so the other stays empty even if `setData` contains both.
  if (gamestore_create_join_cost) {
    createCostItem = Dot::String("createCost.item", setData);
    joinCostItem = Dot::String("joinCost.item", setData);
  } else {
    createCost = Redeemers(setData, "createCost");
    joinCost = Redeemers(setData, "joinCost");
  }
}

std::vector<AlliancePubType> AlliancesConfig::GetPubTypes() const {
  std::vector<AlliancePubType> types;
  for (const auto& [id, type] : pubTypes) types.push_back(type);
  // The map yields types by ID, and the stable sort keeps that order for equal values. Types "a",
  // "b" and "c" with orders 2, 1 and 2 come out as "b", "a", "c".
  std::ranges::stable_sort(types, {}, &AlliancePubType::displayOrder);
  return types;
}

AlliancesConfig::Pricings AlliancesConfig::GetCreatePricings() const { return GetPricings(createCostItem); }
AlliancesConfig::Pricings AlliancesConfig::GetJoinPricings() const { return GetPricings(joinCostItem); }

// Callers must tell two cases apart: nullopt means that the store is not used, while an empty list
// means that it is, but the store or its item was not found.
AlliancesConfig::Pricings AlliancesConfig::GetPricings(std::string_view item) const {
  if (!gamestore_create_join_cost) return std::nullopt;
  const auto* store = Hub::Find<GameStoreManager>();
  const GameStoreItemPtr storeItem = store ? store->GetItem(item) : nullptr;
  return storeItem ? storeItem->Pricings() : std::vector<GameStorePricing>();
}

}  // namespace Hux::Zentro
