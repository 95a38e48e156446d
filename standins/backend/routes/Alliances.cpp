/*
 * Keeps alliances in the state in three places that must agree: the alliance's own part, a summary
 * for searches, and a table that maps each member to their alliance. Lookups first create the
 * computer players' alliances if no summaries exist yet. Joining, leaving and changes of rank all
 * go through SetMembership, which calls the private helpers in a fixed order and then lets
 * ChooseLeader fill a gap at the top. Json values act as handles on the stored tree, so setting a
 * field on an alliance obtained here changes the state at once. Entities on the map hold copies of
 * alliance fields and need an explicit update.
 */
#include "standins/backend/routes/Alliances.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"
#include "client/rules/Factions.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerActivity.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/FriendlyBattles.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/Invites.h"
#include "standins/backend/routes/Logs.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/Sites.h"
#include "standins/backend/routes/Stats.h"
#include "standins/backend/routes/Stores.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using WorldShared::EntityData;
using WorldShared::EntityType;

// Parts of the world's state: "alliances" holds a summary of each alliance, for searches, and "members" the alliance of
// each member.
constexpr std::string_view kSummaries = "alliances", kMembers = "members";
constexpr std::int64_t kInitialRunTokens = 100;  // an alliance's initial tokens for runs on the islands
// The lowest alliance id. It does not fit into 32 bits, so alliance ids have to stay std::int64_t
// everywhere.
constexpr std::int64_t kFirstAid = 20'000'000'001;

std::string AlliancePart(std::int64_t aid) { return fmt::format("alliance-{}", aid); }

const Json& RankOf(Call& call, std::string_view rank) {
  return call.Get<ComputerPlayers>().data["config"]["ranks"][rank];
}

bool HasEntitlement(const Json& rank, std::string_view right) {
  return std::ranges::any_of(rank["entitlements"].Items(), [&](const Json& each) { return each.Text() == right; });
}

// Level ids are text in the configuration; one that is not a number counts as level 1.
std::int32_t LevelNumberOf(const AllianceConfig& level) { return engine::TextToInteger(level.id).value_or(1); }

// Updates the alliance's summary, which searches read.
void UpdateSummary(Call& call, const Json& alliance) {
  // The summary is a snapshot, so it must be rebuilt after each change of the members, the level
  // or the copied fields. With a maximum of 50, the alliance is full from the 50th member on.
  Json summary = Json::Table(
      {{"isFull", alliance["members"].Size() >= static_cast<std::size_t>(LevelConfigOf(alliance).maxMembers)}});
  for (const char* name : {"name", "tag", "faction", "pubType"}) summary.Set(name, alliance[name]);
  call.state[kSummaries].Set(KeyOf(Aid(alliance)), summary);
}

// ---- Alliances of the computer players

void CreateComputerAlliance(Call& call, std::string_view tag, const Json& config) {
  // An alliance stores XP but no level, so the configured level is turned into the XP at which it
  // begins, the allianceXP of the level before. Level 5 gets the allianceXP of level 4; level 1
  // has no predecessor and starts at 0.
  const int level = Dot::Integer("level", config);
  const std::int64_t xp = level > 1 ? WorldRulesFacade::Instance().GetAllianceConfigForLevel(level - 1)->allianceXP : 0;
  Json alliance = Json::Table({{"tag", tag}, {"res", Json::Table({{"xp", Json::Table({{"v", xp}})}})}});
  for (const char* name : {"name", "faction", "pubType", "msg", "lang"}) alliance.Set(name, config[name]);
  if (config["declines"].Bool()) alliance.Set("declines", /*value=*/true);
  alliance.Set("data", Json::Table({{"badge", config["badge"]}}));
  if (config.Has("minScore")) {
    // The path is looked up by HasEnoughRenown in a table whose only root is "gamestats", so it
    // has to begin with that name.
    alliance.Set("mjr", Json::List({Json::Table({{"path", "gamestats.pcs"}, {"val", config["minScore"]}})}));
  }
  alliance = AddAlliance(call, alliance);
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) {
    if (computerPlayer.alliance != tag) continue;
    // Derives a plausible joining time from the rank: a rank of value 4 gives 10 - 4 = 6 weeks, so
    // 42 days ago, and one of value 1 gives 9 weeks.
    const std::int64_t weeks = 10 - RankOf(call, computerPlayer.rank)["value"].Integer();
    const std::int64_t joinedAt = call.Now() - weeks * 7 * Hux::Time::kSecondsPerDay;
    // Members are written directly instead of through AddMember, which would send pushes, chat
    // reports and the mail for a first alliance. Both this table and the one by member have to be
    // set, because AllianceOf starts from the latter.
    FindOrAddTable(alliance, "members")
        .Set(KeyOf(computerPlayer.uid), Json::Table({{"rank", computerPlayer.rank}, {"joined", joinedAt}}));
    call.state[kMembers].Set(KeyOf(computerPlayer.uid), Aid(alliance));
  }
  // Has to follow the loop, because the summary counts the members.
  UpdateSummary(call, alliance);
}

// Accepts a null alliance, which clears the fields. The level needs its own check: a null alliance
// would otherwise be looked up by its XP like a real one, and the entity would show a level
// without having an alliance.
void SetAllianceFields(EntityData& entity, const Json& alliance) {
  entity.aid = Aid(alliance);
  entity.allianceTag = alliance["tag"].Text();
  entity.allianceBadge = Dot::Integer("data.badge", alliance);
  entity.allianceLevel = alliance.IsNull() ? 0 : LevelNumberOf(LevelConfigOf(alliance));
}

void UpdateAllianceOnMap(Call& call, std::int64_t uid) {
  World& world = World::Of(call, call.players.Find(uid));
  std::vector<World::Entity> entities;
  world.Context().continent().GetEntitiesByUID(uid, entities);
  for (const World::Entity& entity : entities) {
    // Entities are not changed in place: a changed copy replaces the old one through Put.
    EntityData changedEntity = *entity;
    UpdateAllianceFields(call, changedEntity);
    world.Put(call, changedEntity);
  }
}

// Hands everything on the map that the alliance itself owns to `owner`. The id is passed
// separately because `owner` is null when an alliance is dissolved, while its homes and sites must
// still be found by the old id. Entities of single members are left to UpdateAllianceOnMap.
void SetHomeOwners(Call& call, std::int64_t aid, const Json& owner) {
  for (const World::Entity& home : AllianceHomesOf(call, aid)) SetOwningAlliance(call, home, owner);
  // A copy, because the loop changes the list.
  const auto entities = World::OfContinent(call).Context().continent().GetEntitiesByAID(aid);
  for (const World::Entity& entity : entities) {
    if (WorldShared::EntityUtils::IsSite(*entity)) SetOwningAlliance(call, entity, owner);
  }
}

void EnsureAlliancesExist(Call& call) {
  // The summaries double as the sign that the alliances were created. This also ends the
  // recursion: UpdateAllianceOnMap below calls AllianceOf, which calls this function again, and by
  // then the first loop has written summaries.
  if (call.state.Has(kSummaries)) return;
  const Json& alliances = call.Get<ComputerPlayers>().data["alliances"];
  for (const auto& [tag, alliance] : alliances.Members()) CreateComputerAlliance(call, tag, alliance);
  // A separate loop, so that all alliances and memberships exist before any entity is updated from
  // them.
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) {
    if (!computerPlayer.alliance.empty()) UpdateAllianceOnMap(call, computerPlayer.uid);
  }
}

// ---- Membership

void SetRank(Call& call, Json alliance, std::int64_t uid, std::string_view rank) {
  Json member = alliance["members"][KeyOf(uid)];
  const auto value = [&](std::string_view of) { return RankOf(call, of)["value"].Integer(); };
  const std::int64_t before = value(member["rank"].Text());
  const std::int64_t after = value(rank);
  if (before == after) return;
  // Stored before the notification, because MemberData reads the rank back from the state.
  member.Set("rank", rank);
  NotifyMembers(call, alliance, after > before ? "promote" : "demote",
                Json::Table({{"member", MemberData(call, uid)}}));
  call.Get<ChatRooms>().Report(call, Aid(alliance), uid, after > before ? "alliance-promote" : "alliance-demote");
  SendOpenJoinRequests(call, uid);
}

// Returns the name of the rank with the highest value under `below`, or an empty name if no
// positive value qualifies. With ranks of 1, 3 and 5, a limit of 5 gives the rank of value 3, and
// INT64_MAX gives the one of value 5. The view points into the configuration.
std::string_view HighestRank(Call& call, std::int64_t below) {
  std::string_view highest;
  std::int64_t highestValue = 0;
  for (const auto& [name, rank] : call.Get<ComputerPlayers>().data["config"]["ranks"].Members()) {
    if (const std::int64_t value = rank["value"].Integer(); value < below && value > highestValue) {
      highestValue = value;
      highest = name;
    }
  }
  return highest;
}

// Moves the current leader down by one rank to make room for `next`. If `next` already leads,
// nothing happens; otherwise the same player would be demoted and then promoted again, with
// messages for both.
void DemotePreviousLeader(Call& call, const Json& alliance, std::int64_t next) {
  const std::int64_t leader = LeaderOf(call, alliance);
  if (leader != 0 && leader != next) SetRank(call, alliance, leader, HighestRank(call, RankValueOf(call, leader)));
}

// Removes a player from their alliance, and the alliance if nobody is left. A player who was kicked is already in
// `kickedMembers`, and needs an invitation to come back.
void RemoveMember(Call& call, std::int64_t uid, Json alliance) {
  const std::string key = KeyOf(uid);
  const bool isKicked = alliance["kickedMembers"].Has(key);
  // From here to the notification the player is still a member. MemberData needs the membership
  // for the rank and times, and the leaver is among the recipients of the message only as long as
  // they are on the list.
  GiveRewardsBeforeLeaving(call, uid);
  if (IsHumanPlayer(uid)) {
    // A kick is requested by somebody else, but the claim takes no player and works for the one
    // the call acts for, so the leaver takes that role until the end of this block.
    const ActingFor leaver(call, call.players.Find(uid));
    ClaimLogRewards(call, "reward");  // the gifts of the alliance, which the client shows only to members
  }
  RemoveInvitesOf(call, uid);
  WithdrawChallenge(call, uid);
  RecallDefenders(call, uid);
  NotifyMembers(call, alliance, isKicked ? "kick" : "leave",
                Json::Table({{"aid", Aid(alliance)}, {"member", MemberData(call, uid)}}));
  FindOrAddTable(alliance, "members").Remove(key);
  call.state[kMembers].Remove(key);
  if (alliance["members"].Size() > 0) {
    call.Get<ChatRooms>().Report(call, Aid(alliance), uid, isKicked ? "alliance-kick" : "alliance-leave");
    // The leaver may have been the leader. The entry must be gone by now, or the same player could
    // be chosen again.
    ChooseLeader(call, alliance);
    return UpdateSummary(call, alliance);
  }
  // Nobody is left, so everything stored under the id is removed. The id is saved first, and the
  // alliance's own part is cleared last.
  const std::int64_t aid = Aid(alliance);
  SetHomeOwners(call, aid, {});
  RemoveRuns(call, aid);
  ChatRooms::RemoveRooms(call, std::to_string(aid));
  call.state[kSummaries].Remove(KeyOf(aid));
  call.state[fmt::format("marks-{}", aid)] = {};
  call.state[AlliancePart(aid)] = {};
}

void AddMember(Call& call, std::int64_t uid, Json alliance, std::string_view rank, Notify notify) {
  const std::string key = KeyOf(uid);
  RemoveInvitesOf(call, uid);
  // Joining lifts an earlier ban. Without this, RemoveMember would later report an ordinary
  // departure as a kick, since it tells the two apart by this table.
  FindOrAddTable(alliance, "kickedMembers").Remove(key);
  FindOrAddTable(alliance, "members")
      .Set(key, Json::Table({{"rank", rank}, {"joined", call.Now()}, {"active", call.Now()}}));
  call.state[kMembers].Set(key, Aid(alliance));
  UpdateSummary(call, alliance);
  const Json member = Json::Table({{"member", MemberData(call, uid)}});
  for (const std::int64_t other : MembersOf(call, Aid(alliance))) {
    // The others only need the new member's data, while the new member gets the whole alliance
    // below. Each push has its own copy of the tree.
    if (other != uid) call.Push(other, "AlliancesManager", "join", member.DeepCopy());
  }
  // Built after the member was stored, so the player finds themselves in the list.
  if (notify == Notify::ByPush) call.Push(uid, "AlliancesManager", "local-join", AllianceReplyData(call, uid));
  call.Get<ChatRooms>().Report(call, Aid(alliance), uid, "alliance-join");
  SendOpenHelpRequests(call, uid);
  // The rest concerns people only; computer players need no welcome, event refresh or mail.
  if (!IsHumanPlayer(uid)) return;
  if (call.backend.IsConnected(uid)) ScheduleMemberActivity(call, alliance);
  // Players who begin with a higher rank have long been members.
  if (rank == "recruit") ScheduleAnswer(call, uid, fmt::format("{}{}", Aid(alliance), ChatRooms::kPostfix), "welcome");
  Json player = call.players.Find(uid);
  // The alliance may bring another event. Players without a session get it at login.
  if (player.Has("session")) call.Push(uid, "EventsManager", "refresh", Json::Table());
  // The flag belongs to the player, not to the membership, so the gift comes once even if they
  // leave and join again.
  if (player["hasJoined"].Bool()) return;
  player.Set("hasJoined", /*value=*/true);
  const auto goods = engine::ReadRecord<std::vector<RedeemerObject>>(
      call.Get<ComputerPlayers>().data["set"]["firstJoinReward"]["redeemers"]);
  SendMail(call, uid,
           Json::Table({{"mtype", "alliance_joinrewards"},
                        {"subject", "ID_MAIL_FIRST_ALLIANCE_SUBJECT"},
                        {"title", "ID_MAIL_FIRST_ALLIANCE_SUBJECT"},
                        {"body", "ID_MAIL_FIRST_ALLIANCE_BODY"},
                        {"gift", Json::List({RedeemerObject::ToRedeemerString(goods)})}}));
}

}  // namespace

std::int64_t Aid(const Json& alliance) { return alliance["uid"].Integer(); }

Json FindAlliance(Call& call, std::int64_t aid) {
  EnsureAlliancesExist(call);
  if (!call.state.Has(AlliancePart(aid))) return {};
  const Json alliance = call.state[AlliancePart(aid)];
  // Adds the tokens on first access, whichever way the alliance was created. The test is for the
  // entry and not for its amount, so a balance that was spent down to 0 is not filled up again.
  if (!alliance["res"].Has(kRunCurrency)) {
    FindOrAddTable(alliance, fmt::format("res.{}", kRunCurrency)).Set("v", kInitialRunTokens);
  }
  return alliance;
}

Json AllianceOf(Call& call, std::int64_t uid) {
  EnsureAlliancesExist(call);
  return FindAlliance(call, call.state[kMembers][KeyOf(uid)].Integer());
}

std::int64_t OwnAid(Call& call) { return Aid(AllianceOf(call, call.Uid())); }

// The first alliance gets 20000000001 and leaves 20000000002 as the next number. The number only
// grows, so the id of a dissolved alliance is not given out again. No summary is written here:
// searches find the alliance once AddMember or another caller of UpdateSummary has run.
Json AddAlliance(Call& call, Json alliance) {
  std::int64_t aid = std::max(kFirstAid, call.state["next-alliance"]["aid"].Integer());
  while (call.state.Has(AlliancePart(aid))) ++aid;  // in case the saved number is damaged
  call.state["next-alliance"].Set("aid", aid + 1);
  alliance.Set("uid", aid);
  alliance.Set("cid", World::kContinent);
  alliance.Set("time_join", call.Now());
  call.state[AlliancePart(aid)] = alliance;
  return alliance;
}

bool HasRight(Call& call, std::int64_t uid, std::string_view right) {
  const Json alliance = AllianceOf(call, uid);
  return HasEntitlement(RankOf(call, alliance["members"][KeyOf(uid)]["rank"].Text()), right);
}

void NotifyOfMemberChange(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  if (!alliance.IsNull()) {
    NotifyMembers(call, alliance, "member-updated", Json::Table({{"member", MemberData(call, uid)}}));
  }
}

std::int32_t RankValueOf(Call& call, std::int64_t uid) {
  const std::string rank = Dot::String(fmt::format("members.{}.rank", uid), AllianceOf(call, uid));
  return Dot::Integer("value", RankOf(call, rank));
}

bool IsInRally(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  return !alliance.IsNull() &&
         WorldShared::RallyUtils::IsUserInAnyNonBaseGroup(World::OfContinent(call).Context(), uid, Aid(alliance));
}

// Nothing stores who leads: the leader is the first member whose rank has the "ownership" right,
// and 0 means that there is none.
std::int64_t LeaderOf(Call& call, const Json& alliance) {
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) {
    if (HasRight(call, uid, "ownership")) return uid;
  }
  return 0;
}

void SetMembership(Call& call, std::int64_t uid, std::int64_t aid, std::string_view rank, Notify notify) {
  const Json oldAlliance = AllianceOf(call, uid);
  const Json newAlliance = FindAlliance(call, aid);
  // The old leader steps down before the new one takes the rank, so that the alliance does not
  // have two owners, of which LeaderOf would see just the first.
  if (!newAlliance.IsNull() && HasEntitlement(RankOf(call, rank), "ownership")) {
    DemotePreviousLeader(call, newAlliance, uid);
  }
  // Compares identity, not content: both handles lead to the same stored alliance if the player
  // stays where they are.
  if (!oldAlliance.IsNull() && oldAlliance.IsSameTree(newAlliance)) {
    SetRank(call, newAlliance, uid, rank);
  } else {
    // Has to be worked out before RemoveMember, which deletes the old alliance if this was its
    // last member.
    const bool changesStores =
        CountExtraStoreItems(call, Aid(oldAlliance)) != CountExtraStoreItems(call, Aid(newAlliance));
    if (!oldAlliance.IsNull()) RemoveMember(call, uid, oldAlliance);
    if (!newAlliance.IsNull()) AddMember(call, uid, newAlliance, rank, notify);
    NotifyOfFriendlyBattles(call, uid);
    // Runs after both steps, so a player who moves from one alliance to another has their entities
    // updated once, with the final alliance.
    UpdateAllianceOnMap(call, uid);
    if (changesStores) SendSiteStores(call, uid);
  }
  // Also covers a leader who was just given a lower rank. RemoveMember has already done this for
  // the old alliance.
  if (!newAlliance.IsNull()) ChooseLeader(call, newAlliance);
  call.Get<ChatRooms>().RemoveFromOldRooms(call, uid);
}

void ChooseLeader(Call& call, const Json& alliance) {
  const std::vector<std::int64_t> members = MembersOf(call, Aid(alliance));
  if (members.empty()) return;
  // Pairs compare their first part first, so a human recruit of value 1 beats a computer player of
  // value 5; rank only decides within each group. On a tie, max_element returns the earliest in
  // the list.
  const auto next = std::ranges::max_element(
      members, {}, [&](std::int64_t uid) { return std::pair(IsHumanPlayer(uid), RankValueOf(call, uid)); });
  const std::int64_t leader = LeaderOf(call, alliance);
  const Json& computerAlliances = call.Get<ComputerPlayers>().data["alliances"];
  // An alliance counts as founded by players if no configured alliance has its id.
  const bool isByPlayers = std::ranges::none_of(computerAlliances.Members(), [&](const Json::Member& each) {
    return each.value["aid"].Integer() == Aid(alliance);
  });
  // An existing leader stays if they are human, if no human could take over, or if the alliance
  // comes from the configuration. What remains is an alliance without a leader, or a computer
  // player leading a founded alliance that now has a human member.
  if (leader != 0 && (IsHumanPlayer(leader) || !IsHumanPlayer(*next) || !isByPlayers)) return;
  DemotePreviousLeader(call, alliance, *next);
  SetRank(call, alliance, *next, HighestRank(call, INT64_MAX));
}

bool HasCommonsForAlliance(Call& call, std::int64_t uid) {
  return StatsOf(call, uid)["lvl"].Integer() >=
         BalanceDataFacade::Instance().Section(&BalanceData::alliance).MinSHLvlToJoin;
}

bool HasEnoughRenown(Call& call, std::int64_t uid, const Json& alliance) {
  const Json playerStats = Json::Table({{"gamestats", StatsOf(call, uid)}});
  // Every requirement has to be met, and meeting it exactly is enough: a "val" of 5000 admits 5000
  // but not 4999. An alliance without requirements admits everybody.
  return std::ranges::all_of(alliance["mjr"].Items(), [&](const Json& requirement) {
    return Dot::Long(requirement["path"].Text(), playerStats) >= Dot::Long("val", requirement);
  });
}

// The first reason that applies is returned, so the order decides what the player reads: a member
// of a full alliance gets "full", not "no_right". An invitation lifts the ban, the closed type and
// the renown requirement, but not the faction, the size, the level of the commons or a current
// rally.
std::string_view WhyNotJoin(Call& call, std::int64_t uid, const Json& alliance, bool isInvited) {
  if (alliance.IsNull()) return "no_member";
  const Json& type = call.Get<ComputerPlayers>().data["config"]["pubTypes"][alliance["pubType"].Text()];
  if (FactionOf(call, uid) != alliance["faction"].Text()) return "faction";
  if (!isInvited && alliance["kickedMembers"].Has(KeyOf(uid))) return "banned";
  if (!isInvited && !type["pub"].Bool()) return "closed";
  if (alliance["members"].Size() >= static_cast<std::size_t>(LevelConfigOf(alliance).maxMembers)) return "full";
  if (alliance["members"].Has(KeyOf(uid))) return "no_right";
  if (!HasCommonsForAlliance(call, uid)) return "low_score";
  if (!isInvited && !HasEnoughRenown(call, uid, alliance)) return "low_score";
  return IsInRally(call, uid) ? "in_rally" : "";
}

std::int64_t FindAllianceIdByTag(Call& call, std::string_view tag) {
  EnsureAlliancesExist(call);
  for (const auto& [aid, summary] : call.state[kSummaries].Members()) {
    if (summary["tag"].Text() == tag) return IdOf(aid);
  }
  return 0;
}

// Takes the first match and checks only what the summary holds. Bans, renown and the level of the
// commons are not considered, so WhyNotJoin can still refuse the result.
std::int64_t FindOpenAllianceId(Call& call, std::int64_t uid) {
  EnsureAlliancesExist(call);
  for (const auto& [aid, summary] : call.state[kSummaries].Members()) {
    const bool isOpen = summary["pubType"].Text() == "o" && !summary["isFull"].Bool();
    if (isOpen && summary["faction"].Text() == FactionOf(call, uid)) return IdOf(aid);
  }
  return 0;
}

void NotifyMembers(Call& call, const Json& alliance, std::string_view message, const Json& payload) {
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) {
    // One payload serves all members, so each push gets a separate copy.
    call.Push(uid, "AlliancesManager", message, payload.DeepCopy());
  }
}

void NotifyOfAllianceChange(Call& call, const Json& alliance, std::string_view message) {
  UpdateSummary(call, alliance);
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) {
    // Built for each member separately, because the text of the message, the language and the ban
    // flag depend on who reads it.
    call.Push(uid, "AlliancesManager", message, Json::Table({{"alliance", AllianceData(call, uid, alliance)}}));
    UpdateAllianceOnMap(call, uid);
  }
  SetHomeOwners(call, Aid(alliance), alliance);
}

bool AddAllianceResource(Call& call, const Json& alliance, std::string_view resource, std::int64_t count) {
  Json balance = FindOrAddTable(alliance, fmt::format("res.{}", resource));
  // With a balance of 100, a count of -100 is accepted and leaves 0, while -101 is refused. A
  // resource the alliance never had counts as 0.
  if (balance["v"].Integer() + count < 0) return false;
  balance.Set("v", balance["v"].Integer() + count);
  // Sends the new total, not the difference.
  NotifyMembers(call, alliance, "update_a", Json::Table({{"resource", resource}, {"balance", balance["v"]}}));
  return true;
}

void AddAllianceXP(Call& call, Json alliance, std::int64_t xp) {
  // Copies the id before the XP changes, because the level is derived from the XP and the old one
  // cannot be looked up afterwards.
  const std::string before = LevelConfigOf(alliance).id;
  AddAllianceResource(call, alliance, "xp", xp);
  const AllianceConfig& level = LevelConfigOf(alliance);
  if (level.id == before) return;
  NotifyOfAllianceChange(call, alliance, "level-up");
  const bool isKovant = Factions::IsKovant(alliance["faction"].Text());
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) {
    const Json player = call.players.Find(uid);
    if (player.IsNull() || !IsHumanPlayer(uid)) continue;
    Json paid = FindOrAddTable(player, "allianceLevelsPaid");  // each level pays a player once, in whichever alliance
    if (paid.Has(level.id)) continue;
    paid.Set(level.id, /*value=*/true);
    // The reward is that of the level reached, even if the XP passed several levels at once. It
    // waits in the player's log as an entry of type "reward", the type that RemoveMember claims
    // for a human who leaves.
    AddToLog(call, uid,
             Json::Table({{"type", "reward"},
                          {"rewards", engine::WriteRecord(isKovant ? level.kovantRedeemers : level.tehlaniRedeemers)},
                          {"rewardData", Json::Table({{"rewardSource", "allianceLevelUp"},
                                                      {"aid", Aid(alliance)},
                                                      {"level", LevelNumberOf(level)},
                                                      {"claimed", false}})}}));
  }
}

// The single source of an alliance's level. It is calculated from the XP on each call, so there is
// no stored level that could disagree.
const AllianceConfig& LevelConfigOf(const Json& alliance) {
  return *WorldRulesFacade::Instance().GetAllianceConfigForXP(Dot::Integer("res.xp.v", alliance));
}

// Looks through all entities of the continent and returns a list of its own, so callers can put
// changed homes back on the map while they go through it.
std::vector<World::Entity> AllianceHomesOf(Call& call, std::int64_t aid) {
  std::vector<World::Entity> homes;
  for (const World::Entity& entity : World::OfContinent(call).Context().continent().GetAllEntities()) {
    if (entity->type == EntityType::AllianceHome && entity->aid == aid) homes.push_back(entity);
  }
  return homes;
}

void SetOwningAlliance(Call& call, const World::Entity& home, const Json& alliance) {
  using WorldShared::EntityFaction;
  EntityData changedHome = *home;
  // A null alliance resets the owner's fields here, and the faction below falls back to Neutral.
  SetAllianceFields(changedHome, alliance);
  // Rallies against a site are named after its owner.
  if (WorldShared::EntityUtils::IsSite(changedHome)) changedHome.playerName = alliance["name"].Text();
  changedHome.faction = engine::ParseEnum<EntityFaction>(alliance["faction"].Text()).value_or(EntityFaction::Neutral);
  World::OfContinent(call).Put(call, changedHome);
}

// Follows the player who owns the entity, unlike SetOwningAlliance, where the alliance itself is
// the owner.
void UpdateAllianceFields(Call& call, EntityData& entity) { SetAllianceFields(entity, AllianceOf(call, entity.uid)); }

// ---- Data for clients

Json MemberData(Call& call, std::int64_t uid) {
  const Json membership = AllianceOf(call, uid)["members"][KeyOf(uid)];
  std::int64_t active = membership["active"].Integer();
  // Computer players seem active within the last day, even if they have done nothing.
  if (!IsHumanPlayer(uid)) active = std::max(active, call.Now() - Hux::Time::kSecondsPerHour * (1 + uid % 20));
  return Json::Table({{"uid", uid},
                      {"name", NameOf(call, uid)},
                      {"rank", membership["rank"]},
                      {"time_join", membership["joined"]},
                      {"login_time_last", active},
                      {"time_last_active", active},
                      {"dr_ts", call.players.Find(uid)["mayAskForItem"].Integer()},
                      {"stats", StatsOf(call, uid)}});
}

Json MembersData(Call& call, const Json& alliance) {
  Json members = Json::List();
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) members.Append(MemberData(call, uid));
  return members;
}

Json AllianceData(Call& call, std::int64_t uid, const Json& alliance, bool hasMembers) {
  Json reply = Json::Table({{"count", alliance["members"].Size()}});
  for (const auto& [name, value] : alliance.Members()) {
    // Leaves out the fields that are only for the backend; members are added below if wanted. The
    // deep copy matters because the reply is changed afterwards: setting "elderspires" in a shared
    // "data" table would write it into the stored alliance.
    if (name != "members" && name != "invites" && name != "declines" && name != "declinedAt")
      reply.Set(name, value.DeepCopy());
  }
  const std::string lang = Dot::String("lang", call.players.Find(uid));
  // Replaces the copied message by its text for the reader's language.
  reply.Set("msg", call.Get<ComputerPlayers>().TextFor(lang, alliance["msg"].Text()));
  // An alliance of computer players speaks the language of each player.
  if (alliance["lang"].Text().empty()) reply.Set("lang", lang);
  Json homes = Json::List();
  for (const World::Entity& home : AllianceHomesOf(call, Aid(alliance))) homes.Append(home->eid);
  FindOrAddTable(reply, "data").Set("elderspires", homes);
  reply.Set("isUserBanned", alliance["kickedMembers"].Has(KeyOf(uid)));
  if (hasMembers) reply.Set("members", MembersData(call, alliance));
  return reply;
}

// Puts the alliance and its members side by side under their own names. Without an alliance, the
// reply holds just the refresh interval.
Json AllianceReplyData(Call& call, std::int64_t uid) {
  constexpr int kRefreshSeconds = 300;  // minimum seconds between two refreshes by a screen
  Json reply = Json::Table({{"amri", kRefreshSeconds}});
  const Json alliance = AllianceOf(call, uid);
  if (alliance.IsNull()) return reply;
  reply.Set("alliance", AllianceData(call, uid, alliance));
  reply.Set("members", MembersData(call, alliance));
  return reply;
}

Json AllianceLoginData(Call& call) {
  const Json alliance = AllianceOf(call, call.Uid());
  // Here the alliance's fields form the top level of the reply, with the members among them,
  // instead of being nested under "alliance".
  Json reply = alliance.IsNull() ? Json::Table() : AllianceData(call, call.Uid(), alliance, /*hasMembers=*/true);
  // Sent to players without an alliance too.
  for (const char* name : {"config", "set"}) reply.Set(name, call.Get<ComputerPlayers>().data[name]);
  return reply;
}

}  // namespace standins
