#pragma once

#include "standins/backend/Call.h"

namespace standins {

// What the player's device may tell him while he is away, and by which note he has come now.
engine::Json NotificationsOf(Call& call);

}  // namespace standins
