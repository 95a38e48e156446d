#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "standins/backend/World.h"

struct AllianceConfig;

namespace standins {

// Alliances. The part "alliance-20000000001" of the state holds the alliance with this id, in the format that clients
// read, except for:
//
//   members    by uid, each with a "rank" and times; clients also get the member's public data
//   invites    by id: invitations by its members, and requests to join
//   declines   whether the leader rejects all requests to join
//   declinedAt when a request to join was declined last, by the uid of its sender
//
// An alliance's marks on the map are in "marks-20000000001", a player's marks in "marks-1001".

std::int64_t Aid(const engine::Json& alliance);
engine::Json FindAlliance(Call& call, std::int64_t aid);  // null if there is none
engine::Json AllianceOf(Call& call, std::int64_t uid);    // the player's alliance; null if there is none
std::int64_t OwnAid(Call& call);                          // id of the alliance of the call's player; 0 if there is none
constexpr std::string_view kRunCurrency = "avec";         // pays for runs on the islands
engine::Json AddAlliance(Call& call, engine::Json alliance);          // adds it without members; returns it with its id
bool HasRight(Call& call, std::int64_t uid, std::string_view right);  // whether the player's rank gives this right
std::int32_t RankValueOf(Call& call, std::int64_t uid);  // the higher, the more rights; 0 without an alliance
bool IsInRally(Call& call, std::int64_t uid);            // players in a rally can neither join nor leave

enum class Notify { ByPush, ByReply };  // ByReply: no push, because the reply to the player has the new alliance
// Moves a player into an alliance, or out of their own if `aid` is 0. Also notifies the members and the player, updates
// the map, and removes invitations. If the player is already a member, changes their rank.
void SetMembership(Call& call, std::int64_t uid, std::int64_t aid, std::string_view rank = "recruit",
                   Notify notify = Notify::ByPush);
// If an alliance has no leader, promotes the member with the highest rank; among several, the one who joined first.
// Computer players come last, because they never hand over. In an alliance that a player has founded, they only lead
// until a player joins.
void ChooseLeader(Call& call, const engine::Json& alliance);
// Whether the player's commons have the level from which players can join an alliance.
bool HasCommonsForAlliance(Call& call, std::int64_t uid);
// Whether the player has enough renown to join without an invitation.
bool HasEnoughRenown(Call& call, std::int64_t uid, const engine::Json& alliance);
// Returns why a player may not join, as a code that clients have texts for; empty if they may. An invitation also opens
// alliances that are closed to others.
std::string_view WhyNotJoin(Call& call, std::int64_t uid, const engine::Json& alliance, bool isInvited);

std::int64_t LeaderOf(Call& call, const engine::Json& alliance);
std::int64_t FindAllianceIdByTag(Call& call, std::string_view tag);  // 0 if there is none
std::int64_t FindOpenAllianceId(Call& call, std::int64_t uid);       // open to the player's side and not full; 0: none

void NotifyMembers(Call& call, const engine::Json& alliance, std::string_view message, const engine::Json& payload);
// Notifies the player's alliance, if any, that the player's name or level has changed.
void NotifyOfMemberChange(Call& call, std::int64_t uid);
// Call this after changes of an alliance's public data: it updates the members, the map and searches.
void NotifyOfAllianceChange(Call& call, const engine::Json& alliance, std::string_view message = "update");
// Changes a resource that the members share. Returns false, and changes nothing, if there is not enough of it.
bool AddAllianceResource(Call& call, const engine::Json& alliance, std::string_view resource, std::int64_t count);
void AddAllianceXP(Call& call, engine::Json alliance, std::int64_t xp);
const AllianceConfig& LevelConfigOf(const engine::Json& alliance);
// Returns the homes of an alliance on the map; for `aid` 0, the homes that belong to nobody.
std::vector<World::Entity> AllianceHomesOf(Call& call, std::int64_t aid);
// Sets the alliance that owns a home; null: nobody.
void SetOwningAlliance(Call& call, const World::Entity& home, const engine::Json& alliance);
// Sets the fields of an entity that tell clients the alliance of its owner.
void UpdateAllianceFields(Call& call, WorldShared::EntityData& entity);

// Data for clients. The members of an alliance are sent separately, except in lists of alliances.
engine::Json MemberData(Call& call, std::int64_t uid);
engine::Json MembersData(Call& call, const engine::Json& alliance);
engine::Json AllianceData(Call& call, std::int64_t uid, const engine::Json& alliance, bool hasMembers = false);
engine::Json AllianceReplyData(Call& call, std::int64_t uid);  // the player's alliance, if any, with its members
engine::Json AllianceLoginData(Call& call);                    // the same, with the settings for all alliances

}  // namespace standins
