#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/HexPos.h"
#include "standins/backend/Call.h"

namespace standins {

// Cleans up the name that a player gives a mark. Text ids that clients suggest stay as they are, so that everybody
// reads them in their own language.
std::string CleanMarkName(Call& call, std::string_view text);
// Whether the player or their alliance has a mark of that name on this hex.
bool IsMarked(Call& call, HexPos hex, const std::string& name);

}  // namespace standins
