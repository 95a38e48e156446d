/*
 * Starts, launches, cancels and lists alliance rallies, and keeps the groups of armies that defend
 * bases and sites. A rally lives in the record of its leader's army: StartRally fills in the
 * group, takes the cost and schedules EndGathering, JoinRally adds armies, and StartRallyMarch
 * sends the leader off or cancels the rally. After the arrival, MoveGroupToLeader, Occupy and
 * DisbandRally bring the armies to the target, turn them into defenders or end the rally. Records
 * are copied, changed and written back with Put, so a copy that is still held can be out of date.
 */
#include "standins/backend/routes/Rallies.h"

#include <algorithm>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyCommands.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerArmies.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Harvests.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/Sieges.h"
#include "standins/backend/routes/Sites.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using WorldShared::ActiveRallyData;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::EntityUtils;
using WorldShared::GroupData;
using WorldShared::GroupState;
using WorldShared::HexRules;
using WorldShared::ParticipantState;
using WorldShared::RallyUtils;
using Outcome = WorldShared::EntityEnteredHexOutcome;

// Serializes the message once, and sends the same record to everyone whom OwnerAndAllies returns.
// The message type must have a msgType field and be writable as a record.
void NotifyAllies(Call& call, const EntityData& entity, const auto& message) {
  const Json record = engine::WriteRecord(message);
  for (const std::int64_t uid : OwnerAndAllies(call, entity)) call.Notify(uid, message.msgType, record);
}

// Finds the target by the ID in the leader's group, so the leader must still have its group.
// Callers take null to mean that the target is a map object or is gone.
World::Entity TargetOf(const World& world, const EntityData& leader) {
  return world.FindEntity(leader.groupData->targetId);
}

// Replaces a group that the entity already has, so callers check HasGroup first. The size limit
// depends on the level of the alliance. Only the passed record changes, and the caller has to
// store it.
void AddDefenderGroup(Call& call, EntityData& entity, std::int64_t aid) {
  entity.groupData.emplace(GroupState::Ready, call.NowMS(), LevelConfigOf(FindAlliance(call, aid)).garrisonSize);
}

// Stores its own copy of the group's record with the new participant, so a copy that the caller
// still holds lacks this army afterwards. The group must already exist. The owner of the place is
// told who has come.
void AddToGroup(Call& call, EntityData group, const EntityData& army) {
  group.groupData->participants.emplace_back(army.eid, army.uid, call.NowMS(), ParticipantState::Waiting);
  World::Of(call).Put(call, army);
  World::Of(call).Put(call, group);
  Json payload = Json::Table({{"uid", std::to_string(army.uid)}, {"rallyjoined", group.uid}});
  if (group.type == EntityType::Base) payload.Set("eid", group.eid);
  call.Notify(group.uid, "allianceMessage", payload);
}

// Reports a rally in the alliance's chat, which shows it in each reader's language.
void ReportRally(Call& call, std::int64_t aid, const EntityData& leader, std::string_view event,
                 std::string_view title) {
  // An aid of 0 stands for no alliance, so there is no chat to report to. WarnTarget relies on
  // this check for targets without an alliance.
  if (aid == 0) return;
  const World& world = World::Of(call);
  const HexPos to = leader.groupData->targetPos;
  const World::Entity target = TargetOf(world, leader);
  Json rallyInfo = Json::Table({{"rallyType", "ID_COMBAT_RALLY"},
                                {"rallyTitle", title},
                                {"groupId", leader.groupData->groupId},
                                {"senderEntityId", leader.eid},
                                {"targetPos", Json::Table({{"q", to.q}, {"r", to.r}})}});
  // The target is either an entity or an object on the hex. If neither is found, the report goes
  // out without a target name and keeps the combat type set above.
  if (target) {
    rallyInfo.Set("targetName", target->playerName);
    rallyInfo.Set("targetEntityId", target->eid);
  } else if (const auto object = world.Context().continent().GetObjectAt(to)) {
    const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
    const std::string type = WorldShared::HarvestUtils::GetHarvestableType(object.get(), leader.faction);
    if (config) rallyInfo.Set("targetName", config->GetFlavorNameLocKey(FactionOf(call, leader.uid)));
    // The type becomes part of a text key: a type of "wood" would give ID_WOOD_RALLY. An empty
    // type leaves ID_COMBAT_RALLY in place.
    if (!type.empty()) rallyInfo.Set("rallyType", "ID_" + engine::ToUpper(type) + "_RALLY");
    rallyInfo.Set("targetObject", engine::WriteRecord(*object).ToText());
  }
  call.Get<ChatRooms>().Report(call, aid, leader.uid, event, rallyInfo);
}

// ---- Warnings for the target and its alliance

// Reports an attack in the chat of the target's alliance, unless the chat has just reported another one by the same
// player. Otherwise, players could fill an enemy's chat by starting and canceling rallies.
void ReportAttack(Call& call, std::int64_t aid, const EntityData& leader) {
  constexpr std::int64_t kReportIntervalSeconds = 300;
  const std::string alliance = KeyOf(aid);
  Json reportedAt = FindOrAddTable(call.player, "attacksReportedAt");  // by alliance
  // The times are in seconds, and a suppressed report does not renew the entry. After a report at
  // 1000, an attack at 1299 stays silent (299 < 300), and one at 1300 is reported.
  if (call.Now() - reportedAt[alliance].Integer() < kReportIntervalSeconds) return;
  reportedAt.Set(alliance, call.Now());
  ReportRally(call, aid, leader, "alliance-rallyIncoming", "ID_ALLIANCE_NOTIF_ATTACK");
}

// Does nothing for map objects, missing targets and NPCs. The leader's army must be stored before
// this call, because the message reads it from the world.
void WarnTarget(Call& call, const EntityData& leader) {
  const World::Entity target = TargetOf(World::Of(call), leader);
  if (!target || CombatUtils::IsNPC(*target)) return;
  EntityData warnedTarget = *target;
  warnedTarget.incomingRallies.push_back({leader.eid, call.NowMS()});
  World::Of(call).Put(call, warnedTarget);
  WorldShared::RallyIncomingMessage message;
  // Read again after Put, so that the message shows the target with its new warning.
  message.rallyTarget = World::Of(call).FindEntity(warnedTarget.eid);
  message.rallyInitiator = World::Of(call).FindEntity(leader.eid);
  message.targetName = warnedTarget.playerName;
  NotifyAllies(call, warnedTarget, message);
  ReportAttack(call, warnedTarget.aid, leader);
  ScheduleReinforcement(call, warnedTarget);
}

// Must run while the leader still has its group, which names the target. That is why Occupy and
// DisbandRally call it before they clear the group. If the target has no warning from this leader,
// nothing is written.
void RemoveWarning(Call& call, const EntityData& leader) {
  const World::Entity target = TargetOf(World::Of(call), leader);
  if (!target || RallyUtils::GetIncomingRallyTS(*target, leader.eid) == 0) return;
  EntityData changedTarget = *target;
  std::erase_if(changedTarget.incomingRallies, [&](const auto& each) { return each.eid == leader.eid; });
  World::Of(call).Put(call, changedTarget);
}

// ---- Start, departure and cancellation

// Cancels a rally, and refunds what all members have paid, also if they are still on their way to join it. They keep
// what they have gathered so far.
void CancelAndRefundRally(Call& call, EntityData leader) {
  WorldShared::RallyCanceledMessage message;
  message.eid = leader.eid;
  message.groupId = leader.groupData->groupId;
  // Armies on their way are not participants yet, so OtherArmiesOf below does not return them.
  // They need their own refund and their own order to go home.
  for (const World::Entity& army : RallyUtils::GetEnrouteEntities(World::Of(call).Context(), leader)) {
    RefundMarch(call, *army);
    SendHome(call, *army);
  }
  // StopHarvest works on the local copy. It has to be stored before the armies leave, because the
  // record is read from the world again below.
  if (leader.harvestData) {
    StopHarvest(call, leader);
    World::Of(call).Put(call, leader);
  }
  for (const World::Entity& army : OtherArmiesOf(call, leader)) SendHome(call, *army);
  // The leader is refunded here, because DisbandRally only sends armies home and gives nothing
  // back.
  RefundMarch(call, leader);
  DisbandRally(call, *World::Of(call).FindEntity(leader.eid));  // current record, without the armies sent home
  NotifyAllies(call, leader, message);
}

// Starts the march. Cancels the rally instead if nobody has joined, or if there is nothing left to do at the target: it
// is gone or has a shield, or its owner has joined the alliance.
void StartRallyMarch(Call& call, EntityData leader) {
  World& world = World::Of(call);
  GroupData& group = *leader.groupData;
  // The outcome is worked out again, because the world may have changed since BeginRally accepted
  // the target.
  leader.moveIntent =
      HexRules::GetEnteredHexOutcome(world.Context(), leader, group.targetPos, HexRules::HexOutcomeLocation::MoveStart);
  const bool isPointless = leader.moveIntent == Outcome::None || leader.moveIntent == Outcome::MoveToHome ||
                           leader.moveIntent == Outcome::ReinforceBase;
  // The leader is a participant, too. A size of 1 means that nobody has joined, and 2 is the
  // smallest rally that may leave.
  if (group.participants.size() < 2 || isPointless) {
    NotifyIfShielded(call, TargetOf(world, leader), leader);  // the warned owner must learn that the rally is off
    return CancelAndRefundRally(call, leader);
  }
  // The group is a reference into the leader's record, so March receives these changes. Once the
  // rally no longer gathers, JoinRally turns late armies away and EndGathering ignores its event.
  group.state = GroupState::Traveling;
  for (auto& participant : group.participants) participant.state = ParticipantState::Ready;
  // While the rally was waiting, stateTS held the planned departure. From now on, it holds the
  // actual one, which is earlier if the leader has launched the rally by hand.
  group.stateTS = call.NowMS();
  world.March(call, leader, group.targetPos);
  ScheduleArrival(call, leader.eid);
}

// Handles the event that StartRally has scheduled for the end of the gathering time. By then, the
// rally may have been canceled or launched early, or the army may lead another one. Therefore, the
// group ID must match as well as the army's.
void EndGathering(Call& call) {
  const World::Entity leader = World::Of(call).FindEntity(call.data["eid"].Text());
  const bool isSame =
      leader && RallyUtils::IsGathering(*leader) && leader->groupData->groupId == call.data["group"].Text();
  if (isSame) StartRallyMarch(call, *leader);
}

// Sets up a rally, and takes its cost. Returns an error; empty on success.
std::string_view BeginRally(Call& call, EntityData& leader, HexPos to) {
  // All changes go into the caller's record, and nothing is stored here. On an error, StartRally
  // returns before it stores the record, so a half-filled group does not reach the world through
  // it.
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  if (!RallyUtils::IsAllowedToStartRallies(leader.aid)) return "ID_RALLY_ALLIANCE_REQUIRED";
  if (RallyUtils::HasPendingRally(context, leader.uid) ||
      RallyUtils::CanStartRallyAt(context, to, leader.uid, leader.aid) != RallyUtils::CanRally::Success) {
    return "cannot_move";
  }
  const World::Entity target = context.continent().GetOwnerAt(to);
  // Only NPC targets demand a commons level, which depends on the level of the target. Without an
  // owner on the hex, the check is skipped.
  if (target && CombatUtils::IsNPC(*target) &&
      EntityUtils::GetCommonsLevel(context, leader.uid) < RallyUtils::GetMinCommonsLevelForNPCRally(target->level)) {
    return "cannot_move";
  }
  // If no entity owns the hex, the leader's own record selects the durations.
  const std::vector<int>& durations = EntityUtils::GetRallyDurationsForTarget(target ? *target : leader);
  // The index comes from the request and is limited to the list: with three durations, -1 becomes
  // 0 and 7 becomes 2.
  const auto durationIndex = std::clamp<std::int64_t>(Dot::Long("i", call.data), 0, std::ssize(durations) - 1);
  // While the group waits, stateTS is the planned departure in milliseconds: a duration of 300
  // seconds adds 300000. StartRally schedules EndGathering for this time.
  GroupData& group = leader.groupData.emplace(GroupState::Waiting, call.NowMS() + durations[durationIndex] * 1000LL,
                                              LevelConfigOf(FindAlliance(call, leader.aid)).rallySize);
  // The leader must be the first participant, because JoinRally takes the time of the front entry
  // as the start of the rally.
  group.participants.emplace_back(leader.eid, leader.uid, call.NowMS(), ParticipantState::Waiting);
  group.targetPos = to;
  // Fills in the leader's target ID, which the group then keeps, so that TargetOf can find the
  // target later.
  HexRules::GetMoveTargetId(context, leader, to, leader.moveTargetId, leader.moveTargetType);
  group.targetId = leader.moveTargetId;
  // Only a harvest or a fight as a group makes a rally. Any other outcome, such as reinforcing a
  // base, is refused before something is paid.
  const Outcome outcome = HexRules::GetEnteredHexOutcome(context, leader, to, HexRules::HexOutcomeLocation::MoveStart);
  if (outcome != Outcome::StartGroupHarvest && outcome != Outcome::StartGroupCombat) return "cannot_move";
  leader.moveCost = WorldShared::MovementUtils::GetMoveRedeemer(context, leader, to);
  // The payment comes last, so that a refusal above costs nothing. A move without a cost succeeds
  // without a payment.
  return leader.moveCost && !Pay(call, {*leader.moveCost}) ? "cannot_afford" : "";
}

void StartRally(Call& call) {
  World& world = World::Of(call);
  const World::Entity leader = CreateArmy(call);
  const HexPos to = ReadHexPos(call.data, "q", "r");
  // If no army could be created, the request is refused like an impossible move.
  const std::string_view refusal = leader ? BeginRally(call, *leader, to) : "cannot_move";
  call.result = MakeResponse("StartRallyResponse", refusal);
  if (!refusal.empty()) return;
  EndShield(call, CombatUtils::WillRallyStartBreakShield(world.Context(), leader->uid, leader->aid, to),
            CombatUtils::GetRallyStartShieldCooldown(world.Context(), PowerOf(call, *leader), leader->uid, leader->aid,
                                                     leader->faction, to));
  // The messages and the warning below look the leader up in the world, so it must be stored
  // first.
  world.Put(call, *leader);
  // The event carries the group ID, so that EndGathering can tell this rally from a later one of
  // the same army.
  call.AtMS(leader->groupData->stateTS, EndGathering,
            Json::Table({{"eid", leader->eid}, {"group", leader->groupData->groupId}}));
  WorldShared::RallyStartedMessage message;
  message.leaderEntity = world.FindEntity(leader->eid);
  message.targetEntity = TargetOf(world, *leader);
  // Filled in only if there is no target entity. The quest counter below uses this to tell a
  // harvest from an attack.
  message.targetObject = message.targetEntity ? nullptr : world.Context().continent().GetObjectAt(to);
  NotifyAllies(call, *leader, message);
  ReportRally(call, leader->aid, *leader, "alliance-rallyStarted", "ID_ALLIANCE_NOTIF_RALLY");
  WarnTarget(call, *leader);
  ScheduleRallyJoins(call, *leader);
  const std::string kind =
      message.targetObject ? WorldShared::HarvestUtils::GetHarvestableType(message.targetObject.get(), leader->faction)
                           : "Attack";
  // A rally against an entity counts as AttackRally and AnyRally. For an object, its type takes
  // the place of "Attack".
  CountForQuests(call, leader->uid, "StartRally", {kind + "Rally", "AnyRally"});
}

// Returns the player's army that leads this rally. Returns null if there is none, or the rally has already left.
World::Entity FindOwnRally(Call& call, std::string_view eid) {
  const World::Entity leader = World::Of(call).FindEntity(eid);
  // The check of the owner keeps players from launching or canceling the rallies of others. The
  // type is checked because bases and sites can have a group, too.
  return leader && leader->uid == call.Uid() && leader->type == EntityType::Army && RallyUtils::IsGathering(*leader)
             ? leader
             : nullptr;
}

// The command arrives as JSON text inside the field cmdData. After an early launch, the event
// planned by StartRally still comes, but EndGathering ignores it because the rally no longer
// gathers.
void LaunchOwnRally(Call& call) {
  const Json command = Hux::JSON::Parse(call.data["cmdData"].Text());
  const World::Entity leader = FindOwnRally(call, command["eid"].Text());
  const bool canLeave = leader && RallyUtils::CanLaunchNow(World::Of(call).Context(), leader.get());
  call.result = MakeResponse("StartRallyResponse", canLeave ? "" : "cannot_move");
  if (canLeave) StartRallyMarch(call, *leader);
}

// Uses the same lookup as the launch, so a player can cancel a rally only until it leaves.
void CancelOwnRally(Call& call) {
  const World::Entity leader = FindOwnRally(call, call.data["eid"].Text());
  if (leader) {
    CancelAndRefundRally(call, *leader);
  } else {
    call.Refuse("cannot_move");
  }
}

// ---- Lists of rallies

std::vector<ActiveRallyData> RalliesOf(Call& call, std::int64_t aid) {
  const World& world = World::Of(call);
  std::vector<ActiveRallyData> rallies;
  if (aid == 0) return rallies;
  // One pass finds both directions: a base of the alliance contributes the rallies against it, and
  // another entity the group that it leads.
  for (const World::Entity& entity : world.Context().continent().GetEntitiesByAID(aid)) {
    if (entity->type == EntityType::Base) {
      for (const auto& incoming : entity->incomingRallies) {
        const World::Entity enemy = world.FindEntity(incoming.eid);
        // Skips a warning whose army is gone or has no group anymore, since the lists need the
        // leader's group.
        if (enemy && RallyUtils::HasGroup(*enemy)) rallies.emplace_back(entity, enemy, nullptr);
      }
    } else if (RallyUtils::HasGroup(*entity)) {
      const World::Entity target = TargetOf(world, *entity);
      rallies.emplace_back(entity, target,
                           target ? nullptr : world.Context().continent().GetObjectAt(entity->groupData->targetPos));
    }
  }
  return rallies;
}

// One handler serves two routes. The pending list has only rallies of the alliance itself that
// still gather. The active list also has attacks on the alliance and rallies that have left.
template <bool isGathering>
void ListRallies(Call& call) {
  std::vector<ActiveRallyData> rallies = RalliesOf(call, OwnAid(call));
  if (isGathering) {
    std::erase_if(rallies, [](const ActiveRallyData& each) {
      return each.IsDefenseRally() || !RallyUtils::IsGathering(*each.leaderEntity);
    });
  }
  call.result = MakeResponse(isGathering ? "GetPendingRalliesResponse" : "GetActiveRalliesResponse");
  call.result.Set(isGathering ? "pendingRallies" : "activeRallies", engine::WriteRecord(rallies));
}

// Connects requests with their handlers. The EVENT entry belongs to the handler that StartRally
// schedules, and changeMatchType is acknowledged without changing anything.
const Routes routes({{"GET /world/activeRallies", ListRallies<false>},
                     {"GET /world/pendingRallies", ListRallies<true>},
                     {"GET /rally/fetch", [](Call& call) { call.result = ActiveRallies(call); }},
                     {"POST /rally/assembleAndStart/*", StartRally},
                     {"POST /rally/changeMatchType/*", [](Call& call) { call.result = MakeResponse("Response"); }},
                     {"POST /world/cmd/LaunchRallyCommand/*", LaunchOwnRally},
                     {"POST /world/cancelRally/*", CancelOwnRally},
                     {"EVENT rally-leaves", EndGathering}});

}  // namespace

void JoinRally(Call& call, EntityData army) {
  World& world = World::Of(call);
  const World::Entity leader = world.FindEntity(army.rallyLeaderEid);
  // Tells which rally the army was meant for. If the leader's entry is from 5000, an army that
  // left at 4000 was sent to an earlier rally and is turned away.
  const std::int64_t departedAt = world.FindEntity(army.eid)->pos.prevTS;
  // By now, another rally may be gathering at the leader's base.
  const bool isSame = leader && RallyUtils::IsGathering(*leader) && leader->pos.next == army.pos.next &&
                      leader->groupData->participants.front().stateTS <= departedAt;
  // The rules are asked on arrival, because the group may have filled up while the army was
  // marching.
  if (isSame && RallyUtils::CanJoinGroup(world.Context(), *leader, army) == WorldShared::RallyJoinOutcome::Success) {
    return AddToGroup(call, *leader, army);
  }
  RefundMarch(call, army);
  SendHome(call, army);
}

// Tries the move on its own copy of the target. A place without defenders gets a trial group, and
// a site also the army's alliance, so that CanJoinGroup judges the state that Reinforce would
// create. Nothing is stored.
bool CanReinforce(Call& call, EntityData target, const EntityData& army) {
  if (!RallyUtils::HasGroup(target)) {
    if (EntityUtils::IsSite(target)) target.aid = army.aid;
    AddDefenderGroup(call, target, army.aid);
  }
  return RallyUtils::CanJoinGroup(World::Of(call).Context(), target, army) == WorldShared::RallyJoinOutcome::Success;
}

void Reinforce(Call& call, EntityData army) {
  const World& world = World::Of(call);
  // An entity must own the army's hex when this is called, as the target is used right away.
  const World::Entity target = world.Context().continent().GetOwnerAt(army.pos.next);
  if (!CanReinforce(call, *target, army)) return SendHome(call, army);
  // Must be worked out before SetSiteOwner changes the owner, because it also decides whether the
  // new owner is announced at the end.
  const bool isTaken = EntityUtils::IsSite(*target) && target->aid != army.aid;
  if (isTaken) SetSiteOwner(call, target, army.aid);
  // Read again, because SetSiteOwner may have changed the stored record.
  EntityData host = *world.FindEntity(target->eid);
  if (!RallyUtils::HasGroup(host)) AddDefenderGroup(call, host, army.aid);
  AddToGroup(call, host, army);
  if (!isTaken) return;
  WorldShared::ControlPointClaimedMessage message;
  message.controlPoint = world.FindEntity(target->eid);
  NotifyAllies(call, *message.controlPoint, message);
}

void Occupy(Call& call, EntityData leader) {
  World& world = World::Of(call);
  RemoveWarning(call, leader);
  const GroupData group = *std::exchange(leader.groupData, {});
  // Stores the leader as a single army. It is one of the participants, so the loop below sends it
  // home or makes it a defender like the others.
  world.Put(call, leader);
  for (const auto& participant : group.participants) {
    // Looked up for each participant, because earlier rounds change records. The first undefeated
    // army can take over the place, and those after it join its group.
    const World::Entity army = world.FindEntity(participant.eid);
    if (!army) continue;
    if (RallyUtils::IsParicipantDone(participant)) {
      SendHome(call, *army);
    } else {
      Reinforce(call, *army);
    }
  }
}

void LeaveGroup(Call& call, const EntityData& army) {
  World& world = World::Of(call);
  // A moving army has no group to leave: it becomes a participant only on arrival, and in a rally
  // under way, only the leader moves.
  if (WorldShared::MovementUtils::IsMoving(army)) return;
  EntityData armyCopy = army;
  const EntityData* group = RallyUtils::FindGroupWithParticipant(world.Context(), army.pos.next, army.eid);
  if (!group) group = RallyUtils::GetRallyEntity(world.Context(), armyCopy);
  // The leader cannot leave its own group. CancelAndRefundRally and DisbandRally end a rally as a
  // whole.
  if (!group || group->eid == army.eid) return;
  EntityData remainingGroup = *group;
  // Only a rally that still gathers gives the cost back. Once it has left, the cost is spent.
  if (RallyUtils::IsGathering(remainingGroup)) RefundMarch(call, army);
  std::erase_if(remainingGroup.groupData->participants, [&](const auto& each) { return each.eid == army.eid; });
  const bool isFighting = remainingGroup.groupData->state == GroupState::Fighting;  // if so, the base fights on alone
  // When the last defender leaves, the group is removed. A rally keeps its group, because its
  // leader remains a participant.
  if (remainingGroup.groupData->participants.empty() && !isFighting) remainingGroup.groupData.reset();
  world.Put(call, remainingGroup);
}

void RecallDefenders(Call& call, std::int64_t uid) {
  // Copied, because SendHome changes the original.
  const auto bases = World::Of(call).Context().continent().GetEntitiesByAID(Aid(AllianceOf(call, uid)));
  for (const World::Entity& base : bases) {
    if (base->type != EntityType::Base && !EntityUtils::IsSite(*base)) continue;
    for (const World::Entity& army : OtherArmiesOf(call, *base)) {
      // An army goes home if exactly one of the two, base or army, belongs to the player. Allies
      // in the player's base and the player's armies elsewhere leave; pairs that are both the
      // player's or both someone else's stay.
      if ((base->uid == uid) != (army->uid == uid)) SendHome(call, *army);
    }
  }
  std::vector<World::Entity> entities;
  World::Of(call).Context().continent().GetEntitiesByUID(uid, entities);
  for (const World::Entity& army : entities) {
    // Armies that still march to a site are in no group yet, so the loop above does not find them.
    // They have not arrived, so they get their cost back.
    if (army->type != EntityType::Army || army->moveIntent != Outcome::ReinforceControlPoint) continue;
    RefundMarch(call, *army);
    SendHome(call, *army);
  }
}

// Stores the other armies, but changes the leader only in the passed record, which the caller has
// to store.
void MoveGroupToLeader(Call& call, EntityData& leader) {
  const HexPos here = leader.pos.next;
  for (const World::Entity& army : OtherArmiesOf(call, leader)) {
    EntityData arrivedArmy = *army;
    const std::int64_t after = leader.pos.nextTS + 1;  // so that the leader owns the hex
    // Both positions and both times are the same, so the army stands on the hex without a march.
    // If the leader arrives at 1000, the others get 1001.
    arrivedArmy.pos = WorldShared::EntityPosData(here, here, after, after);
    World::Of(call).Put(call, arrivedArmy);
  }
  leader.groupData->state = GroupState::Ready;
  leader.groupData->stateTS = call.NowMS();
}

void DisbandRally(Call& call, const EntityData& leader) {
  // Collected before the leader is sent home without its group, because the list is read from that
  // group. The warning is removed in time for the same reason.
  const std::vector<World::Entity> others = OtherArmiesOf(call, leader);
  RemoveWarning(call, leader);
  EntityData leaderAlone = leader;
  leaderAlone.groupData.reset();
  SendHome(call, leaderAlone);
  for (const World::Entity& army : others) SendHome(call, *army);
}

void LeaveRallies(Call& call) {
  std::vector<World::Entity> entities;
  World::Of(call).Context().continent().GetEntitiesByUID(call.Uid(), entities);
  for (const World::Entity& army : entities) {
    if (army->type == EntityType::Army) {
      // An army with a group leads a rally, which ends with a refund for everybody. Any other army
      // only leaves the group it is in, if there is one.
      if (RallyUtils::HasGroup(*army)) {
        CancelAndRefundRally(call, *army);
      } else {
        LeaveGroup(call, *army);
      }
    }
  }
}

std::vector<std::int64_t> OwnerAndAllies(Call& call, const EntityData& entity) {
  // Without an alliance, only the owner is concerned, and 0 is not looked up as an alliance.
  return entity.aid != 0 ? MembersOf(call, entity.aid) : std::vector{entity.uid};
}

// Returns a list of its own in the order of joining, so callers may change the group while they go
// through it. Participants whose army no longer exists are skipped, and an entity without a group
// gives an empty list.
std::vector<World::Entity> OtherArmiesOf(Call& call, const EntityData& leader) {
  std::vector<World::Entity> others;
  if (!RallyUtils::HasGroup(leader)) return others;
  for (const auto& participant : leader.groupData->participants) {
    const World::Entity army = World::Of(call).FindEntity(participant.eid);
    if (army && army->eid != leader.eid) others.push_back(army);
  }
  return others;
}

Json ActiveRallies(Call& call) { return engine::WriteRecord(RalliesOf(call, OwnAid(call))); }

}  // namespace standins
