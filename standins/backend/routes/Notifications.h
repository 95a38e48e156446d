#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Returns which notifications the player's device may show and, only once, the one that the player has tapped to open
// the game.
engine::Json TakeNotificationData(Call& call);

}  // namespace standins
