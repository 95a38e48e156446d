#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct BaseData;
struct BuildingData;
struct RedeemerObject;
struct RedeemerPayload;
struct ZindleCommand;

// Helpers for the commands.
namespace Zindle {

// Throws the formatted message. Commands call it if they can't take effect.
template <class... Args>
[[noreturn]] void Refuse(fmt::format_string<Args...> message, Args&&... args) {
  throw std::runtime_error(fmt::format(message, std::forward<Args>(args)...));
}

std::shared_ptr<BaseData> FindBase(std::string_view baseId);  // throws if the player has no such base
// Returns null if the base has no such building. Throws if the player has no such base.
std::shared_ptr<BuildingData> FindBuilding(std::string_view baseId, std::string_view entityId);
void NotifyBases();                                         // notifies listeners that the bases have changed
RedeemerPayload MakePayload(const ZindleCommand& command);  // an empty payload for the player who gave the command
// Adds the price in "hc", the premium currency. Does nothing for a price of 0.
void AddHCSpend(RedeemerPayload& payload, std::int32_t price);
// Adds the purchase of one item; the caller must then add the cost of using it up. Throws `errorMessage` if the player
// can't afford it.
void AddItemPurchase(RedeemerPayload& payload, const std::string& itemId, const char* errorMessage);
// Returns the costs. With `buyMissing`, replaces missing items with their price in "hc", and throws if any of them is
// not for sale.
std::vector<RedeemerObject> ResolveSpends(const std::vector<RedeemerObject>& costs, bool buyMissing);
// Takes the costs from the player. If the player can't pay all of them, takes nothing and throws.
void PayCosts(const ZindleCommand& command, const std::vector<RedeemerObject>& costs, bool buyMissing);

}  // namespace Zindle
