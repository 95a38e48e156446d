#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

namespace Hux::Zentro {
struct RedeemerItem;
}

// The ids and types of rewards and costs, and functions that create rewards and costs from an id.
struct RedeemerUtil {
  // Ids of currencies and other goods:
  static constexpr std::string_view XP_ID = "xp";
  static constexpr std::string_view HARD_CURRENCY_ID = "hc";
  static constexpr std::string_view SOFT_CURRENCY_ID = "sc";  // counts as an item, not as a resource
  static constexpr std::string_view ALLIANCE_CURRENCY_ID = "ac";
  static constexpr std::string_view PVP_CURRENCY_ID = "pvp";
  static constexpr std::string_view CPVP_CURRENCY_ID = "cpvp";
  static constexpr std::string_view PVE_STAMINA_ID = "pve";
  static constexpr std::string_view RALLY_STAMINA_ID = "rally";
  static constexpr std::string_view SKILL_POINT_ID = "sp";
  static constexpr std::string_view SKILL_POINT_MAX_ID = "sp-max";
  static constexpr std::string_view CAMPAIGN_CURRENCY_ID = "camp";
  static constexpr std::string_view AVE_STAMINA_ID = "aveap";
  static constexpr std::string_view AVE_CURRENCY_ID = "avec";
  static constexpr std::string_view SEASON_SCORE_STAT = "sss";
  static constexpr std::string_view SHARD_UNIT = "unit";
  static constexpr std::string_view SHARD_COMMANDER = "cmdr";  // also the type of rewards that are commanders
  // Types:
  static constexpr std::string_view INVENTORY_REDEEMER = "inv";
  static constexpr std::string_view RESOURCE_REDEEMER = "res";
  static constexpr std::string_view SET_STAT_REDEEMER = "setstat";
  static constexpr std::string_view INC_STAT_REDEEMER = "gsi";
  static constexpr std::string_view AUTO_SPIN_BOX = "asb";
  static constexpr std::string_view AUTO_OPEN_PACK = "aop";
  static constexpr std::string_view PAYMENT_TOKEN = "token";
  static constexpr std::string_view OFFER_PURCHASE = "off-pur";
  static constexpr std::string_view ALL_EVENTS_POINT_REDEEMER = "evta";
  static constexpr std::string_view UNIT_UNLOCK_ID = "uu";
  static constexpr std::string_view UNIT_UPGRADE_ID = "uup";
  static constexpr std::string_view SHARD_REDEEMER = "shrd";
  static constexpr std::string_view BUFF_REDEEMER = "buff";
  static constexpr std::string_view GACHA_TYPE = "gs";
  static constexpr std::string_view CYCLE_TYPE = "cycle";
  // Sources of rewards to which the rules' FactionSwapOverride applies:
  static constexpr std::string_view FACTION_SWAP_SOURCE_GACHA = "gacha";
  static constexpr std::string_view FACTION_SWAP_SOURCE_EVENT = "EventsController";

  using Redeemers = std::vector<RedeemerObject>;

  static bool IsResource(std::string_view id);
  // Returns "res" or "inv". Throws if the id doesn't belong to a resource, item or unit. So do the functions below that
  // derive the type from an id.
  static std::string_view GetTypeForItem(std::string_view id);
  static RedeemerObject CostDataToRedeemer(std::string_view id, std::int64_t quantity);
  // Moves the id in `type` to `data`, and sets `type` to its type.
  static void AssignValues(std::string& type, std::string& data);
  static void AddSpend(RedeemerPayload& payload, std::string_view id, std::int64_t count);
  static void AddRedeem(RedeemerPayload& payload, std::string_view id, std::int64_t count);
  // Adds a cost with exactly this type and data.
  static void AddRawSpend(RedeemerPayload& payload, std::string_view type, std::string_view data,
                          std::int64_t quantity);
  // Adds a reward with exactly this type and data.
  static void AddRawRedeem(RedeemerPayload& payload, std::string_view type, std::string_view data,
                           std::int64_t quantity);

  // Returns a payload with this cost for the local player.
  static RedeemerPayload CreateSpendPayloadOfType(std::string_view id, std::int64_t quantity);
  // Returns a payload with this reward for the local player.
  static RedeemerPayload CreateRewardPayloadOfType(std::string_view id, std::int64_t quantity);
  // Returns a payload for the local player from a string in the rules, such as
  // "redeemer[res:hc:50],redeemer[inv:sc:100]". Returns nothing if a part is missing, and throws if a "]" is missing.
  static std::optional<RedeemerPayload> CreateRedeemerPayloadFromString(std::string_view text, bool isSpends);

  // Replaces items of the other faction with their counterparts. `source` is one of the FACTION_SWAP sources above, or
  // empty.
  static RedeemerObject FactionSwapRedeemerObject(const RedeemerObject& redeemer, std::string_view source);
  static Redeemers FactionSwapRedeemerObjects(const Redeemers& redeemers, std::string_view source);

  // Merges entries of the same type and data, and keeps each type together.
  static Redeemers Flatten(const Redeemers& redeemers) { return RedeemerObject::Flatten(redeemers); }
  static std::vector<Hux::Zentro::RedeemerItem> Flatten(const std::vector<Hux::Zentro::RedeemerItem>& items);

  static void Multiply(Redeemers& redeemers, float factor);
  static bool IsDisplayable(std::string_view type);
  static std::int32_t GetSCCost(const Redeemers& spends);  // quantity of the first cost in soft currency
};
