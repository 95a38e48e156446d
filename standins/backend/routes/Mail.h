#pragma once

#include <cstdint>

#include "standins/backend/Call.h"

namespace standins {

// The players' inboxes, and the titles that they may bear.
void SendMail(Call& call, std::int64_t uid, const engine::Json& message);  // the people read none
void TakeMailBack(Call& call, std::int64_t uid, std::string_view invite);  // that has invited him, or asked to come
engine::Json TitlesFor(Call& call);  // that there are, and which of them the player has
engine::Json TitleOf(Call& call, const engine::Json& player);  // that he bears, and the highest rank of his

}  // namespace standins
