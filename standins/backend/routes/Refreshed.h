#pragma once

#include "engine/core/Json.h"

namespace standins {

// Data that is the same for all players and that clients ask for anew now and then, each set by its name and as the
// reply has it: {"check", "refresh", "cache", and the data under the name}.
const engine::Json& RefreshedData();

}  // namespace standins
