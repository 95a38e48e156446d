#include "standins/backend/routes/Allies.h"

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
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/People.h"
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

constexpr double kJoinDelays[] = {5, 20}, kHelpDelay = 15;  // seconds until members join a rally, or help a base
constexpr double kFirstRescue = 40, kNextRescue = 20;       // seconds until somebody joins a rally that is still alone

World::Entity HomeOf(Call& call, std::int64_t uid) {
  return WorldShared::EntityUtils::GetHomeBase(World::Of(call).Context(), uid);
}

Json OrderTo(HexPos pos) { return Json::Table({{"dest_q", pos.q}, {"dest_r", pos.r}}); }

// Gives a computer player a base beside the member of their alliance who lives closest to `near`. Returns false if the
// map is full, or if `maxHomes` members have a base already, so that they don't fill it.
bool SettleAmongFriends(Call& call, const ComputerPlayer& person, HexPos near, std::size_t maxHomes = 8) {
  std::vector<HexPos> homes;
  for (const std::int64_t other : MembersOf(call, Aid(AllianceOf(call, person.uid)))) {
    if (const World::Entity home = HomeOf(call, other)) homes.push_back(home->pos.next);
  }
  if (homes.size() >= maxHomes) return false;
  const auto distance = [&](HexPos pos) { return HexUtils::GetHexDistance(pos, near); };
  return Settle(call, person, homes.empty() ? near : *std::ranges::min_element(homes, {}, distance)) != nullptr;
}

// Adds a free army of the player to the order. Returns why there is none; empty on success.
std::string ChooseArmy(Call& call, HexPos near, Json order) {
  const ComputerPlayer* person = call.Get<PeopleBook>().Find(call.Uid());
  if (!person) return "the player is not a computer player";
  if (!BaseOf(call) && !SettleAmongFriends(call, *person, near)) return "the player has no base, and gets none now";
  const auto& commanders = call.player["account"]["commanders"].Items();
  const Json* freeCommander = engine::FindIf(commanders, [&](const Json& commander) {
    return commander["health"].Number() > 0 && !ArmyLedBy(call, commander["commanderId"].Text());
  });
  if (!freeCommander) return "no army of the player is free";
  order.Set("commanderId", (*freeCommander)["commanderId"]);
  order.Set("armyId", "0");
  return "";
}

std::string March(Call& call, std::int64_t uid, HexPos near, const char* route, Json order) {
  const ActingFor acting(call, FindOrCreate(call, uid));
  const std::string refusal = ChooseArmy(call, near, order);
  if (!refusal.empty()) return refusal;
  constexpr int kEnough = 10;
  for (const char* cost : {"pve", "rally"}) {  // nothing else refills these for computer players
    TableAt(call.player, std::string("account.res.") + cost).Set("v", kEnough);
  }
  const Json previousData = std::exchange(call.data, order);
  Routes::Find(route)->handler(call);
  call.data = previousData;
  return std::string(call.result["err"].Text());
}

std::string Join(Call& call, std::int64_t uid, const EntityData& leader) {
  Json order = OrderTo(leader.pos.next);
  order.Set("isJoiningRally", true);
  order.Set("rallyLeaderEid", leader.eid);
  return March(call, uid, leader.pos.next, "POST /world/assembleAndSendArmy/*", order);
}

std::string Help(Call& call, std::int64_t uid, const EntityData& base) {
  return March(call, uid, base.pos.next, "POST /world/assembleAndSendArmy/*", OrderTo(base.pos.next));
}

std::string Rally(Call& call, std::int64_t uid, HexPos near, HexPos to) {
  return March(call, uid, near, "POST /rally/assembleAndStart/*", Json::Table({{"q", to.q}, {"r", to.r}, {"i", 0}}));
}

// Sends the nearest member who has a free army. Only if there is none nearby, somebody without a base settles there.
// Returns false if nobody can go.
bool SendSomebody(Call& call, const World::Entity& to, std::string (*send)(Call&, std::int64_t, const EntityData&)) {
  constexpr int kDistanceWithoutBase = 20;
  std::vector<std::pair<int, std::int64_t>> people;
  for (const std::int64_t uid : MembersOf(call, to->aid)) {
    if (uid == to->uid || !call.Get<PeopleBook>().Find(uid)) continue;
    const World::Entity home = HomeOf(call, uid);
    people.emplace_back(home ? HexUtils::GetHexDistance(home->pos.next, to->pos.next) : kDistanceWithoutBase, uid);
  }
  std::ranges::stable_sort(people, {}, &std::pair<int, std::int64_t>::first);
  for (const auto& [distance, uid] : people) {
    if (send(call, uid, *to).empty()) return true;
  }
  return false;
}

void MemberJoins(Call& call) {
  const World::Entity leader = World::Of(call).FindEntity(call.data["eid"].Text());
  if (leader && RallyUtils::IsGathering(*leader)) SendSomebody(call, leader, Join);
}

// Makes sure that a player's rally can leave. While nobody has joined or is on the way, members are asked again and
// again, as their armies may be out; if all are, somebody new settles nearby.
void RescueRally(Call& call) {
  const World::Entity leader = World::Of(call).FindEntity(call.data["eid"].Text());
  if (!leader || !RallyUtils::IsGathering(*leader) || leader->groupData->groupId != call.data["group"].Text()) return;
  if (leader->groupData->participants.size() > 1) return;
  const bool isAnybodyComing = !RallyUtils::GetEnrouteEntities(World::Of(call).Context(), *leader).empty();
  if (!isAnybodyComing && !SendSomebody(call, leader, Join)) {
    for (const std::int64_t uid : MembersOf(call, leader->aid)) {
      const ComputerPlayer* person = HomeOf(call, uid) ? nullptr : call.Get<PeopleBook>().Find(uid);
      if (!person || !SettleAmongFriends(call, *person, leader->pos.next, SIZE_MAX)) continue;
      if (!Join(call, uid, *leader).empty()) return;  // nor could the next one
      break;
    }
  }
  call.Later(kNextRescue, RescueRally, call.data);
}

void MemberHelps(Call& call) {
  const World::Entity base = World::Of(call).FindEntity(call.data["eid"].Text());
  if (base && !base->incomingRallies.empty()) SendSomebody(call, base, Help);
}

// Begins the attack of a raider, or sends the raider home: by now, the base may have moved or have a shield, or the
// player has closed the game meanwhile and cannot prepare for the attack.
void RaiderArrives(Call& call) {
  const World& world = World::Of(call);
  const World::Entity army = world.FindEntity(call.data["eid"].Text());
  if (!army || army->moveIntent != Outcome::StartPVPCombat || army->pos.nextTS > call.NowMS()) return;
  EntityData arrivedArmy = *army;
  arrivedArmy.pos = WorldShared::EntityPosData(army->pos.next, army->pos.next, army->pos.nextTS, army->pos.nextTS);
  arrivedArmy.moveIntent = Outcome::None;
  const World::Entity base = world.FindEntity(call.data["base"].Text());
  const bool hasOwnerQuit = base && call.data["wasOwnerHere"].Bool() && !call.backend.IsConnected(base->uid);
  if (call.IsLate() || !base || hasOwnerQuit || base->pos.next != arrivedArmy.pos.next)
    return GoHome(call, arrivedArmy);
  NotifyIfShielded(call, base, arrivedArmy);
  const bool isOpen = !world.Context().IsInCombat(*base) && !CombatUtils::HasShield(world.Context(), *base);
  if (isOpen) {
    BeginSiege(call, arrivedArmy);
  } else {
    GoHome(call, arrivedArmy);
  }
}

const Routes routes({{"EVENT people-join-rally", MemberJoins},
                     {"EVENT people-rescue-rally", RescueRally},
                     {"EVENT people-reinforce", MemberHelps},
                     {"EVENT raider-arrives", RaiderArrives}});

}  // namespace

void PlanJoins(Call& call, const EntityData& leader) {
  const Json rally = Json::Table({{"eid", leader.eid}, {"group", leader.groupData->groupId}});
  for (const double seconds : kJoinDelays) call.Later(seconds, MemberJoins, rally);
  if (leader.uid >= Players::kFirstUid) call.Later(kFirstRescue, RescueRally, rally);
}

void PlanHelp(Call& call, const EntityData& target) {
  if (target.type == EntityType::Base) call.Later(kHelpDelay, MemberHelps, Json::Table({{"eid", target.eid}}));
}

std::string RaidBase(Call& call, std::int64_t uid, const EntityData& base, double seconds) {
  World& world = World::Of(call);
  const ActingFor acting(call, FindOrCreate(call, uid));
  const Json order = Json::Table();
  const Json previousData = std::exchange(call.data, order);
  const std::string refusal = ChooseArmy(call, base.pos.next, order);
  const World::Entity army = refusal.empty() ? Assemble(call) : nullptr;
  call.data = previousData;
  if (!army) return refusal.empty() ? "no army of the player is free" : refusal;
  EndPeace(call, CombatUtils::HasShield(world.Context(), *BaseOf(call)), 0);
  const HexPos to = base.pos.next;
  army->moveIntent = Outcome::StartPVPCombat;
  WorldShared::HexRules::GetMoveTargetId(world.Context(), *army, to, army->moveTargetId, army->moveTargetType);
  world.March(call, *army, to);
  EntityData leavingArmy = *world.FindEntity(army->eid);
  leavingArmy.pos.prevTS = call.NowMS();
  leavingArmy.pos.nextTS = call.NowMS() + static_cast<std::int64_t>(seconds * 1000);
  world.Put(call, leavingArmy);
  WarnOfAttack(call, leavingArmy, base);
  call.AtMS(leavingArmy.pos.nextTS, RaiderArrives,
            Json::Table(
                {{"eid", leavingArmy.eid}, {"base", base.eid}, {"wasOwnerHere", call.backend.IsConnected(base.uid)}}));
  return "";
}

// Tries the newest members first, because the others are needed to join rallies and to help bases.
void SendToSite(Call& call, std::int64_t aid, const EntityData& site) {
  EntityData claimedSite = site;
  claimedSite.aid = aid;
  const std::vector<std::int64_t> members = MembersOf(call, aid);
  for (const std::int64_t uid : members | std::views::reverse) {
    if (RallyUtils::IsUserInvolvedOrEnrouteTo(World::Of(call).Context(), claimedSite, uid)) continue;
    if (Help(call, uid, site).empty()) return;
  }
}

std::string JoinRallyOf(Call& call, std::int64_t uid, std::int64_t leader) {
  const World::Entity rally =
      World::Of(call).Context().continent().GetEntitiesByUID(leader).Find(RallyUtils::IsGathering);
  return rally ? Join(call, uid, *rally) : "the player is not gathering a rally";
}

std::string HelpBaseOf(Call& call, std::int64_t uid, std::int64_t owner) {
  const World::Entity base = HomeOf(call, owner);
  return base ? Help(call, uid, *base) : "the player has no base";
}

std::string RallyAgainst(Call& call, std::int64_t uid, std::int64_t owner) {
  const World::Entity base = HomeOf(call, owner);
  return base ? Rally(call, uid, base->pos.next, base->pos.next) : "the player has no base";
}

// Starts a rally, alternately against the nearest outpost and to the nearest place where rallies can harvest.
std::string RallySomewhere(Call& call, std::int64_t uid) {
  const World& world = World::Of(call);
  const WorldShared::ContinentContext& ground = world.Context();
  const ComputerPlayer* person = call.Get<PeopleBook>().Find(uid);
  if (!person || person->commons < WorldRulesFacade::Instance().GetUnlockLevelForNPCRally())
    return "the player cannot start rallies yet";
  const World::Entity home = HomeOf(call, uid);
  const HexPos from = home ? home->pos.next : HexPos(ground.continent().Width() / 2, ground.continent().Height() / 2);
  const auto find = [&](bool isOutpost) {
    const auto isTarget = [&](HexPos pos) {
      const World::Entity owner = ground.continent().GetOwnerAt(pos);
      return isOutpost ? owner && CombatUtils::IsNPCBase(*owner) : RallyUtils::CanStartRallyHarvest(ground, pos);
    };
    return HexUtils::IterateBFS(from, isTarget, nullptr, ground.continent().Width());
  };
  const bool isOutpostFirst = call.world["rallies"]["count"].Integer() % 2 == 0;
  std::string refusal = "no target found for a rally";
  for (const bool isOutpost : {isOutpostFirst, !isOutpostFirst}) {
    const HexPos to = find(isOutpost);
    if (to == HexPos::Invalid) continue;
    refusal = Rally(call, uid, from, to);
    if (refusal.empty()) break;
  }
  if (refusal.empty()) call.world["rallies"].Set("count", call.world["rallies"]["count"].Integer() + 1);
  return refusal;
}

}  // namespace standins
