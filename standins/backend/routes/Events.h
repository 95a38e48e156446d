#pragma once

#include <cstdint>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// A player has won a "fight", has gathered goods ("harvest") or put up a level of a building ("build"), or his troops
// have learned something ("train"). Events that are open count it, and goals.
void CountDeed(Call& call, std::int64_t uid, std::string_view deed, std::int64_t amount = 1);

}  // namespace standins
