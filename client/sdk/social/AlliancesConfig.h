#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// A rank in an alliance, and what it allows. Members hold the very list of their rank.
struct AllianceRank {
  using Entitlements = std::shared_ptr<const std::vector<std::string>>;

  std::string name, localizedName;
  Entitlements entitlements;
  std::int32_t value = 0;  // higher ranks have more
  std::int32_t max = 1;    // how many members may have it

  AllianceRank(std::string_view name, const engine::Json& data);
};

// Who may join an alliance.
struct AlliancePubType {
  std::string id, displayText;
  bool isPublic = true;       // everybody
  bool allowRequests = true;  // whoever is let in
  std::int32_t displayOrder = std::numeric_limits<std::int32_t>::max();

  AlliancePubType(std::string_view id, const engine::Json& data);
};

// The rules of alliances as the backend tells them at each login, and what the game says of itself when it makes the
// hub. Both are of this type; each has only its own part.
struct AlliancesConfig {
  // ---- The backend's. A length counts letters.
  bool gamestore_create_join_cost = false;  // the store has the prices: the items below, not the lists
  std::int32_t membership_max = 0;
  std::int32_t name_min_len = 0, name_max_len = 0, name_min_search_len = 0;
  std::int32_t tag_min_len = 0, tag_max_len = 0, tag_min_search_len = 0;
  std::int32_t msg_min_len = 0, msg_max_len = 0;
  bool tag_case_sensitive = false;
  bool allow_switch_alliance_invite = false;  // who has an alliance can accept an invitation to another
  std::vector<AllianceRank> ranks;            // in no order
  std::map<std::string, AlliancePubType, std::less<>> pubTypes;  // by their ids
  std::string createCostItem, joinCostItem;
  std::vector<RedeemerItem> createCost, joinCost;
  std::vector<RedeemerItem> firstJoinRewards;
  std::vector<RedeemerItem> creationRequirements, joinRequirements;

  // ---- The game's
  Action<std::int64_t> JumpToAlliance;  // shows an alliance, as links wish
  Action<> JumpToAllianceNav;           // shows what there is of alliances
  // After how many seconds the backend hears again that the player is there; 0 while nobody can say.
  Function<std::int32_t> ActiveInterval;

  AlliancesConfig() = default;
  AlliancesConfig(const engine::Json& data, const engine::Json& setData);  // the rules, and what a set of texts adds

  std::vector<AlliancePubType> GetPubTypes() const;  // as they are shown
};

}  // namespace Hux::Zentro
