#pragma once

#include "standins/backend/Call.h"

namespace standins {

// The stores whose goods change now and then, and the chests of the recruits, as a session begins with them.
engine::Json StoresOf(Call& call);

}  // namespace standins
