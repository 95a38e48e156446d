#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct BaseData;
struct BuildingData;
struct RedeemerObject;
struct RedeemerPayload;
struct ZindleCommand;

// Helpers for the commands.
namespace Zindle {

std::shared_ptr<BaseData> FindBase(std::string_view baseId);  // throws if the player has no such base
// Returns null if the base has no such building. Throws if the player has no such base.
std::shared_ptr<BuildingData> FindBuilding(std::string_view baseId, std::string_view entityId);
void NotifyBases();                                             // notifies listeners that the bases have changed
RedeemerPayload MakePayload(const ZindleCommand& command);      // an empty payload for the player who gave the command
void AddHCSpend(RedeemerPayload& payload, std::int32_t price);  // adds the price in "hc", the premium currency
// Adds the purchase of one item; the caller then adds its use. Throws `refusal` if the player can't afford the item.
void AddItemPurchase(RedeemerPayload& payload, const std::string& itemId, const char* errorMessage);
// Returns the costs. With `buyMissing`, whatever the player lacks is replaced by its price in "hc"; throws if any of
// that is not for sale.
std::vector<RedeemerObject> ResolveSpends(const std::vector<RedeemerObject>& costs, bool buyMissing);
// Takes the costs from the player. If the player can't pay all of them, takes nothing and throws.
void PayCosts(const ZindleCommand& command, const std::vector<RedeemerObject>& costs, bool buyMissing);

}  // namespace Zindle
