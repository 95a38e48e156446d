#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/HexPos.h"
#include "standins/backend/Call.h"

namespace standins {

// What players call a place. Clients suggest names of the game's own, which everybody reads in his language.
std::string NameOfMark(Call& call, std::string_view text);
// Whether the player sees a mark of that name there: his own, or one of his alliance.
bool IsMarked(Call& call, HexPos place, const std::string& name);

}  // namespace standins
