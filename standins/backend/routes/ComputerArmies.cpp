#include "standins/backend/routes/ComputerArmies.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "client/rules/data/GameData.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Find.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/FriendlyBattles.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/Sieges.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::HexUtils;
using WorldShared::RallyUtils;
using Outcome = WorldShared::EntityEnteredHexOutcome;

constexpr double kRallyJoinDelaySeconds[] = {5, 20}, kReinforceDelaySeconds = 15;
// Seconds until a computer player first tries to join a rally without members, and between further attempts.
constexpr double kFirstRescueSeconds = 40, kNextRescueSeconds = 20;
// Time from the start of a rally during which computer players keep places free for friends. The shortest rally gathers
// for five minutes, so they can still join afterwards.
constexpr std::int64_t kReservedForFriendsMS = 90'000;
// Seconds until computer players who help to defend a base go home, and between further attempts while it is attacked.
constexpr double kHelpSeconds = 3'600, kMoreHelpSeconds = 600;

World::Entity HomeBaseOf(Call& call, std::int64_t uid) {
  return WorldShared::EntityUtils::GetHomeBase(World::Of(call).Context(), uid);
}

Json MarchRequestTo(HexPos pos) { return Json::Table({{"dest_q", pos.q}, {"dest_r", pos.r}}); }

// Gives a computer player a base beside the member of their alliance who lives closest to `near`. Returns false if the
// map is full, or if `maxHomes` members already have a base; this limit keeps them from filling the map.
bool AddBaseNearAllies(Call& call, const ComputerPlayer& computerPlayer, HexPos near, std::size_t maxHomes = 8) {
  std::vector<HexPos> homes;
  for (const std::int64_t other : MembersOf(call, Aid(AllianceOf(call, computerPlayer.uid)))) {
    if (const World::Entity home = HomeBaseOf(call, other)) homes.push_back(home->pos.next);
  }
  if (homes.size() >= maxHomes) return false;
  const auto distance = [&](HexPos pos) { return HexUtils::GetHexDistance(pos, near); };
  return AddComputerBase(call, computerPlayer, homes.empty() ? near : *std::ranges::min_element(homes, {}, distance)) !=
         nullptr;
}

// Adds a free army of the player to the request. Returns why there is none; empty on success.
std::string AddFreeArmy(Call& call, HexPos near, Json request) {
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(call.Uid());
  if (!computerPlayer) return "the player is not a computer player";
  if (!OwnBase(call) && !AddBaseNearAllies(call, *computerPlayer, near))
    return "the player has no base, and gets none now";
  const auto& commanders = call.player["account"]["commanders"].Items();
  const Json* freeCommander = engine::FindIf(commanders, [&](const Json& commander) {
    return commander["health"].Number() > 0 && !ArmyLedBy(call, commander["commanderId"].Text());
  });
  if (!freeCommander) return "no army of the player is free";
  request.Set("commanderId", (*freeCommander)["commanderId"]);
  request.Set("armyId", "0");
  return "";
}

std::string SendArmyRequest(Call& call, std::int64_t uid, HexPos near, const char* route, Json request) {
  const ActingFor acting(call, FindOrCreatePlayer(call, uid));
  const std::string refusal = AddFreeArmy(call, near, request);
  if (!refusal.empty()) return refusal;
  constexpr int kEnough = 10;
  for (const char* cost : {"pve", "rally"}) {  // makes sure that their stamina suffices
    FindOrAddTable(call.player, std::string("account.res.") + cost).Set("v", kEnough);
  }
  const Json previousData = std::exchange(call.data, request);
  Routes::Find(route)->handler(call);
  call.data = previousData;
  return std::string(call.result["err"].Text());
}

std::string SendJoinRequest(Call& call, std::int64_t uid, const EntityData& leader) {
  Json request = MarchRequestTo(leader.pos.next);
  request.Set("isJoiningRally", /*value=*/true);
  request.Set("rallyLeaderEid", leader.eid);
  return SendArmyRequest(call, uid, leader.pos.next, "POST /world/assembleAndSendArmy/*", request);
}

std::string SendReinforceRequest(Call& call, std::int64_t uid, const EntityData& base) {
  return SendArmyRequest(call, uid, base.pos.next, "POST /world/assembleAndSendArmy/*", MarchRequestTo(base.pos.next));
}

std::string SendRallyRequest(Call& call, std::int64_t uid, HexPos near, HexPos to) {
  return SendArmyRequest(call, uid, near, "POST /rally/assembleAndStart/*",
                         Json::Table({{"q", to.q}, {"r", to.r}, {"i", 0}}));
}

// Sends the nearest member who has a free army. If nobody nearby has one, a member without a base settles there first.
// Returns false if nobody can go.
bool SendNearestMember(Call& call, const World::Entity& to,
                       std::string (*send)(Call&, std::int64_t, const EntityData&)) {
  constexpr int kDistanceWithoutBase = 20;
  std::vector<std::pair<int, std::int64_t>> members;
  for (const std::int64_t uid : MembersOf(call, to->aid)) {
    if (uid == to->uid || !call.Get<ComputerPlayers>().Find(uid)) continue;
    const World::Entity home = HomeBaseOf(call, uid);
    members.emplace_back(home ? HexUtils::GetHexDistance(home->pos.next, to->pos.next) : kDistanceWithoutBase, uid);
  }
  std::ranges::stable_sort(members, {}, &std::pair<int, std::int64_t>::first);
  for (const auto& [distance, uid] : members) {
    if (send(call, uid, *to).empty()) return true;
  }
  return false;
}

// Returns the gathering rally that the event is about; null if it has left or was canceled.
World::Entity FindRallyOfEvent(Call& call) {
  const World::Entity leader = World::Of(call).FindEntity(call.data["eid"].Text());
  const bool isSame =
      leader && RallyUtils::IsGathering(*leader) && leader->groupData->groupId == call.data["group"].Text();
  return isSame ? leader : nullptr;
}

// Returns how many armies can still join a gathering rally. Those on their way already have a place.
std::ptrdiff_t CountFreePlaces(Call& call, const EntityData& leader) {
  const WorldShared::GroupData& group = *leader.groupData;
  return group.maxParticipants - std::ssize(group.participants) -
         std::ssize(RallyUtils::GetEnrouteEntities(World::Of(call).Context(), leader));
}

// Returns when computer players may take the free places of a rally, in ms: at first, they leave them to allies who are
// online and have not set out yet.
std::int64_t ReservedUntilMS(Call& call, const EntityData& leader) {
  const auto isExpected = [&](std::int64_t uid) {
    return !RallyUtils::IsUserInvolvedOrEnrouteTo(World::Of(call).Context(), leader, uid);
  };
  const bool isRoomForAll =
      CountFreePlaces(call, leader) > std::ranges::count_if(OnlineAllies(call, leader.uid), isExpected);
  return isRoomForAll ? 0 : leader.groupData->participants.front().stateTS + kReservedForFriendsMS;
}

void SendMemberToRally(Call& call) {
  const World::Entity leader = FindRallyOfEvent(call);
  if (!leader) return;
  if (const std::int64_t reservedUntil = ReservedUntilMS(call, *leader); call.NowMS() < reservedUntil) {
    call.AtMS(reservedUntil, SendMemberToRally, call.data);
  } else if (CountFreePlaces(call, *leader) > 0) {
    SendNearestMember(call, leader, SendJoinRequest);
  }
}

// Makes sure that somebody joins a player's rally, because it can't leave with its leader alone. While nobody has
// joined or is on the way, asks the members repeatedly, because their armies may be out. If all are out, another member
// settles nearby.
void EnsureRallyHasMembers(Call& call) {
  const World::Entity leader = FindRallyOfEvent(call);
  if (!leader || leader->groupData->participants.size() > 1) return;
  const bool isAnybodyComing = !RallyUtils::GetEnrouteEntities(World::Of(call).Context(), *leader).empty();
  const bool isReserved = call.NowMS() < ReservedUntilMS(call, *leader);
  if (!isAnybodyComing && !isReserved && !SendNearestMember(call, leader, SendJoinRequest)) {
    for (const std::int64_t uid : MembersOf(call, leader->aid)) {
      const ComputerPlayer* computerPlayer = HomeBaseOf(call, uid) ? nullptr : call.Get<ComputerPlayers>().Find(uid);
      if (!computerPlayer || !AddBaseNearAllies(call, *computerPlayer, leader->pos.next, SIZE_MAX)) continue;
      if (!SendJoinRequest(call, uid, *leader).empty()) return;  // the others would be refused as well
      break;
    }
  }
  call.Later(kNextRescueSeconds, EnsureRallyHasMembers, call.data);
}

// Sends home the computer players who defend a base, so that they are free again. Waits until no attack is left.
void SendHelpersHome(Call& call) {
  const World::Entity base = World::Of(call).FindEntity(call.data["eid"].Text());
  if (!base || !RallyUtils::HasGroup(*base)) return;
  if (!base->incomingRallies.empty() || base->groupData->state == WorldShared::GroupState::Fighting) {
    call.LaterFromNow(kMoreHelpSeconds, SendHelpersHome, call.data);
    return;
  }
  for (const World::Entity& army : OtherArmiesOf(call, *base)) {
    if (!IsHumanPlayer(army->uid)) SendHome(call, *army);
  }
}

void SendMemberToReinforce(Call& call) {
  const World::Entity base = World::Of(call).FindEntity(call.data["eid"].Text());
  const bool isAttacked = base && !base->incomingRallies.empty();
  if (isAttacked && SendNearestMember(call, base, SendReinforceRequest))
    call.Later(kHelpSeconds, SendHelpersHome, call.data);
}

// Begins the attack of a raider, or sends the raider home: by now, the base may have moved or have a shield, or the
// player has closed the game and cannot prepare for the attack.
void BeginOrCancelRaid(Call& call) {
  const World& world = World::Of(call);
  const World::Entity army = world.FindEntity(call.data["eid"].Text());
  if (!army || army->moveIntent != Outcome::StartPVPCombat || army->pos.nextTS > call.NowMS()) return;
  EntityData arrivedArmy = *army;
  arrivedArmy.pos = WorldShared::EntityPosData(army->pos.next, army->pos.next, army->pos.nextTS, army->pos.nextTS);
  arrivedArmy.moveIntent = Outcome::None;
  const World::Entity base = world.FindEntity(call.data["base"].Text());
  const bool hasOwnerQuit = base && call.data["wasOwnerHere"].Bool() && !call.backend.IsConnected(base->uid);
  if (call.IsLate() || !base || hasOwnerQuit || base->pos.next != arrivedArmy.pos.next)
    return SendHome(call, arrivedArmy);
  NotifyIfShielded(call, base, arrivedArmy);
  const bool isOpen = !world.Context().IsInCombat(*base) && !CombatUtils::HasShield(world.Context(), *base);
  if (isOpen) {
    BeginSiege(call, arrivedArmy);
  } else {
    SendHome(call, arrivedArmy);
  }
}

const Routes routes({{"EVENT people-join-rally", SendMemberToRally},
                     {"EVENT people-rescue-rally", EnsureRallyHasMembers},
                     {"EVENT people-reinforce", SendMemberToReinforce},
                     {"EVENT helpers-go-home", SendHelpersHome},
                     {"EVENT raider-arrives", BeginOrCancelRaid}});

}  // namespace

void ScheduleRallyJoins(Call& call, const EntityData& leader) {
  const Json rally = Json::Table({{"eid", leader.eid}, {"group", leader.groupData->groupId}});
  for (const double seconds : kRallyJoinDelaySeconds) call.Later(seconds, SendMemberToRally, rally);
  if (IsHumanPlayer(leader.uid)) call.Later(kFirstRescueSeconds, EnsureRallyHasMembers, rally);
}

void ScheduleReinforcement(Call& call, const EntityData& target) {
  if (target.type == EntityType::Base)
    call.Later(kReinforceDelaySeconds, SendMemberToReinforce, Json::Table({{"eid", target.eid}}));
}

std::string RaidBase(Call& call, std::int64_t uid, const EntityData& base, double secondsUntilArrival) {
  World& world = World::Of(call);
  const ActingFor acting(call, FindOrCreatePlayer(call, uid));
  const Json request = Json::Table();
  const Json previousData = std::exchange(call.data, request);
  const std::string refusal = AddFreeArmy(call, base.pos.next, request);
  const World::Entity army = refusal.empty() ? CreateArmy(call) : nullptr;
  call.data = previousData;
  if (!army) return refusal.empty() ? "no army of the player is free" : refusal;
  EndShield(call, CombatUtils::HasShield(world.Context(), *OwnBase(call)), 0);
  const HexPos to = base.pos.next;
  army->moveIntent = Outcome::StartPVPCombat;
  WorldShared::HexRules::GetMoveTargetId(world.Context(), *army, to, army->moveTargetId, army->moveTargetType);
  world.March(call, *army, to);
  EntityData leavingArmy = *world.FindEntity(army->eid);
  leavingArmy.pos.prevTS = call.NowMS();
  leavingArmy.pos.nextTS = call.NowMS() + static_cast<std::int64_t>(secondsUntilArrival * 1000);
  world.Put(call, leavingArmy);
  WarnOfAttack(call, leavingArmy, base);
  call.AtMS(leavingArmy.pos.nextTS, BeginOrCancelRaid,
            Json::Table(
                {{"eid", leavingArmy.eid}, {"base", base.eid}, {"wasOwnerHere", call.backend.IsConnected(base.uid)}}));
  return "";
}

// Tries the newest members first, because the others are needed to join rallies and to help bases.
void SendMemberToSite(Call& call, std::int64_t aid, const EntityData& site) {
  EntityData claimedSite = site;
  claimedSite.aid = aid;
  const std::vector<std::int64_t> members = MembersOf(call, aid);
  for (const std::int64_t uid : members | std::views::reverse) {
    if (RallyUtils::IsUserInvolvedOrEnrouteTo(World::Of(call).Context(), claimedSite, uid)) continue;
    if (SendReinforceRequest(call, uid, site).empty()) return;
  }
}

std::string JoinRallyAs(Call& call, std::int64_t uid, std::int64_t leader) {
  const World::Entity rally =
      World::Of(call).Context().continent().GetEntitiesByUID(leader).Find(RallyUtils::IsGathering);
  return rally ? SendJoinRequest(call, uid, *rally) : "the player is not gathering a rally";
}

std::string ReinforceBaseAs(Call& call, std::int64_t uid, std::int64_t owner) {
  const World::Entity base = HomeBaseOf(call, owner);
  return base ? SendReinforceRequest(call, uid, *base) : "the player has no base";
}

std::string StartRallyAgainst(Call& call, std::int64_t uid, std::int64_t owner) {
  const World::Entity base = HomeBaseOf(call, owner);
  return base ? SendRallyRequest(call, uid, base->pos.next, base->pos.next) : "the player has no base";
}

std::string StartAnyRally(Call& call, std::int64_t uid) {
  const World& world = World::Of(call);
  const WorldShared::ContinentContext& context = world.Context();
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid);
  if (!computerPlayer || computerPlayer->commonsLevel < WorldRulesFacade::Instance().GetUnlockLevelForNPCRally())
    return "the player cannot start rallies yet";
  const World::Entity home = HomeBaseOf(call, uid);
  const HexPos from = home ? home->pos.next : HexPos(context.continent().Width() / 2, context.continent().Height() / 2);
  const auto find = [&](bool isOutpost) {
    const auto isTarget = [&](HexPos pos) {
      const World::Entity owner = context.continent().GetOwnerAt(pos);
      return isOutpost ? owner && CombatUtils::IsNPCBase(*owner) : RallyUtils::CanStartRallyHarvest(context, pos);
    };
    return HexUtils::IterateBFS(from, isTarget, nullptr, context.continent().Width());
  };
  const bool isOutpostFirst = call.state["rallies"]["count"].Integer() % 2 == 0;
  std::string refusal = "no target found for a rally";
  for (const bool isOutpost : {isOutpostFirst, !isOutpostFirst}) {
    const HexPos to = find(isOutpost);
    if (to == HexPos::Invalid) continue;
    refusal = SendRallyRequest(call, uid, from, to);
    if (refusal.empty()) break;
  }
  if (refusal.empty()) call.state["rallies"].Set("count", call.state["rallies"]["count"].Integer() + 1);
  return refusal;
}

}  // namespace standins
