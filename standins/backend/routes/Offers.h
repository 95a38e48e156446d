#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// What is offered to the player now, as his client asks for it and as a session begins with it.
engine::Json OffersOf(Call& call);

// Offers for real money are sold as payouts: whether the player may buy that one again, and that he has.
bool IsPayoutOpen(Call& call, std::int64_t payoutId);
void CountPayout(Call& call, std::int64_t payoutId);

}  // namespace standins
