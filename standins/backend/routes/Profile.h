#pragma once

#include "standins/backend/Call.h"

namespace standins {

// Once for all that is kept: nobody has a name any longer that he could not choose today.
void MendNames(Call& call);

}  // namespace standins
