#include "standins/backend/routes/Marches.h"

#include <algorithm>
#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/army/CommanderRules.h"
#include "client/rules/army/MarchRules.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/goods/WorldBuffs.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestBoosts.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/sdk/rewards/BuffLists.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Harvests.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/Sieges.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Zentro::Buff;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityPosData;
using WorldShared::EntityType;
using WorldShared::EntityUtils;
using WorldShared::HarvestBoosts;
using WorldShared::HexRules;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;
using Outcome = WorldShared::EntityEnteredHexOutcome;
using Goods = std::vector<RedeemerObject>;

constexpr double kPatrolRestSeconds = 40;  // at each position, so that players have time to choose an army to attack it
constexpr std::int64_t kWaitForFightMS = 5'000;

Json ArmyEventData(const std::string& eid) { return Json::Table({{"eid", eid}}); }

World::Entity RequestedArmy(Call& call) { return World::Of(call).FindEntity(call.data["eid"].Text()); }
std::string ArmyEid(const Call& call, std::string_view commanderId) {
  return fmt::format("A-{}-{}", call.Uid(), commanderId);
}

// ---- Unloading

void GiveLootToOwner(Call& call, const EntityData& army) {
  const Json owner = call.players.Find(army.uid);
  if (!army.lootData || owner.IsNull()) return;
  const ActingFor acting(call, owner);
  for (const auto& [faction, goods] : *army.lootData) Give(call, goods);
}

// ---- Arrivals

// Refunds an attack that does not take place, also to the other members of the army's rally.
void RefundAttack(Call& call, EntityData& army) {
  RefundMarch(call, army);
  army.moveCost.reset();
  for (const World::Entity& other : OtherArmiesOf(call, army)) RefundMarch(call, *other);
}

// Ends the player's shield if their army attacks another player at `to`.
void EndShieldForAttack(Call& call, const EntityData& army, HexPos to, Outcome intent) {
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  const auto fight = intent == Outcome::StartGroupCombat ? Outcome::StartPVPCombat : intent;
  EndShield(call, CombatUtils::WillMoveOrderBreakShield(context, army.uid, army.aid, to, intent, army.rallyLeaderEid),
            CombatUtils::GetMoveOrderShieldCooldown(context, PowerOf(call, army), army.uid, army.aid, army.faction, to,
                                                    fight));
}

// Charges an army's owner for an unplanned attack: an enemy appeared at the target during the march. Returns false if
// the owner can't pay, or if the fight would end their shield. Players confirm such a loss before a march, so no enemy
// may cause it by stepping into an army's way.
bool PayOnArrival(Call& call, EntityData& army, Outcome fight) {
  const ActingFor owner(call, call.players.Find(army.uid));
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  if (CombatUtils::WillMoveOrderBreakShield(context, army.uid, army.aid, army.pos.next, fight, {})) return false;
  const auto cost = MovementUtils::GetMoveRedeemer(context, army, army.pos.next);
  if (cost && !Pay(call, {*cost})) return false;
  army.moveCost = cost;
  EndShieldForAttack(call, army, army.pos.next, fight);
  return true;
}

// Returns a marching army as it is when it has reached its target. With equal previous and next positions, it owns the
// hex, even for clients whose clocks are slightly behind.
EntityData AtTarget(const EntityData& army) {
  EntityData arrivedArmy = army;
  arrivedArmy.pos = EntityPosData(army.pos.next, army.pos.next, army.pos.nextTS, army.pos.nextTS);
  arrivedArmy.moveIntent = Outcome::None;
  return arrivedArmy;
}

// Returns what an army does that has reached its target. This can differ from its intent, as others may have taken the
// target during the march.
Outcome OutcomeAtTarget(const WorldShared::ContinentContext& context, EntityData arrivedArmy) {
  return HexRules::GetEnteredHexOutcome(context, arrivedArmy, arrivedArmy.pos.next,
                                        HexRules::HexOutcomeLocation::MoveComplete);
}

// Whether an arriving army has to wait until others have finished their fight with the owner of the hex. The army's
// attack is only delayed, so that a weak attack cannot protect a base from a strong one.
bool HasToWait(const WorldShared::ContinentContext& context, const EntityData& army, EntityData& owner,
               Outcome outcome) {
  if (EntityUtils::IsSite(owner)) return outcome == Outcome::StartGroupCombat && context.IsInCombat(owner);
  return HexRules::IsCombatOutcome(army.moveIntent) && CombatUtils::IsPlayerBase(owner) &&
         CombatUtils::AreEnemies(army, owner) &&
         CombatUtils::CanInitiateAttack(context, EntityUtils::GetHomeBase(context, army.uid).get(), owner) ==
             CombatUtils::CanAttack::InCombat;
}

// Whether an army is fighting this one, or is on its way to do so.
bool IsAttacked(const World& world, const EntityData& army) {
  return std::ranges::any_of(world.Context().continent().GetEntitiesAtOrEnrouteTo(army.pos.next),
                             [&](const World::Entity& other) {
                               return CombatUtils::AreEnemies(*other, army) &&
                                      (HexRules::IsCombatOutcome(other->moveIntent) || !other->combatId.empty());
                             });
}

// Sends a patrol to the next position of its route. While it is attacked, it stays, so that it can be beaten.
void ContinuePatrol(Call& call) {
  World& world = World::Of(call);
  const World::Entity army = RequestedArmy(call);
  const std::vector<HexPos>* route = army ? engine::FindByKey(world.patrols, army->eid) : nullptr;
  if (!route || MovementUtils::IsMoving(*army)) return;  // after a defeat, it continues when it has come home
  if (IsAttacked(world, *army)) return SchedulePatrol(call, army);
  const auto here = std::ranges::find(*route, army->pos.next);
  const bool isAtEnd = here == route->end() || here + 1 == route->end();
  world.March(call, *army, isAtEnd ? route->front() : here[1]);
  ScheduleArrival(call, army->eid);
}

void HandleArrival(Call& call) {
  World& world = World::Of(call);
  const World::Entity army = RequestedArmy(call);
  if (!army || army->pos.nextTS > call.NowMS()) return;  // sent elsewhere since this was scheduled
  if (MovementUtils::IsMoving(*army)) {
    EntityData arrivedArmy = AtTarget(*army);
    if (world.patrols.contains(army->eid)) {
      world.Put(call, arrivedArmy);
    } else {
      const Outcome outcome = OutcomeAtTarget(world.Context(), arrivedArmy);
      // If the outcome differs, the base has moved during the march, or its owner is no longer a friend.
      const bool isForBase = army->moveIntent == Outcome::ArrivedAtBase || army->moveIntent == Outcome::ReinforceBase;
      if (isForBase && outcome != army->moveIntent) return SendHome(call, arrivedArmy);
      if (army->moveIntent == Outcome::JoinGroup) return JoinRally(call, arrivedArmy);
      const World::Entity owner = world.Context().continent().GetOwnerAt(arrivedArmy.pos.next);
      if (owner && HasToWait(world.Context(), *army, *owner, outcome)) {
        EntityData delayedArmy = *army;
        delayedArmy.pos.nextTS += kWaitForFightMS;
        world.Put(call, delayedArmy);
        return ScheduleArrival(call, army->eid);
      }
      const bool isRally = RallyUtils::HasGroup(arrivedArmy);
      if (isRally) MoveGroupToLeader(call, arrivedArmy);
      const bool isFight = HexRules::IsCombatOutcome(outcome);
      const bool isUnplanned = isFight && !HexRules::IsCombatOutcome(army->moveIntent);
      if (isUnplanned && !arrivedArmy.moveCost && IsHumanPlayer(arrivedArmy.uid) &&
          !PayOnArrival(call, arrivedArmy, outcome)) {
        return SendHome(call, arrivedArmy);
      }
      if (!isFight && HexRules::IsCombatOutcome(army->moveIntent)) NotifyIfShielded(call, owner, arrivedArmy);
      // Taking over an enemy's post costs as much as an attack, even if nobody defends it.
      const bool takesPost = outcome == Outcome::ReinforceControlPoint &&
                             MovementUtils::GetMoveRedeemer(world.Context(), arrivedArmy, arrivedArmy.pos.next);
      if (!isFight && !takesPost) RefundAttack(call, arrivedArmy);
      switch (outcome) {
        case Outcome::ArrivedAtBase:
          return SendHome(call, arrivedArmy);  // unloads the army and removes it from the map
        case Outcome::StartHarvest:
        case Outcome::StartGroupHarvest: return BeginHarvest(call, arrivedArmy);
        case Outcome::StartPVECombat: return BeginFight(call, arrivedArmy);
        case Outcome::StartPVPCombat:
          if (owner && CombatUtils::IsPlayerBase(*owner)) return BeginSiege(call, arrivedArmy);
          return BeginFight(call, arrivedArmy);
        case Outcome::StartGroupCombat: return BeginSiege(call, arrivedArmy);
        // During the march, the target of a rally may have joined the rally's alliance, or a post may have lost its
        // defenders.
        case Outcome::ReinforceBase: return isRally ? SendHome(call, arrivedArmy) : Reinforce(call, arrivedArmy);
        case Outcome::ReinforceControlPoint: return isRally ? Occupy(call, arrivedArmy) : Reinforce(call, arrivedArmy);
        case Outcome::None:
          if (!isRally && army->moveIntent == Outcome::None) return world.Put(call, arrivedArmy);
          return SendHome(call, arrivedArmy);  // its target is gone
        default: return SendHome(call, arrivedArmy);
      }
    }
  }
  SchedulePatrol(call, army);
}

// ---- Orders

// Whether this is an ally's army that waits at the player's base or is on its way there, for a rally or as a defender.
bool IsGuest(Call& call, const EntityData& army) {
  const World::Entity home = OwnBase(call);
  return home && army.type == EntityType::Army && army.pos.next == home->pos.next &&
         !CombatUtils::AreEnemies(army, *home);
}

// Returns the army of the request; null unless it is the player's and can march.
World::Entity FindArmy(Call& call) {
  const World::Entity army = RequestedArmy(call);
  const bool canMarch = army && army->uid == call.Uid() && army->type == EntityType::Army &&
                        MovementUtils::CanMove(World::Of(call).Context(), *army);
  return canMarch ? army : nullptr;
}

// Prepares an army's march, and takes its cost. Returns an error; empty on success.
std::string_view BeginMarch(Call& call, EntityData& army, HexPos to) {
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  if (!WorldShared::ContinentUtils::IsValidPos(context, to) ||
      !WorldShared::WorldUtils::IsPlayableBiomeAt(context, to)) {
    return "cannot_move";
  }
  if (!MovementUtils::IsMoving(army) && to == army.pos.next) return "cannot_move";  // already there
  HexPos target = to;
  army.rallyLeaderEid.clear();
  if (Hux::Dot::Bool("isJoiningRally", call.data)) {
    EntityData* leader = RallyUtils::GetPendingRallyAt(context, to, army.aid, call.data["rallyLeaderEid"].Text());
    if (!leader || RallyUtils::IsRallyFull(context, *leader)) return "too_late";
    if (RallyUtils::CanJoinGroup(context, *leader, army) != WorldShared::RallyJoinOutcome::Success) {
      return "cannot_move";
    }
    army.moveIntent = Outcome::JoinGroup;
    army.rallyLeaderEid = leader->eid;
    target = leader->groupData->targetPos;  // joining costs as much as marching to the rally's target
  } else {
    army.moveIntent = HexRules::GetEnteredHexOutcome(context, army, to, HexRules::HexOutcomeLocation::MoveStart);
  }
  if (army.moveIntent == Outcome::MoveToHome) return "cannot_move";
  if (army.moveIntent == Outcome::ReinforceControlPoint &&
      !CanReinforce(call, *context.continent().GetOwnerAt(to), army)) {
    return "cannot_move";
  }
  const auto cost = MovementUtils::GetMoveRedeemer(context, army, target);
  if (cost && !Pay(call, {*cost})) return "cannot_afford";
  LeaveGroup(call, army);
  army.moveCost = cost;
  HexRules::GetMoveTargetId(context, army, to, army.moveTargetId, army.moveTargetType);
  if (army.harvestData) StopHarvest(call, army);
  return {};
}

void MarchTo(Call& call, const World::Entity& army, HexPos to) {
  EntityData leavingArmy = army ? *army : EntityData();
  const std::string_view refusal = army ? BeginMarch(call, leavingArmy, to) : "cannot_move";
  call.result = MakeResponse("MoveArmyResponse", refusal);
  if (!refusal.empty()) return;
  EndShieldForAttack(call, leavingArmy, to, leavingArmy.moveIntent);
  const World::Entity target = World::Of(call).Context().continent().GetOwnerAt(to);
  const bool isFight =
      leavingArmy.moveIntent == Outcome::StartPVPCombat || leavingArmy.moveIntent == Outcome::StartGroupCombat;
  if (target && isFight) WarnOfAttack(call, leavingArmy, *target);
  World::Of(call).March(call, leavingArmy, to);
  ScheduleArrival(call, leavingArmy.eid);
  call.result.Set("eid", leavingArmy.eid);
  call.result.Set("entities", engine::WriteRecord(std::vector{World::Of(call).FindEntity(leavingArmy.eid)}));
}

void MoveArmy(Call& call) { MarchTo(call, FindArmy(call), ReadHexPos(call.data, "dest_q", "dest_r")); }

// Applies a buff to the army if the buff is for the map. Leaves out the part that comes from player-wide talents,
// because they do not affect armies.
void AddBuff(Call& call, const std::shared_ptr<Buff>& buff, EntityData& army) {
  constexpr float kPercent = 100;  // with this base, GetAmount returns percentages unchanged
  if (buff->buffType != "world") return;
  const std::int32_t gain = Hux::Zentro::BuffLists::GetAmount(
      {buff}, kPercent, static_cast<std::int32_t>(call.Now()),
      [](std::string_view source) { return !WorldRulesFacade::Instance().GetCommanderConfig(source); });
  if (gain == 0) return;
  WorldShared::EntityAttribute& attribute = army.attributes.emplace_back();
  attribute.type = buff->GetParamValue("type");
  attribute.data = gain;
  attribute.expireTS = std::int64_t{buff->expiry} * 1000;
  if (buff->valueType == Buff::ValueType::Percent) attribute.stackType = WorldShared::StackType::Percent;
  attribute.tags = WorldBuffs::TagsOf(*buff);
  attribute.source = buff->id;
}

// Adds the buffs of the player and of the commander's talents, whose effect the client has already shown before the
// march.
void AddBuffs(Call& call, EntityData& army) {
  const Facts player(call);
  for (const auto& buff : player.Buffs()) AddBuff(call, buff, army);
  const auto talentBuffs =
      CommanderRules::GetTalentBuffs(army.configId, army.level, army.commanderTalents, player.BuffCatalog());
  for (const auto& buff : talentBuffs) AddBuff(call, buff, army);
}

void AssembleAndSendArmy(Call& call) { MarchTo(call, CreateArmy(call), ReadHexPos(call.data, "dest_q", "dest_r")); }

void StopAllArmies(Call& call, const Json& command) {
  const bool onlyCombats = command["onlyCombats"].Integer() != 0;
  if (World::IsOnIsland(call.player) && !onlyCombats) {  // the tutorial needs armies at home
    return BringArmiesHome(call);
  }
  const Json entities = call.player["world"]["userEntities"].DeepCopy();
  for (const Json& entity : entities.Items()) {
    const World::Entity army = World::Of(call).FindEntity(entity["eid"].Text());
    if (!army || army->type != EntityType::Army || (army->combatId.empty() && onlyCombats)) {
      continue;
    }
    const Json battle = FindBattle(call, army->combatId);
    if (!battle.IsNull() && battle["SimState"].Integer() == 0) {  // a battle that runs on the player's own client
      EndBattle(call, army->combatId, {});
      continue;
    }
    if (!MovementUtils::CanMove(World::Of(call).Context(), *army)) continue;  // in a battle with other players
    EntityData leavingArmy = *army;
    if (leavingArmy.harvestData) StopHarvest(call, leavingArmy);
    SendHome(call, leavingArmy);
  }
}

void SendArmyHome(Call& call) {
  const World::Entity home = OwnBase(call);
  const World::Entity army = RequestedArmy(call);
  if (army && army->uid != call.Uid() && IsGuest(call, *army) && !MovementUtils::IsMoving(*army) &&
      MovementUtils::CanMove(World::Of(call).Context(), *army)) {
    call.result = MakeResponse("MoveArmyResponse");
    return SendHome(call, *army);
  }
  const bool isOwn = army && army->uid == call.Uid();
  if (const EntityData* rally = isOwn ? RallyUtils::GetSharedHarvest(World::Of(call).Context(), *army) : nullptr) {
    call.result = MakeResponse("MoveArmyResponse");
    return LeaveHarvest(call, EntityData(*rally), *army);
  }
  MarchTo(call, home ? FindArmy(call) : nullptr, home ? home->pos.next : HexPos::Invalid);
}

// ---- Items for armies and bases

void SpeedUpArmy(Call& call, EntityData army, float percent) {
  const double now = static_cast<double>(call.NowMS());
  const double remainingFraction = 1 - percent / 100.0;
  // Scaling both times relative to now keeps the army's position, and shortens the rest of the way.
  for (std::int64_t* time : {&army.pos.prevTS, &army.pos.nextTS}) {
    *time = std::llround(now + (static_cast<double>(*time) - now) * remainingFraction);
  }
  World::Of(call).Put(call, army);
  ScheduleArrival(call, army.eid);
}

void RecallArmy(Call& call, const World::Entity& army) {
  GiveLootToOwner(call, *army);
  RefundMarch(call, *army);
  World::Of(call).Remove(call, army);
}

std::int64_t RemainingShieldCooldownMS(const WorldShared::ContinentContext& context, EntityData base) {
  std::int64_t left = 0;
  const bool isRunning = WorldShared::EntityAttributeUtils::GetRemainingTime(
      context, base, CombatUtils::SHIELD_COOLDOWN_ATTRIBUTE_ID, left);
  return isRunning ? left : 0;
}

// Whether an army has reached its target, but others still fight there.
bool IsWaitingForFight(const WorldShared::ContinentContext& context, const EntityData& army) {
  const World::Entity owner = context.continent().GetOwnerAt(army.pos.next);
  return owner && army.pos.nextTS <= context.clock().GetTimeMS() + kWaitForFightMS &&
         HasToWait(context, army, *owner, OutcomeAtTarget(context, AtTarget(army)));
}

bool CanUseItemOn(const WorldShared::ContinentContext& context, const EntityData& target,
                  const ConsumableConfigData& item) {
  if (target.type == EntityType::Base) {
    return item.Contains(CombatUtils::METHOD_ATTACK_SHIELD) &&
           RemainingShieldCooldownMS(context, target) <= kMaxClockDifferenceMS &&
           !CombatUtils::AnyArmyWillBeOrIsInAnyKindOfAttackPvPCombat(context, target);
  }
  const bool isForRallies = engine::ContainsText(item.tags, "rally");
  if (isForRallies != RallyUtils::HasGroup(target)) return false;
  if (target.harvestData) {
    return HarvestBoosts::IsForSpeed(context, target, item) || HarvestBoosts::IsForSkill(context, target, item);
  }
  const bool canSpeedUp = item.Contains("march_speedup") && !IsWaitingForFight(context, target);
  return MovementUtils::IsMoving(target) && (canSpeedUp || item.Contains("army_go_home"));
}

template <bool needsBuy>
void UseItem(Call& call) {
  const Json command = Hux::JSON::Parse(call.data["cmdData"].Text());
  const std::string eid(command["eid"].Text());
  const std::string itemId(command["itemId"].Text());
  const World::Entity target = World::Of(call).FindEntity(eid);
  const auto* item = WorldRulesFacade::Instance().GetConsumableConfigData(itemId);
  call.result = MakeResponse("UseItemResponse");
  call.result.Set("eid", eid);
  const bool isTheirs =
      target && (target->uid == call.Uid() || IsGuest(call, *target) ||
                 (target->type == EntityType::Army && RallyUtils::IsUserInvolved(*target, call.Uid())));
  if (!isTheirs || !item || !CanUseItemOn(World::Of(call).Context(), *target, *item) ||
      !PayForItem(call, Json::Table({{"itemId", itemId}, {"needsBuy", needsBuy}}))) {
    return call.result.Set("msg", "ID_ZENTRO_ERROR_UNKNOWN");
  }
  if (target->type == EntityType::Base) {
    SetShield(call, *target, item->duration);
  } else if (target->harvestData) {
    BoostHarvest(call, *target, *item);
  } else if (item->Contains("march_speedup")) {
    SpeedUpArmy(call, *target, item->dataValue);
  } else {
    RecallArmy(call, target);
  }
  if (const World::Entity changed = World::Of(call).FindEntity(eid)) {
    call.result.Set("entity", engine::WriteRecord(changed));
  }
}

const Routes routes({{"POST /world/moveArmy/*", MoveArmy},
                     {"POST /world/useItem/*", UseItem<false>},
                     {"POST /world/buyAndUseItem/*", UseItem<true>},
                     {"POST /world/assembleAndSendArmy/*", AssembleAndSendArmy},
                     {"POST /world/sendArmyHome/*", SendArmyHome},
                     {"POST /world/zindleCommand/Army/StopAllArmies", DoCommand<StopAllArmies>},
                     {"EVENT army-arrives", HandleArrival},
                     {"EVENT patrol-sets-out", ContinuePatrol}});

}  // namespace

bool HasFreeMarchSlot(Call& call) {
  const auto& entities = World::Of(call).Context().continent().GetEntitiesByUID(call.Uid());
  const auto away =
      std::ranges::count(entities, EntityType::Army, [](const World::Entity& each) { return each->type; });
  // The client's clock may be behind, so a rented slot still counts shortly after it has expired.
  return away < MarchRules::MaxMarches(Facts(call), call.NowMS() - kMaxClockDifferenceMS);
}

World::Entity CreateArmy(Call& call) {
  const World::Entity home = OwnBase(call);
  const std::string_view commanderId = call.data["commanderId"].Text();
  const Json commander = FindCommander(call, commanderId);
  const bool isFit = commander["health"].Number() > 0 && commander["recoveryEndTS"].Integer() == 0;
  const bool isAway = ArmyLedBy(call, commanderId) || IsOnIslands(call, commanderId);
  if (!home || !isFit || isAway || !HasFreeMarchSlot(call)) return nullptr;
  const auto army =
      std::make_shared<EntityData>(EntityType::Army, World::Of(call).Cid(), home->uid, ArmyEid(call, commanderId),
                                   home->faction, home->pos, static_cast<std::int32_t>(commander["level"].Integer(1)));
  EntityUtils::UpdateCommander(*army, commanderId, army->level, static_cast<float>(commander["health"].Number()),
                               engine::ReadRecord<Table<std::int32_t>>(commander["talentRanks"]));
  army->armyId = ValidDeckNumber(call.data["armyId"].Text());
  army->playerName = home->playerName;
  UpdateAllianceFields(call, *army);
  AddBuffs(call, *army);
  UpdatePower(call, *army);
  return army;
}

void SetShield(Call& call, EntityData base, std::int32_t seconds) {
  std::erase_if(base.attributes, [](const auto& each) { return each.type == CombatUtils::METHOD_ATTACK_SHIELD; });
  if (seconds > 0) {
    WorldShared::EntityAttribute& shield = base.attributes.emplace_back();
    shield.type = CombatUtils::METHOD_ATTACK_SHIELD;
    shield.data = seconds;
    shield.expireTS = call.NowMS() + std::int64_t{seconds} * 1000;
  }
  World::Of(call).Put(call, base);
}

void EndShield(Call& call, bool breaksShield, std::int32_t cooldownSeconds) {
  if (breaksShield) SetShield(call, *OwnBase(call), 0);
  if (breaksShield && cooldownSeconds <= 0) {
    cooldownSeconds = BalanceDataFacade::Instance().global_values().CeaseFireBreakCooldownSeconds;
  }
  const World::Entity home = OwnBase(call);
  const std::int64_t wait = std::int64_t{cooldownSeconds} * 1000;
  if (!home || wait <= RemainingShieldCooldownMS(World::Of(call).Context(), *home)) return;
  EntityData base = *home;
  WorldShared::EntityAttributeUtils::UpdateAttribute(base, {std::string(CombatUtils::SHIELD_COOLDOWN_ATTRIBUTE_ID),
                                                            0,
                                                            call.NowMS() + wait,
                                                            WorldShared::StackType::Add,
                                                            {},
                                                            {}});
  World::Of(call).Put(call, base);
}

void WarnOfAttack(Call& call, const EntityData& attacker, const EntityData& target) {
  if (!IsHumanPlayer(target.uid) || !call.backend.IsConnected(target.uid)) return;
  CombatInstanceIncomingEvent event;
  event.attackerName = attacker.playerName;
  event.hexPos = target.pos.next;
  event.isBase = target.type == EntityType::Base;
  call.Push(target.uid, "CombatManager", "CombatIncoming", engine::WriteRecord(event));
}

void AddLoot(EntityData& army, const Goods& goods) {
  if (goods.empty()) return;
  if (!army.lootData) army.lootData.emplace();
  Goods& loot = (*army.lootData)[std::string(engine::EnumName(army.faction))];
  loot.insert(loot.end(), goods.begin(), goods.end());
  loot = RedeemerObject::Flatten(loot);
}

void SendHome(Call& call, const EntityData& army) {
  World& world = World::Of(call);
  if (RallyUtils::HasGroup(army)) return DisbandRally(call, army);
  const World::Entity home = EntityUtils::GetHomeBase(world.Context(), army.uid);
  if (!home) return world.Put(call, army);
  EntityData leavingArmy = army;
  LeaveGroup(call, leavingArmy);
  if (MovementUtils::IsAtPos(leavingArmy, home->pos.next)) {
    GiveLootToOwner(call, leavingArmy);
    return world.Remove(call, world.FindEntity(leavingArmy.eid));
  }
  leavingArmy.rallyLeaderEid.clear();
  leavingArmy.combatId.clear();
  leavingArmy.moveIntent = Outcome::ArrivedAtBase;
  HexRules::GetMoveTargetId(world.Context(), leavingArmy, home->pos.next, leavingArmy.moveTargetId,
                            leavingArmy.moveTargetType);
  leavingArmy.moveCost.reset();  // the outbound march can no longer be refunded
  world.March(call, leavingArmy, home->pos.next);
  ScheduleArrival(call, army.eid);
}

bool TryToFreeHex(Call& call, HexPos pos) {
  const World& world = World::Of(call);
  const auto& continent = world.Context().continent();
  const World::Entity owner = continent.GetOwnerAt(pos);
  if (owner && owner->type == EntityType::Army && !world.Context().IsInCombat(*owner)) SendHome(call, *owner);
  return !continent.GetOwnerAt(pos);
}

void BringArmiesHome(Call& call) {
  const Json entities = call.player["world"]["userEntities"].DeepCopy();
  const auto find = [&](const Json& entity) { return World::Of(call).FindEntity(entity["eid"].Text()); };
  for (const Json& entity : entities.Items()) {
    const World::Entity armyBefore = find(entity);
    if (!armyBefore || armyBefore->type != EntityType::Army) continue;
    EndBattle(call, armyBefore->combatId, {});
    const World::Entity army = find(entity);
    if (!army) continue;  // it fought at home, so EndBattle has already removed it
    EntityData loadedArmy = *army;
    if (loadedArmy.harvestData) StopHarvest(call, loadedArmy);
    GiveLootToOwner(call, loadedArmy);
    World::Of(call).Remove(call, army);
  }
}

void RefundMarch(Call& call, const EntityData& army) {
  const ActingFor owner(call, call.players.Find(army.uid));
  if (army.moveCost && !call.player.IsNull()) Give(call, {*army.moveCost});
}

void ScheduleArrival(Call& call, const std::string& eid) {
  call.AtMS(World::Of(call).FindEntity(eid)->pos.nextTS, HandleArrival, ArmyEventData(eid));
}

// Schedules the next leg of a patrol if a player can see the army. Otherwise the army stays until a player sees it.
void SchedulePatrol(Call& call, const World::Entity& army) {
  World& world = World::Of(call);
  if (!world.patrols.contains(army->eid)) return;
  Json& departures = call.state["patrols"];  // numbers of the events, by eid; in old saved states, they are `true`
  // When a beaten patrol has come home, its departure from where it was attacked can still be scheduled.
  call.Cancel(departures[army->eid].Integer());
  if (world.IsWatched(call, *army)) {
    departures.Set(army->eid, call.LaterFromNow(kPatrolRestSeconds, ContinuePatrol, ArmyEventData(army->eid)));
  } else {
    departures.Remove(army->eid);
  }
}

Json MakeResponse(std::string_view type, std::string_view error) {
  return Json::Table({{"type", fmt::format("WorldShared.{}", type)}, {"err", error}});
}

HexPos ReadHexPos(const Json& data, std::string_view q, std::string_view r) {
  return {Hux::Dot::Integer(q, data, -1), Hux::Dot::Integer(r, data, -1)};
}

World::Entity ArmyLedBy(Call& call, std::string_view commanderId) {
  return World::Of(call).FindEntity(ArmyEid(call, commanderId));
}

World::Entity OwnBase(Call& call) { return EntityUtils::GetHomeBase(World::Of(call).Context(), call.Uid()); }

}  // namespace standins
