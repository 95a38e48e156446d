#pragma once

#include "standins/backend/Call.h"

namespace standins {

// The stores whose goods change now and then, and the chests of the recruits, as a session begins with them.
engine::Json StoresOf(Call& call);
// Tells the player of the call what lies there: his alliance has won a sacred site, or lost one.
void ShowShelves(Call& call);

}  // namespace standins
