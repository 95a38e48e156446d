#pragma once

#include "engine/core/Json.h"

namespace standins {

class Call;

// Returns the terms in the language of the call's player, and what the player has agreed to.
engine::Json TermsOf(const Call& call);

}  // namespace standins
