#pragma once

#include "standins/backend/Call.h"

namespace standins {

// The players' inboxes, and the titles that they may bear.
engine::Json TitlesFor(Call& call);  // that there are, and which of them the player has

}  // namespace standins
