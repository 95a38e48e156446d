#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

struct GameStorePricing;

// A rank in an alliance and its privileges. All members of the rank share one list of entitlements.
struct AllianceRank {
  using Entitlements = std::shared_ptr<const std::vector<std::string>>;

  std::string name, localizedName;
  Entitlements entitlements;
  std::int32_t value = 0;  // greater for higher ranks
  std::int32_t max = 1;    // maximum number of members with this rank

  AllianceRank(std::string_view name, const engine::Json& data);
};

// Describes who may join alliances of a type.
struct AlliancePubType {
  std::string id, displayText;
  bool isPublic = true;       // anyone can join
  bool allowRequests = true;  // players can ask to join
  std::int32_t displayOrder = std::numeric_limits<std::int32_t>::max();

  AlliancePubType(std::string_view id, const engine::Json& data);
};

// Holds either the rules of alliances, which the backend sends at each login, or the game's own settings, which are
// made when the hub is created. The other part stays empty.
struct AlliancesConfig {
  // ---- From the backend
  bool gamestore_create_join_cost = false;  // true: createCostItem and joinCostItem apply, not createCost and joinCost
  std::int32_t membership_max = 0;
  std::int32_t name_min_len = 0, name_max_len = 0, name_min_search_len = 0;  // in characters
  std::int32_t tag_min_len = 0, tag_max_len = 0, tag_min_search_len = 0;     // in characters
  std::int32_t msg_min_len = 0, msg_max_len = 0;                             // in characters
  bool tag_case_sensitive = false;
  bool allow_switch_alliance_invite = false;  // a member of one alliance can accept an invitation to another
  std::vector<AllianceRank> ranks;            // in no particular order
  std::map<std::string, AlliancePubType, std::less<>> pubTypes;  // by ID
  std::string createCostItem, joinCostItem;
  std::vector<RedeemerItem> createCost, joinCost;
  std::vector<RedeemerItem> firstJoinRewards;
  std::vector<RedeemerItem> creationRequirements, joinRequirements;

  // ---- From the game
  Action<std::int64_t> JumpToAlliance;  // shows an alliance; used for links
  Action<> JumpToAllianceNav;           // shows the alliance screens
  // Seconds between reports to the backend that the player is active; 0 while unknown.
  Function<std::int32_t> ActiveInterval;

  AlliancesConfig() = default;
  AlliancesConfig(const engine::Json& data, const engine::Json& setData);  // `setData`: names, costs and requirements

  std::vector<AlliancePubType> GetPubTypes() const;  // in display order

  // The prices of the store's item for creating or joining an alliance. nullopt: createCost and joinCost apply instead.
  using Pricings = std::optional<std::vector<GameStorePricing>>;
  Pricings GetCreatePricings() const;
  Pricings GetJoinPricings() const;

 private:
  Pricings GetPricings(std::string_view item) const;
};

}  // namespace Hux::Zentro
