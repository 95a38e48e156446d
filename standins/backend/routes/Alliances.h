#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "standins/backend/World.h"

struct AllianceConfig;

namespace standins {

// Alliances. "alliance-20000000001" is one in the shape that clients read, but for these:
//
//   members    by their uids, each with his "rank" and times; clients hear the rest of what others know of him
//   invites    by their ids: what its members have sent, and who asks to join
//   declines   its leader lets nobody in who asks
//
// What it has marked on the map is in "marks-20000000001", as what a player has is in "marks-1001".

std::int64_t Aid(const engine::Json& alliance);
engine::Json FindAlliance(Call& call, std::int64_t aid);              // null when there is none
engine::Json AllianceOf(Call& call, std::int64_t uid);                // that a player is in; null without one
constexpr std::string_view kRunCurrency = "avec";                     // pays for runs on the islands
engine::Json BeginAlliance(Call& call, engine::Json alliance);        // which gets its id here, and has no members yet
bool HasRight(Call& call, std::int64_t uid, std::string_view right);  // in his alliance, by his rank
std::int32_t RankValueOf(Call& call, std::int64_t uid);  // a promotion makes it greater; 0 without an alliance
bool IsInRally(Call& call, std::int64_t uid);            // then he can neither come nor go

// Lets a player into an alliance, or with 0 out of his own, and does all that follows: its members and he himself hear
// of it, the map shows it, and invitations lapse. Who is in it already gets the rank.
enum class Hears { ByPush, ByReply };  // he has asked himself, and the reply tells him of his new alliance
void Membership(Call& call, std::int64_t uid, std::int64_t aid, std::string_view rank = "recruit",
                Hears he = Hears::ByPush);
bool IsOldEnough(Call& call, std::int64_t uid);  // for any alliance, by his commons
// Why a player may not join, as clients have texts for it; empty when he may. Those who are invited may come where
// others have to ask.
std::string_view WhyNotJoin(Call& call, std::int64_t uid, const engine::Json& alliance, bool isInvited);

std::int64_t LeaderOf(Call& call, const engine::Json& alliance);
std::int64_t AllianceByTag(Call& call, std::string_view tag);  // 0 when there is none
std::int64_t PublicAllianceFor(Call& call, std::int64_t uid);  // of his side, where there is room; 0: none

void TellMembers(Call& call, const engine::Json& alliance, std::string_view message, const engine::Json& payload);
void TellMember(Call& call, std::int64_t uid);  // of a change of his name or level, if he is in one
// What others see of it has changed, also on the map.
void TellChange(Call& call, const engine::Json& alliance, std::string_view message = "update");
// What all of them own together. False when there is not so much: then nothing has changed.
bool AddToAlliance(Call& call, const engine::Json& alliance, std::string_view resource, std::int64_t count);
void AddAllianceXP(Call& call, engine::Json alliance, std::int64_t xp);
const AllianceConfig& LevelOf(Call& call, const engine::Json& alliance);
std::vector<World::Entity> HomesOf(Call& call, std::int64_t aid);  // on the map; with 0, those that are free
void GiveHome(Call& call, const World::Entity& home, const engine::Json& alliance);  // to nobody with null
void ShowAlliance(Call& call, WorldShared::EntityData& entity);                      // of its owner, for others to see

// What clients hear. Who is in an alliance is told beside it, except where several are listed.
engine::Json MemberFor(Call& call, std::int64_t uid);
engine::Json MembersFor(Call& call, const engine::Json& alliance);
engine::Json AllianceFor(Call& call, std::int64_t uid, const engine::Json& alliance, bool hasMembers = false);
engine::Json AllianceReplyFor(Call& call, std::int64_t uid);  // with his alliance, if he has one
engine::Json AllianceLogin(Call& call);                       // and with what holds for all alliances

}  // namespace standins
