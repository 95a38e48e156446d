#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// The log of what happened to a player, in "account.Log". The latest entry comes last.
void BeginLog(Call& call);  // dates the entries that a new player starts with to the last few hours
void AddToLog(Call& call, std::int64_t uid, engine::Json entry);  // sets the entry's id and time

}  // namespace standins
