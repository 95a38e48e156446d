#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/Call.h"

namespace standins {

// Sells an item of the game store to the player of the call, and returns the goods. An empty `pricingId` means the
// item's first price. Returns nothing if the player can't pay, or may not buy that many.
std::optional<std::vector<RedeemerObject>> SellFromGameStore(Call& call, std::string_view itemName,
                                                             std::string_view pricingId, std::int64_t quantity);

void GiveEntitlement(Call& call, std::string_view name);  // the player of the call keeps it forever

// Returns how often the player can still buy each item, in the format that clients read.
engine::Json RemainingPurchases(Call& call);

}  // namespace standins
