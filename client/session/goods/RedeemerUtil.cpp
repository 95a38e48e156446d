/*
 * Builds rewards and costs whose type follows from their id. Payloads for a single id pass through
 * AddSpend or AddRedeem to GetTypeForItem, which consults the rules and the known items, and
 * throws for an id it can't place. Strings from the rules are first stripped of their brackets,
 * then parsed, and their types are corrected the same way. The rest adjusts or inspects finished
 * lists.
 */
#include "client/session/goods/RedeemerUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "client/rules/data/GameData.h"
#include "client/rules/goods/FactionSwap.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

// Ids missing from this list, such as "ac" or "rally", must be known as an item or unit, or
// GetTypeForItem throws.
bool RedeemerUtil::IsResource(std::string_view id) {
  static constexpr std::array kResourceIds = {XP_ID,          HARD_CURRENCY_ID,     PVP_CURRENCY_ID,
                                              PVE_STAMINA_ID, CAMPAIGN_CURRENCY_ID, CPVP_CURRENCY_ID};
  return engine::Contains(kResourceIds, id);
}

// Resources are tested first, so an id in that list is "res" whatever the rules say. A unit's id
// gives "inv", not "uu". The result points to a constant and stays valid.
std::string_view RedeemerUtil::GetTypeForItem(std::string_view id) {
  if (IsResource(id)) return RESOURCE_REDEEMER;
  if (RulesFacade::Instance().GetUnitConfig(id) || LocalItemUtils::IsValidItemId(id)) return INVENTORY_REDEEMER;
  throw std::invalid_argument(fmt::format("Data type: \"{}\" not supported!", id));
}

static RedeemerObject MakeRedeemer(std::string_view type, std::string_view data, std::int64_t quantity) {
  return {.type = std::string(type), .data = std::string(data), .quantity = quantity};
}

RedeemerObject RedeemerUtil::CostDataToRedeemer(std::string_view id, std::int64_t quantity) {
  return MakeRedeemer(GetTypeForItem(id), id, quantity);
}

void RedeemerUtil::AssignValues(std::string& type, std::string& data) {
  // Has to come before the move, which leaves `type` unspecified. If it throws, both strings are
  // unchanged. With "hc" in `type`, the result is type "res" and data "hc"; the old data is lost.
  const std::string_view itemType = GetTypeForItem(type);
  data = std::move(type);
  type = itemType;
}

// Needed for types that can't be derived from an id, such as "gs" or "shrd". Nothing is checked
// here.
void RedeemerUtil::AddRawSpend(RedeemerPayload& payload, std::string_view type, std::string_view data,
                               std::int64_t quantity) {
  payload.spends.push_back(MakeRedeemer(type, data, quantity));
}

void RedeemerUtil::AddRawRedeem(RedeemerPayload& payload, std::string_view type, std::string_view data,
                                std::int64_t quantity) {
  payload.redeems.push_back(MakeRedeemer(type, data, quantity));
}

void RedeemerUtil::AddSpend(RedeemerPayload& payload, std::string_view id, std::int64_t count) {
  payload.spends.push_back(CostDataToRedeemer(id, count));
}

void RedeemerUtil::AddRedeem(RedeemerPayload& payload, std::string_view id, std::int64_t count) {
  payload.redeems.push_back(CostDataToRedeemer(id, count));
}

static RedeemerPayload MakePlayerPayload() {
  RedeemerPayload payload;
  // The service ignores payloads with another player's uid, so this must be set for the payload to
  // take effect.
  payload.uid = LocalPlayerUtils::uid();
  return payload;
}

RedeemerPayload RedeemerUtil::CreateSpendPayloadOfType(std::string_view id, std::int64_t quantity) {
  RedeemerPayload payload = MakePlayerPayload();
  AddSpend(payload, id, quantity);
  return payload;
}

RedeemerPayload RedeemerUtil::CreateRewardPayloadOfType(std::string_view id, std::int64_t quantity) {
  RedeemerPayload payload = MakePlayerPayload();
  AddRedeem(payload, id, quantity);
  return payload;
}

// Returns "res:hc:50,inv:sc:100" for "redeemer[res:hc:50],redeemer[inv:sc:100]".
static std::string WithoutBrackets(std::string_view text) {
  std::string entries;
  for (std::string_view entry : engine::Split(text, ',')) {
    const std::size_t end = entry.find(']');
    if (end == std::string_view::npos) throw engine::RecordError(fmt::format("\"{}\" has no \"]\"", entry));
    // The end is cut first, because removing the prefix would shift the position found above.
    // "redeemer[res:hc:50]" becomes "redeemer[res:hc:50" and then "res:hc:50".
    entry = entry.substr(0, end);
    entry.remove_prefix(entry.find('[') + 1);  // removes nothing if there is no "["
    if (!entries.empty()) entries += ',';
    entries += entry;
  }
  return entries;
}

// The types in rules may be wrong, so they are derived from the ids, except for gacha draws and unlocked units.
std::optional<RedeemerPayload> RedeemerUtil::CreateRedeemerPayloadFromString(std::string_view text, bool isSpends) {
  if (text.empty()) return {};
  Redeemers redeemers = RedeemerObject::FromRedeemerString(WithoutBrackets(text));
  // One comma promises two entries. If parsing yields a different number, the whole string is
  // rejected, so that a cost is not charged in part.
  if (std::ssize(redeemers) != std::ranges::count(text, ',') + 1) {
    engine::log::Warning("Invalid redeemer string format.");
    return {};
  }
  for (RedeemerObject& redeemer : redeemers) {
    // These two keep their written type. Deriving it would turn the unlocking of a unit into an
    // inventory item, since a unit's id gives "inv".
    if (redeemer.type == GACHA_TYPE || redeemer.type == UNIT_UNLOCK_ID) continue;
    const std::string_view type = GetTypeForItem(redeemer.data);
    if (redeemer.type != type) {
      engine::log::Warning(
          "invalid type specified: {} for item id: {}. AssignValues interpreted item id '{}' as type '{}'",
          redeemer.type, redeemer.data, redeemer.data, type);
    }
    // Other types are replaced by "res" or "inv": "inv:hc:5" becomes "res:hc:5". An id that
    // GetTypeForItem doesn't know makes the whole call throw.
    redeemer.type = type;
  }
  RedeemerPayload payload = MakePlayerPayload();
  (isSpends ? payload.spends : payload.redeems) = std::move(redeemers);
  return payload;
}

RedeemerObject RedeemerUtil::FactionSwapRedeemerObject(const RedeemerObject& redeemer, std::string_view source) {
  return FactionSwap::ForFaction(redeemer, LocalPlayerUtils::Faction(), source);
}

RedeemerUtil::Redeemers RedeemerUtil::FactionSwapRedeemerObjects(const Redeemers& redeemers, std::string_view source) {
  return FactionSwap::ForFaction(redeemers, LocalPlayerUtils::Faction(), source);
}

// Goes through RedeemerObject, so the context of the items is lost, and the merged quantities are
// clamped to 32 bits on the way back.
std::vector<Hux::Zentro::RedeemerItem> RedeemerUtil::Flatten(const std::vector<Hux::Zentro::RedeemerItem>& items) {
  return ClientRedeemerUtils::ToRedeemerItems(Flatten(ClientRedeemerUtils::ToRedeemerObjects(items)));
}

// Changes the list in place. The product is computed as a float, which is exact for whole numbers
// up to 16,777,216; larger quantities may be rounded. Results beyond 32 bits are clamped.
void RedeemerUtil::Multiply(Redeemers& redeemers, float factor) {
  for (RedeemerObject& redeemer : redeemers) {
    redeemer.quantity = engine::Saturate<std::int32_t>(static_cast<float>(redeemer.quantity) * factor);
  }
}

// Lists what to hide, so a type it doesn't know counts as displayable.
bool RedeemerUtil::IsDisplayable(std::string_view type) {
  return type != INC_STAT_REDEEMER && type != SET_STAT_REDEEMER && type != OFFER_PURCHASE;
}

// Looks at the id and not the type, and returns 0 if there is no such cost. With entries of 10 and
// 20 it returns 10, so merge them with Flatten first if the total is needed.
std::int32_t RedeemerUtil::GetSCCost(const Redeemers& spends) {
  const RedeemerObject* price = engine::Find(spends, SOFT_CURRENCY_ID, &RedeemerObject::data);
  return price ? engine::Saturate<std::int32_t>(static_cast<double>(price->quantity)) : 0;
}
