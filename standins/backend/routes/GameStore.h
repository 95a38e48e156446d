#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/Call.h"

namespace standins {

// Sells so many of an item of the game store to the player of the call, at that price of it, or without a name at the
// first one: he has paid and got the goods, which it answers. Nothing where he cannot, or may not have as many.
std::optional<std::vector<RedeemerObject>> SellFromGameStore(Call& call, std::string_view itemName,
                                                             std::string_view pricingId, std::int64_t quantity);

void GiveEntitlement(Call& call, std::string_view name);  // for ever, to the player of the call

// How often he may still buy what, as his client keeps it.
engine::Json ReceiptsOf(Call& call);

}  // namespace standins
