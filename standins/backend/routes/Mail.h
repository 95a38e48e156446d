#pragma once

#include <cstdint>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// Players' inboxes and titles.
void SendMail(Call& call, std::int64_t uid, const engine::Json& message);  // does nothing for computer players
void ScheduleRecruitMail(Call& call);  // offers a second commander to a player who has just come to the continent
void RemoveInviteMail(Call& call, std::int64_t uid, std::string_view invite);
engine::Json TitlesData(Call& call);                                   // all titles, and which of them the player has
engine::Json ActiveTitleData(Call& call, const engine::Json& player);  // the player's active title and highest rank

}  // namespace standins
