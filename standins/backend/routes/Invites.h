#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// Invitations ("inv") and requests ("req"). Each is stored with the alliance that it is about. If it involves a player
// outside that alliance, the player's part of the state, such as "invites-1001", also lists its id.

constexpr std::string_view kJoin = "alliance_join", kTimerHelp = "timer_help", kItemHelp = "item_help";

// Sends an invitation or request by the player of the call, and notifies them and the targets. It expires at
// `expiresAt`, in seconds; 0: after the usual time for its kind.
void SendInvite(Call& call, engine::Json alliance, std::string_view category, std::string_view type,
                const std::vector<std::int64_t>& targets, const engine::Json& data = engine::Json::Table(),
                std::int64_t expiresAt = 0);
// Whether a player outside the alliance has an open invitation ("inv") or has asked to join ("req").
bool HasInvite(const Call& call, const engine::Json& alliance, std::string_view type, std::int64_t outsider);
// Returns why a player may not ask to join the alliance; empty if they may.
std::string_view WhyNotRequestToJoin(Call& call, std::int64_t uid, const engine::Json& alliance);
// Shows open join requests to a member who may now answer them.
void SendOpenJoinRequests(Call& call, std::int64_t uid);
void SendOpenHelpRequests(Call& call, std::int64_t uid);  // shows a new member which players can still be helped
// Whether the player of the call may ask their alliance for the item now. After each request they have to wait, even if
// they change alliances.
bool CanRequestItem(Call& call, std::string_view itemId);
// Called when a player joins or leaves an alliance: removes the invitations and requests that they have sent or
// received.
void RemoveInvitesOf(Call& call, std::int64_t uid);
engine::Json InvitesData(Call& call);  // returns the login data about invitations and requests

}  // namespace standins
