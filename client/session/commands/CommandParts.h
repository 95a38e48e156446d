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

// What commands have in common.
namespace Zindle {

std::shared_ptr<BaseData> FindBase(std::string_view baseId);  // throws if the player has no such base
std::shared_ptr<BuildingData> FindBuilding(std::string_view baseId, std::string_view entityId);  // or null
void NotifyBases();                                       // notifies listeners that the bases have changed
RedeemerPayload PayloadOf(const ZindleCommand& command);  // an empty payload for the player who gave the command
void SpendHC(RedeemerPayload& payload, std::int32_t price);
// Buys one of the item, which the caller then uses. Throws `refusal` if the player can't afford it.
void BuyToUse(RedeemerPayload& payload, const std::string& itemId, const char* refusal);
// Returns the costs. With `buyMissing`, whatever the player lacks is replaced by its price in "hc"; throws if any of
// that is not for sale.
std::vector<RedeemerObject> SpendsFor(const std::vector<RedeemerObject>& costs, bool buyMissing);
// Throws if the player can't pay all costs, and then takes nothing.
void PayFor(const ZindleCommand& command, const std::vector<RedeemerObject>& costs, bool buyMissing);

}  // namespace Zindle
