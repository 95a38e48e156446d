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

std::shared_ptr<BaseData> FindBase(std::string_view baseId);  // throws when the player has none of that id
std::shared_ptr<BuildingData> FindBuilding(std::string_view baseId, std::string_view entityId);  // or null
void NotifyBases();                                       // tells everybody that they have changed
RedeemerPayload PayloadOf(const ZindleCommand& command);  // of who commands; nothing is in it yet
void SpendHC(RedeemerPayload& payload, std::int32_t price);
// One of the item is bought and will be used; throws the refusal when the player cannot pay for it.
void BuyToUse(RedeemerPayload& payload, const std::string& itemId, const char* refusal);
// The costs, or where `buyMissing`, what he has of them and the price of the rest in "hc". Throws what is not for sale.
std::vector<RedeemerObject> SpendsFor(const std::vector<RedeemerObject>& costs, bool buyMissing);
// Throws when he cannot pay all of it, and takes nothing.
void PayFor(const ZindleCommand& command, const std::vector<RedeemerObject>& costs, bool buyMissing);

}  // namespace Zindle
