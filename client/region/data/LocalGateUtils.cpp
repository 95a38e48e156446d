/*
 * Works out the condition of the player's home base. Unlocks decide the state of a single
 * building, the gate commander's health decides the defense, and attributes of the base's entity
 * on the continent decide the state of turret and village. The last two share HomeBaseState for
 * finding the entity, and IsBroken joins them for the tutorial condition at the end. The turret
 * lookups stand apart: they read the base layout in the rules and need no entity.
 */
#include "client/region/data/LocalGateUtils.h"

#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/data/BuildingData.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/WorldManager.h"

using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;

LocalGateUtils::State LocalGateUtils::GetState(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  const RegionObjects* object =
      config ? RulesFacade::Instance().GetRegionObjectsConfigForBuildingType(config->BuildingType) : nullptr;
  // A missing row or region object counts as locked, so Ready always rests on a real unlock id.
  return object && LocalPlayerUtils::IsUnlocked(object->unlockId) ? State::Ready : State::Locked;
}

LocalGateUtils::DefenseState LocalGateUtils::GetDefenseState() {
  // The commander's id is requested only if there is a base. An empty id, an unknown commander and
  // one without health all end as Undefended.
  const std::string id = LocalPlayerUtils::HasBase() ? LocalPlayerUtils::GateCommanderId() : std::string();
  const auto commander = id.empty() ? nullptr : LocalPlayerUtils::GetCommanderById(id);
  return commander && commander->health > 0 ? DefenseState::Defended : DefenseState::Undefended;
}

// Returns the state of the home base's entity on the continent; Pristine if there is no entity.
template <class State>
static State HomeBaseState(State (*getState)(const ClientContinentContext&, WorldShared::EntityData&)) {
  const auto context = WorldManager::PrimaryContinentContext();
  const auto base = context ? WorldShared::EntityUtils::GetHomeBase(*context, LocalPlayerUtils::uid()) : nullptr;
  // Pristine can therefore also mean that the continent or the entity is not available yet.
  return base ? getState(*context, *base) : State::Pristine;
}

LocalGateUtils::TurretState LocalGateUtils::GetTurretState() {
  // The state type is spelled out because a lambda cannot be deduced as a function pointer. The
  // lambda must stay without captures to convert to one.
  return HomeBaseState<TurretState>([](const ClientContinentContext& context, WorldShared::EntityData& base) {
    // The presence of the attribute marks damage; its value is not read.
    if (!EntityAttributeUtils::ContainsType(context, base, EntityAttribute::BASE_TURRET_HEALTH)) {
      return TurretState::Pristine;
    }
    std::int64_t millisecondsLeft = 0;
    if (!EntityAttributeUtils::GetRemainingTime(context, base, EntityAttribute::BASE_TURRET_REPAIR_TS,
                                                millisecondsLeft)) {
      return TurretState::ReadyToRepair;
    }
    const std::int64_t freeDuration = std::int64_t{1000} * BuffUtils::GetBuffAmount("free_gate_duration", 1);
    // The buff amount is in seconds. With 300 the limit is 300000 ms: at 300000 left the turret
    // still counts as damaged, and at 299999 it is ready to repair. Without a buff amount, repair
    // has to wait for the time to run out.
    return millisecondsLeft >= freeDuration ? TurretState::DamagedOrDestroyed : TurretState::ReadyToRepair;
  });
}

LocalGateUtils::VillageState LocalGateUtils::GetVillageState() {
  return HomeBaseState<VillageState>([](const ClientContinentContext& context, WorldShared::EntityData& base) {
    double damage = 0;
    EntityAttributeUtils::GetModifiedValue(context, base, EntityAttribute::BASE_DAMAGE, damage);
    // `damage` starts at 0, so a base for which no damage is reported is pristine.
    if (damage <= 0) return VillageState::Pristine;
    std::int64_t millisecondsLeft = 0;
    // Only the returned flag matters here; the time left is not used, and no buff shortens the
    // wait as it does for the turret.
    return EntityAttributeUtils::GetRemainingTime(context, base, EntityAttribute::BASE_DAMAGE_COOLDOWN,
                                                  millisecondsLeft)
               ? VillageState::Damaged
               : VillageState::ReadyToRepair;
  });
}

bool LocalGateUtils::IsBroken() {
  // ReadyToRepair also counts as broken, so the end of a cooldown alone does not make this false.
  return GetTurretState() != TurretState::Pristine || GetVillageState() != VillageState::Pristine;
}

// ---- The towers in battles

static const config::CommanderLayoutConfigManager::ConfigObject* FindTurret(std::int32_t turretIndex) {
  const auto* layouts = config::CommanderLayoutConfigManager::Instance();
  const auto* layout = layouts ? layouts->Data.Find(BySide("Tehlani_Base_0", "Kovant_Base_0")) : nullptr;
  if (!layout) return nullptr;
  for (const auto& object : layout->Objects) {
    // The index counts only objects with a persistent id, because the decrement is skipped when
    // the id is 0. With the ids 0, 7, 0, 9, index 0 finds 7, index 1 finds 9 and index 2 finds
    // nothing.
    if (object.PersistentId != 0 && turretIndex-- == 0) return &object;
  }
  return nullptr;
}

std::int32_t LocalGateUtils::GetTurretID(std::int32_t turretIndex) {
  const auto* turret = FindTurret(turretIndex);
  return turret ? turret->PersistentId : -1;
}

std::string_view LocalGateUtils::GetTurretPrefab(std::int32_t turretIndex) {
  const auto* turret = FindTurret(turretIndex);
  // An unknown index or an entity without a setup row leads to an empty name instead of an error.
  const EntitySetupConfig* setup =
      turret ? RulesFacade::Instance().rules->EntitySetupConfigs.Find(turret->EntityID) : nullptr;
  return setup ? std::string_view(setup->PrefabName) : std::string_view();
}

static const NUEStatus isBaseOnFire("BaseOnFire", &LocalGateUtils::IsBroken);
