#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// Returns the player's current offers, as sent at login and on request.
engine::Json OffersOf(Call& call);

// Offers for real money are sold as payouts. These tell whether the player may buy one again, and count a purchase.
bool IsPayoutOpen(Call& call, std::int64_t payoutId);
void CountPayout(Call& call, std::int64_t payoutId);

}  // namespace standins
