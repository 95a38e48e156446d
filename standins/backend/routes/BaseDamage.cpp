/*
 * Keeps the damage of a base as attributes of its entity: lost gate points, the health of each
 * damaged turret, and timers that hold an end time. A battle result goes through TurretHealthAfter
 * to DamageBase, which changes a copy of the base and hands it to SaveBase. SaveBase stores the
 * copy and plans an ApplyEndedTimers call for each running timer; that call loads the base afresh,
 * applies what is due and saves again, so repairs go on by themselves. The player's requests use
 * the same functions for due repairs, after paying to shorten a timer where needed.
 */
#include "standins/backend/routes/BaseDamage.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/Prices.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "engine/core/Class.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Raids.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;
using WorldShared::EntityData;
using WorldShared::EntityUtils;
using WorldShared::StackType;

// A missing timer and an ended one both give 0, so callers must check separately that there is
// something to repair.
std::int64_t TimerMSLeft(const World& world, EntityData& base, std::string_view type) {
  std::int64_t left = 0;
  const bool isRunning = EntityAttributeUtils::GetRemainingTime(world.Context(), base, type, left);
  return isRunning ? std::max<std::int64_t>(left, 0) : 0;
}

// The attribute's value stays 0, as only its end counts: an absolute time in milliseconds, not a
// duration.
void SetTimerEnd(EntityData& base, std::string_view type, std::int64_t end) {
  EntityAttributeUtils::UpdateAttribute(base, {std::string(type), 0, end, StackType::Add, {}, {}});
}

// Whether the gate has been without health for too long. A repair removes the time limit, and so does speeding up the
// repair, with an item or with currency.
bool HasRepairTimeRunOut(const World& world, const EntityData& base) {
  // Compares the end time itself, because TimerMSLeft would also return 0 for a base that has no
  // time limit at all.
  return std::ranges::any_of(base.attributes, [&](const EntityAttribute& each) {
    return each.type == EntityAttribute::BASE_CRITICAL_COOLDOWN && each.expireTS <= world.Context().clock().GetTime();
  });
}

// Returns whether a repair was due.
bool RepairGateIfDue(const World& world, EntityData& base) {
  const WorldShared::ContinentContext& context = world.Context();
  const std::int32_t damage = EntityAttributeUtils::GetValueAsInt(context, base, EntityAttribute::BASE_DAMAGE);
  if (damage <= 0 || TimerMSLeft(world, base, EntityAttribute::BASE_DAMAGE_COOLDOWN) > 0) return false;
  const std::int32_t maxHealth = EntityAttributeUtils::GetValueAsInt(context, base, EntityAttribute::BASE_MAX_HEALTH);
  // Gives back a single point: with damage 2 and a maximum of 4, the new health is 4 - 2 + 1 = 3,
  // which leaves damage 1.
  EntityUtils::RepairBase(context, base, maxHealth - damage + 1, maxHealth);
  return true;
}

// Returns whether a repair was due, or is due within `freeTime` milliseconds.
bool RepairTurretsIfDue(const World& world, EntityData& base, std::int64_t freeTime = 0) {
  // Without the check for damaged turrets, a base with no timer would count as due, since its time
  // left is 0.
  if (!EntityAttributeUtils::ContainsType(base, EntityAttribute::BASE_TURRET_HEALTH) ||
      TimerMSLeft(world, base, EntityAttribute::BASE_TURRET_REPAIR_TS) > freeTime) {
    return false;
  }
  // Unlike the gate, all turrets become whole at once: a turret without this attribute has full
  // health.
  EntityAttributeUtils::RemoveByType(base, EntityAttribute::BASE_TURRET_HEALTH);
  EntityAttributeUtils::RemoveByType(base, EntityAttribute::BASE_TURRET_REPAIR_TS);
  return true;
}

// Declared early because SaveBase plans this call, and the call itself ends in SaveBase.
void ApplyEndedTimers(Call& call);

// Stores the base, which sends the change to all who watch that sector, and calls ApplyEndedTimers when one of its
// timers ends.
void SaveBase(Call& call, EntityData base) {
  World& world = World::Of(call);
  // A call that came slightly too early would find time left, change nothing and plan no other
  // call, so the repair would stall.
  constexpr double kToleranceSeconds = 1;  // because times are rounded
  // Each save plans calls for all running timers again, so several may exist for one timer. That
  // does no harm to the result, as ApplyEndedTimers looks at the current state and skips what is
  // not due.
  for (const std::string_view type : {EntityAttribute::BASE_DAMAGE_COOLDOWN, EntityAttribute::BASE_TURRET_REPAIR_TS,
                                      EntityAttribute::BASE_CRITICAL_COOLDOWN}) {
    const std::int64_t left = TimerMSLeft(world, base, type);
    if (left > 0)
      call.Later(static_cast<double>(left) / 1000 + kToleranceSeconds, ApplyEndedTimers,
                 Json::Table({{"eid", base.eid}}));
  }
  world.Put(call, std::move(base));
}

// Moves a base that has lost its gate to another position, and repairs it.
void RelocateBase(Call& call, EntityData base) {
  SendMail(call, base.uid,
           Json::Table({{"mtype", "mass_basic"},
                        {"subject", "ID_MAIL_MOVED_SUBJECT"},
                        {"title", "ID_MAIL_MOVED_SUBJECT"},
                        {"body", "ID_MAIL_MOVED_BODY"}}));
  // Without these two attributes the gate is back at full health. Damage to turrets is not touched
  // here.
  for (const std::string_view type : {EntityAttribute::BASE_DAMAGE, EntityAttribute::BASE_DAMAGE_COOLDOWN}) {
    EntityAttributeUtils::RemoveByType(base, type);
  }
  MoveToRandomHex(call, std::move(base));
}

void ApplyEndedTimers(Call& call) {
  constexpr double kRetryDelaySeconds = 60;  // until the next try if there is a battle
  World& world = World::Of(call);
  const World::Entity entity = world.FindEntity(call.data["eid"].Text());
  if (!entity) return;
  EntityData base = *entity;
  const bool hasFallen = HasRepairTimeRunOut(world, base);
  // A base in battle is neither moved nor repaired; the same event is tried again until the battle
  // is over.
  if (world.Context().IsInCombat(base)) {
    call.Later(kRetryDelaySeconds, ApplyEndedTimers, call.data);
    return;
  }
  // Comes before the repairs, as a point given back to the gate now would be too late to keep the
  // base in place.
  if (hasFallen) return RelocateBase(call, std::move(base));
  // Two separate statements, so that a repaired gate does not keep the turrets from being checked.
  const bool isGateRepaired = RepairGateIfDue(world, base);
  const bool areTurretsRepaired = RepairTurretsIfDue(world, base);
  // Saving also plans the call for the next gate point if its timer is running. If nothing was
  // due, there is nothing to store or plan.
  if (isGateRepaired || areTurretsRepaired) SaveBase(call, std::move(base));
}

// ---- Repairs by the player

void RepairBase(Call& call) {
  World& world = World::Of(call);
  const World::Entity home = OwnBase(call);
  if (!home || home->eid != Dot::String("eid", call.data)) return call.Refuse();
  EntityData base = *home;
  // The request cannot shorten the wait. It only succeeds once the timer has ended, which can be
  // just before the planned event comes.
  if (world.Context().IsInCombat(base) || !RepairGateIfDue(world, base)) return call.Refuse();
  SaveBase(call, std::move(base));
  call.result = MakeResponse("Response");
}

// Has the player pay for a speed-up: with an item, or with currency for all the time that is left. Returns the
// milliseconds to skip; 0 if the player can't pay, or no time is left.
std::int64_t PayForSpeedup(Call& call, const Json& command, std::string_view use, std::int64_t left) {
  const std::string itemId = Dot::String("itemId", command);
  // Checked before any payment, so that nothing is spent on a timer that is not running.
  if (left <= 0) return 0;
  if (itemId.empty()) {
    const Facts player(call);
    // The price is for whole seconds, rounded down: 1,999 ms left count as 1 second.
    const std::int32_t price = Prices::OfSpeedup(static_cast<std::int32_t>(left / 1000), RushCost::RushCostType::Gate,
                                                 player, CommandTimeMS(call, command));
    return Dot::Bool("needsBuy", command) && PayHardCurrency(call, price, Dot::Long("hcCost", command)) ? left : 0;
  }
  const auto* item = WorldRulesFacade::Instance().GetConsumableConfigData(itemId);
  // PayForItem comes last, so an item without the right use is refused but not used up. The result
  // may exceed the time left; SpeedUpRepair then simply ends the timer.
  return item && item->Contains(use) && PayForItem(call, command) ? item->SkippedMS() : 0;
}

void SpeedUpRepair(Call& call, const Json& command, std::string_view use, std::string_view timer) {
  const World& world = World::Of(call);
  const World::Entity home = OwnBase(call);
  if (!home) return call.Refuse();
  EntityData base = *home;
  const std::int64_t left = TimerMSLeft(world, base, timer);
  const std::int64_t skipped = PayForSpeedup(call, command, use, left);
  if (skipped <= 0) return call.Refuse();
  if (skipped < left) {
    // With 3,600,000 ms left and 900,000 skipped, the timer ends 2,700,000 ms from now.
    SetTimerEnd(base, timer, call.NowMS() + left - skipped);
  } else {
    // The timer must go first, because the repair functions below do nothing while it has time
    // left. What an item skips beyond the end is lost: the gate still gets one point, not several.
    EntityAttributeUtils::RemoveByType(base, timer);
    if (timer == EntityAttribute::BASE_DAMAGE_COOLDOWN) {
      RepairGateIfDue(world, base);
    } else {
      RepairTurretsIfDue(world, base);
    }
  }
  // Stands outside the branches above, so that even a speed-up which doesn't finish the repair
  // lifts the time limit for the gate.
  if (timer == EntityAttribute::BASE_DAMAGE_COOLDOWN) {
    EntityAttributeUtils::RemoveByType(base, EntityAttribute::BASE_CRITICAL_COOLDOWN);
  }
  SaveBase(call, std::move(base));
}

// The use given here must be among those of the item, and the timer is the one it shortens; the
// two have to match.
void UseItemOnBaseHealth(Call& call, const Json& command) {
  SpeedUpRepair(call, command, "baseHealth_speedup", EntityAttribute::BASE_DAMAGE_COOLDOWN);
}

void UseItemOnTurretHealth(Call& call, const Json& command) {
  SpeedUpRepair(call, command, "turret_speedup", EntityAttribute::BASE_TURRET_REPAIR_TS);
}

void RepairBaseTurrets(Call& call, const Json& command) {
  const World::Entity home = OwnBase(call);
  if (!home) return call.Refuse();
  EntityData base = *home;
  // Costs nothing: the player may finish the repair early once the time left is within the free
  // seconds. With more time left, or no damaged turret, the request is refused.
  const std::int32_t free =
      Prices::FreeSeconds(RushCost::RushCostType::Gate, Facts(call), CommandTimeMS(call, command));
  if (!RepairTurretsIfDue(World::Of(call), base, std::int64_t{free} * 1000)) return call.Refuse();
  SaveBase(call, std::move(base));
}

// ---- Scripts

// {"uid": 1001, "damage": 2, "turrets": [0.3, 0]} damages the player's base; {"uid": 1001, "in": 30} sends a raider.
void DamageBaseByScript(Call& call) {
  // The list has no ids, so they are counted up from here: [0.3, 0] means 0.3 for turret 103 and 0
  // for turret 104.
  constexpr int kFirstTurret = 103;  // its id in commander_layouts.json
  World& world = World::Of(call);
  const World::Entity base = EntityUtils::GetHomeBase(world.Context(), call.data["uid"].Integer());
  if (!base) return call.Refuse("the player has no base on the map");
  // With "in", only the raider is sent, and "damage" and "turrets" have no effect.
  if (call.data.Has("in") && !SendRaider(call, base->uid, call.data["in"].Number())) {
    return call.Refuse("no raider can reach the base");
  }
  TurretHealth turrets;
  int id = kFirstTurret;
  for (const Json& health : call.data["turrets"].Items()) {
    turrets[id] = static_cast<float>(health.Number());
    ++id;
  }
  if (!call.data.Has("in")) DamageBase(call, base, static_cast<std::int32_t>(call.data["damage"].Integer()), turrets);
  // Looks the base up again, since DamageBase changes a copy and stores that, not the entity found
  // above.
  call.result = engine::WriteRecord(world.FindEntity(base->eid));
}

// Handlers that take a command are wrapped in DoCommand; the others read call.data themselves.
const Routes routes({{"POST /world/repairBase/*", RepairBase},
                     {"POST /world/zindleCommand/Region/UseItemOnBaseHealth", DoCommand<UseItemOnBaseHealth>},
                     {"POST /world/zindleCommand/Region/UseItemOnTurretHealth", DoCommand<UseItemOnTurretHealth>},
                     {"POST /world/zindleCommand/Region/RepairBaseTurrets", DoCommand<RepairBaseTurrets>},
                     {"EVENT base-goes-on", ApplyEndedTimers},
                     {"SCRIPT siege", DamageBaseByScript}});

}  // namespace

// Returns what a battle has left of the base's turrets. Leaves out the commander's own towers, which are whole again in
// the next battle.
TurretHealth TurretHealthAfter(const ArmyCombatResultData& defender) {
  TurretHealth turrets;
  constexpr std::size_t kMaxBuildings = WylCombatSim::PlayerInfo::NUM_PERSISTENT_BUILDINGS;
  // Ids and health are parallel lists, so the shorter one sets the limit, and so does the fixed
  // number of buildings.
  const std::size_t count =
      std::min({kMaxBuildings, defender.persistentBuildingIds.size(), defender.persistentBuildingHealth.size()});
  for (std::size_t i = 0; i < count; ++i) {
    const int id = defender.persistentBuildingIds[i];
    if (id <= config::CommanderLayoutConfigManager::COMMANDER_DEFENSE_UPPER_ID) continue;
    // The maximum is raised to at least 1 below, so that an id without one can't cause a division
    // by zero.
    const std::int32_t maxHealth = WorldShared::CombatUtils::GetBuildingMaxHealth(defender.buildingMaxHealths, id);
    // Both values are in points, so the result is a fraction.
    turrets[id] = defender.persistentBuildingHealth[i] / static_cast<float>(std::max(maxHealth, 1));
  }
  return turrets;
}

// Zero points leave the gate alone, and turrets that are not in the map keep their earlier health.
void DamageBase(Call& call, const World::Entity& base, std::int32_t points, const TurretHealth& turrets) {
  const World& world = World::Of(call);
  EntityData damagedBase = *base;
  if (points > 0) EntityUtils::AddBaseDamage(world.Context(), damagedBase, points);
  bool isAnyDamaged = false;
  for (const auto& [id, health] : turrets) {
    const std::string source = std::to_string(id);
    // Health is the state after the battle, not a loss, so it replaces the old entry instead of
    // adding to it. A turret reported whole just loses its entry.
    std::erase_if(damagedBase.attributes, [&](const EntityAttribute& old) {
      return old.type == EntityAttribute::BASE_TURRET_HEALTH && old.source == source;
    });
    if (health >= 1) continue;
    EntityAttributeUtils::AddAttribute(
        damagedBase, {std::string(EntityAttribute::BASE_TURRET_HEALTH), health, 0, StackType::Add, {}, source});
    isAnyDamaged = true;
  }
  // All turrets share one timer, which starts anew whenever a turret is reported damaged, even if
  // it was so before.
  if (isAnyDamaged) {
    const auto& values = BalanceDataFacade::Instance().global_values();
    SetTimerEnd(damagedBase, EntityAttribute::BASE_TURRET_REPAIR_TS,
                call.NowMS() + std::int64_t{values.BaseTurretFreeRepairSeconds} * 1000);
  }
  SaveBase(call, std::move(damagedBase));
}

std::int32_t EstimateStars(double power, double otherPower) {
  // Rounds down before subtracting: equal power gives 2 - 1 = 1 star, 1.5 times the power 3 - 1 =
  // 2, and double 4 - 1 = 3. A weaker winner still gets 1.
  return std::clamp(static_cast<std::int32_t>(2 * power / std::max(otherPower, 1.0)) - 1, 1, 3);
}

}  // namespace standins
