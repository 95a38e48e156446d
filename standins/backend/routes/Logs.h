#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// The list of what happened to a player, in his "account.Log". The newest comes last.
void AddToLog(Call& call, std::int64_t uid, engine::Json entry);  // which gets its id and time here

}  // namespace standins
