#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Returns which notifications the player's device may show, and the one by which the player has just opened the game,
// if any.
engine::Json TakeNotificationData(Call& call);

}  // namespace standins
