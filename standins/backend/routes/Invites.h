#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// Invitations ("inv") and requests ("req"). Each is kept with the alliance that it is about; who is not in that one has
// their ids in his "invites-1001".

constexpr std::string_view kJoin = "alliance_join", kTimerHelp = "timer_help", kItemHelp = "item_help";

// From the player of the call. Those whom it names hear of it, and so does he. It lapses at `until`, in seconds, or
// after the time of its kind.
void SendInvite(Call& call, engine::Json alliance, std::string_view category, std::string_view type,
                const std::vector<std::int64_t>& targets, const engine::Json& data = engine::Json::Table(),
                std::int64_t until = 0);
// Whether somebody who is not in an alliance was invited there, or has asked to join it, and it still holds.
bool HasInvite(const Call& call, const engine::Json& alliance, std::string_view type, std::int64_t outsider);
std::string_view WhyNotAsk(Call& call, std::int64_t uid, const engine::Json& alliance);  // to join it; empty: he may
void PassRequests(Call& call, std::int64_t uid);  // to join his alliance, to who may answer them from now on
// Takes off what somebody has sent who comes or goes, and what he was asked.
void LapseInvites(Call& call, std::int64_t uid);
engine::Json InvitesFor(Call& call);  // what a session begins with

}  // namespace standins
