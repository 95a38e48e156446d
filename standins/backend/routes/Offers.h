#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// Returns the player's current offers, as sent at login and on request.
engine::Json UpdateOffers(Call& call);

// Payouts are the products that the store sells for real money, including some offers.
bool CanBuyPayout(Call& call, std::int64_t payoutId);  // false if the player has bought the offer as often as allowed
void CountPayoutPurchase(Call& call, std::int64_t payoutId);  // counts a purchase if the payout is an offer

}  // namespace standins
