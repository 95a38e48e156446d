#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// The list of what happened to a player, in his "account.Log". The newest comes last.
void BeginLog(Call& call);  // what a new player's town comes with happened in the last hours
void AddToLog(Call& call, std::int64_t uid, engine::Json entry);  // which gets its id and time here

}  // namespace standins
