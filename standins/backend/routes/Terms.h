#pragma once

#include "engine/core/Json.h"

namespace standins {

class Call;

// The terms as the player of the call has them, and what he has agreed to.
engine::Json TermsOf(const Call& call);

}  // namespace standins
