/*
 * Keeps a snapshot of who defends the gate of the player's base, the base's entity, the gate
 * building and the continent, and turns the player's defense actions into checks followed by
 * server requests. A new continent, commander or base event leads to UpdateState, which builds a
 * whole new snapshot. Damage is not part of the snapshot: its methods read it from the entity when
 * called, so a change inside the same entity only needs Notify. The action handlers first test the
 * current snapshot, then show a message, open a popup or send a request.
 */
#include "client/combat/reports/defense/BaseDefenseStore.h"

#include <algorithm>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/combat/reports/defense/BaseDefenseControllerView.h"
#include "client/combat/reports/defense/DefenseBuilder.h"
#include "client/combat/reports/defense/DefenseBuilderControllerView.h"
#include "client/combat/reports/defense/TurretHealthISDP.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/vivu/FrayBuilderControllerView.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/LocalGateUtils.h"
#include "client/region/windows/BaseHealthISDP.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Text.h"

using Hux::Zentro::Hub;
using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;

namespace BaseDefense {

// The copy is shallow: it shares the entity, building and context with the original, and only this
// one pointer differs. States already handed to views therefore keep their commander.
BaseDefenseState BaseDefenseState::WithGateCommander(std::shared_ptr<CommanderData> commander) const {
  BaseDefenseState copy = *this;
  copy.GateCommander = std::move(commander);
  return copy;
}

BaseDefenseState BaseDefenseState::WithBaseEntity(std::shared_ptr<WorldShared::EntityData> entity) const {
  BaseDefenseState copy = *this;
  copy.BaseEntity = std::move(entity);
  return copy;
}

// ---- Health and repair times

static WylCommon::WylLogger& DefenseLog() { return WylCommon::WylLogger::GetLogger<BaseDefenseStore>(); }

// GateHealth calls this too, so both throw when the state has no gate building or the rules lack
// its config. An empty state, as set on a change of continent, has no gate building.
std::int32_t BaseDefenseState::MaxGateHealth() const {
  if (!GateBuilding) {
    DefenseLog().Error("MaxGateHealth GateBuilding == null");
    throw std::runtime_error("the base has no gate");
  }
  if (const BuildingConfig* config = GateBuilding->Config()) return config->BaseHealth;
  DefenseLog().Error("MaxGateHealth buildingConfig == null buildingConfigId={0}", GateBuilding->buildingConfigId);
  throw std::runtime_error("the rules have no config for the gate");
}

// The fraction of the damage is cut off before subtracting: with 10 points and 2.9 damage, 2 is
// subtracted and 8 remain. Damage above the maximum gives 0 and not a negative number. Without an
// entity the damage stays 0, so the gate counts as whole.
std::int32_t BaseDefenseState::GateHealth() const {
  double damage = 0;
  if (BaseEntity) EntityAttributeUtils::GetModifiedValue(*context, *BaseEntity, EntityAttribute::BASE_DAMAGE, damage);
  return std::max(MaxGateHealth() - static_cast<std::int32_t>(damage), 0);
}

std::int64_t BaseDefenseState::GetExpireTS(std::string_view attribute) const {
  return BaseEntity ? EntityAttributeUtils::GetMaxExpireTS(*context, *BaseEntity, attribute) : -1;
}
std::int64_t BaseDefenseState::GateRepairTS() const { return GetExpireTS(EntityAttribute::BASE_DAMAGE_COOLDOWN); }
std::int64_t BaseDefenseState::CriticalRelocateTS() const {
  return GetExpireTS(EntityAttribute::BASE_CRITICAL_COOLDOWN);
}
// Checks for damage first, so a missing entity gives 0 here, unlike the other times, which give
// -1.
std::int64_t BaseDefenseState::TurretRepairTS() const {
  return IsAnyTurretDamaged() ? GetExpireTS(EntityAttribute::BASE_TURRET_REPAIR_TS) : 0;
}

// The mere presence of a turret health attribute counts as damage, whatever its value.
bool BaseDefenseState::IsAnyTurretDamaged() const {
  return BaseEntity && EntityAttributeUtils::ContainsType(*context, *BaseEntity, EntityAttribute::BASE_TURRET_HEALTH);
}

// Each damaged turret has its own attribute, whose source is the turret's ID as text, such as
// "103". A turret without an entry, an index without an ID (-1) and a missing entity all count as
// full health, 1.
float BaseDefenseState::GetTurretHealth(std::int32_t turretIndex) const {
  const std::int32_t id = LocalGateUtils::GetTurretID(turretIndex);
  if (id == -1 || !BaseEntity) return 1;
  const Table<double> healthById =
      EntityAttributeUtils::GetValuesSourceLookup(*context, *BaseEntity, EntityAttribute::BASE_TURRET_HEALTH);
  const double* health = healthById.Find(std::to_string(id));
  return health ? static_cast<float>(*health) : 1;
}

// ---- Updates

BaseDefenseStore::BaseDefenseStore() {
  RegisterHandler(&BaseDefenseStore::OnContinentContextChanged);
  RegisterHandler(&BaseDefenseStore::OnOpenBaseDefenseScreen);
  RegisterHandler(&BaseDefenseStore::OnEditDefense);
  RegisterHandler(&BaseDefenseStore::OnOpenDefenseBuilderScreen);
  RegisterHandler(&BaseDefenseStore::OnSaveDefense);
  RegisterHandler(&BaseDefenseStore::OnRepairTurrets);
  RegisterHandler(&BaseDefenseStore::OnRepairGate);
  RegisterHandler(&BaseDefenseStore::OnOpenFrayBuilderScreen);
  RegisterHandler(&BaseDefenseStore::OnTurretHealthChanged);
}

// The order matters: the listener must leave the old context's lookup before `context` is
// replaced, or the old continent would go on calling this store. Resetting isBusy keeps a repair
// that is pending on the old continent from blocking repairs on the new one.
void BaseDefenseStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  const Hux::Action<> listener{this, &BaseDefenseStore::OnEntitiesChanged};
  if (context) context->caches().entityLookup.onChanged -= listener;
  context = action.context;
  if (context) context->caches().entityLookup.onChanged += listener;
  ListenToOwned();
  isBusy = false;
  SetState({});  // the old state may belong to another player
  // Returns early if the new continent has no home base, in which case the empty state set above
  // remains.
  UpdateState();
}

// Listens again for each new context, because stores exist before the hub and outlive it.
void BaseDefenseStore::ListenToOwned() {
  // Without this, every change of context would add another set of listeners, and one event would
  // rebuild the state several times.
  StopListening();
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange, &BaseDefenseStore::OnCommandersChanged);
  Listen<BaseManager>(&BaseManager::onBaseUpdated, &BaseDefenseStore::OnBaseUpdated);
  Listen<BaseManager>(&BaseManager::OnFetchedBasesComplete, &BaseDefenseStore::OnBasesFetched);
}

// Compares pointers, so it reacts when the home base appears or its entity is replaced, but not
// when attributes change within the same entity. `context` needs no null check, as the listener is
// attached only while there is one.
void BaseDefenseStore::OnEntitiesChanged() {
  if (context->GetHomeBaseEntity() != GetState()->BaseEntity) UpdateState();
}

// Leaves the present state alone when there is no base, so a caller that wants it cleared must do
// that first. The new state is filled completely before SetState, so views never see a mix of old
// and new values.
void BaseDefenseStore::UpdateState() {
  const auto base = context ? context->GetHomeBaseEntity() : nullptr;
  if (!base || !LocalPlayerUtils::HasBase()) return;
  State next;
  next.GateCommander = CommanderUtils::GetCommanderData(LocalPlayerUtils::GateCommanderId());
  next.BaseEntity = base;
  next.GateBuilding = LocalBuildingUtils::GetHighestLevelBuildingOfClass(BuildingConfig::GATE);
  next.context = context;
  SetState(std::move(next));
}

// ---- Player actions

void BaseDefenseStore::ShowError(const std::string& text) {
  // Refusals because of combat call SpawnTextUI directly instead of this method, so they play no
  // error sound.
  FloatingTextManager::SpawnTextUI(text);
  WylGameplay::AudioManager::Play("ui_error");
}

void BaseDefenseStore::OnOpenBaseDefenseScreen(const OpenBaseDefenseScreen&) { BaseDefenseControllerView::Open(); }
void BaseDefenseStore::OnOpenDefenseBuilderScreen(const OpenDefenseBuilderScreen&) {
  DefenseBuilderControllerView::Open();
}
void BaseDefenseStore::OnOpenFrayBuilderScreen(const OpenFrayBuilderScreen&) {
  Vivu::FrayBuilderControllerView::Open();
}

// A defender without health is not preselected; the empty ID tells Prepare to select nobody.
// Prepare comes before the dispatch because the popup shows what it puts into the ArmySelectStore.
void BaseDefenseStore::OnEditDefense(const EditDefense&) {
  const auto& defender = GetState()->GateCommander;
  const bool canDefend = defender && ClientCommanderUtils::GetHealth(*defender) > 0;
  DefenseBuilder::Prepare(canDefend ? defender->commanderId : "");
  ReactiveViewLayer::Dispatcher::Dispatch(OpenDefenseBuilderScreen{});
}

bool BaseDefenseStore::IsInCombat() const {
  const auto& base = GetState()->BaseEntity;
  return context && base && context->IsInCombat(*base);
}

// The save button calls this even while it looks disabled, so every condition is checked here
// again. An unknown or empty commander ID is ignored without a message.
void BaseDefenseStore::OnSaveDefense(const SaveDefense& action) {
  const auto commander = CommanderUtils::GetCommanderData(action.commanderId);
  if (!commander) return;
  if (IsInCombat()) return FloatingTextManager::SpawnTextUI("ID_UI_GATE_SWAP_COMBAT");
  if (ClientCommanderUtils::GetHealth(*commander) == 0) {
    return ShowError("ID_COMMANDER_INJURED_" + engine::ToUpper(LocalPlayerUtils::Faction()));
  }
  // Armies at the gate don't count as busy, or the current defender could not be saved with
  // another deck.
  if (context && ClientCommanderUtils::IsBusy(*context, *commander, /*countGateArmiesAsBusy=*/false)) {
    // Without an AvEManager the general message is shown.
    const auto* runs = Hub::Find<AvEManager>();
    const bool isOnIslands = runs && runs->IsCommanderInAnyAvE(action.commanderId);
    return ShowError(isOnIslands ? "ID_COMMANDER_AWAY_AVE" : "ID_COMMANDER_AWAY");
  }
  const auto& defender = GetState()->GateCommander;
  // If "ada" defends with deck "0", saving "ada" with deck "1" sends a command, but saving "0"
  // again sends none and just closes the popup. When TryCommand refuses, the popup stays open so
  // that the player can choose again.
  const bool isNew =
      !defender || defender->commanderId != action.commanderId || LocalPlayerUtils::GateArmyId() != action.deckId;
  if (isNew && !ZindleManager::TryCommand(
                   std::make_shared<Zindle::Region::SetBaseDefender>(action.deckId, action.commanderId))) {
    return;
  }
  ReactPopup::Close<DefenseBuilderControllerView>();
}

// Returns whether the cooldown of a repair has time left.
static bool IsCoolingDown(const WorldShared::ContinentContext& context, WorldShared::EntityData& base,
                          std::string_view cooldown) {
  std::int64_t millisLeft = 0;
  // A cooldown that isn't found, or has exactly 0 milliseconds left, counts as over.
  return EntityAttributeUtils::GetRemainingTime(context, base, cooldown, millisLeft) && millisLeft > 0;
}

void BaseDefenseStore::OnRepairGate(const RepairGate&) {
  const State& state = *GetState();
  // isBusy swallows further taps until the answer to the first request arrives.
  if (!state.BaseEntity || isBusy || state.GateHealth() >= state.MaxGateHealth()) return;
  if (IsInCombat()) return FloatingTextManager::SpawnTextUI("ID_UI_GATE_REPAIR_COMBAT");
  if (IsCoolingDown(*context, *state.BaseEntity, EntityAttribute::BASE_DAMAGE_COOLDOWN)) {
    // While the cooldown runs, items are offered instead of the free repair. Notify is enough as
    // the callback, because GateHealth reads the damage afresh.
    return ItemSelectorPopup::Open(
        std::make_shared<BaseHealthISDP>(context, Hux::Action<>{this, &BaseDefenseStore::Notify}));
  }
  auto* world = Hub::Find<WorldManager>();
  if (!world) return;
  // Set only after the manager is found, since nothing would reset it otherwise, and before the
  // call, so that the callback is sure to run later than this line.
  isBusy = true;
  world->RepairBase(context->continent().CID(), state.BaseEntity->eid,
                    [this](const std::string&, const WorldManager::Response&) {
                      isBusy = false;
                      UpdateState();
                    });
}

void BaseDefenseStore::OnRepairTurrets(const RepairTurrets&) {
  // Damage implies that BaseEntity is set, and UpdateState sets that only together with a context,
  // so both can be dereferenced below.
  if (!GetState()->IsAnyTurretDamaged()) return;
  if (IsInCombat()) return FloatingTextManager::SpawnTextUI("ID_UI_GATE_REPAIR_COMBAT");
  if (IsCoolingDown(*context, *GetState()->BaseEntity, EntityAttribute::BASE_TURRET_REPAIR_TS)) {
    return ItemSelectorPopup::Open(std::make_shared<TurretHealthISDP>(context));
  }
  ZindleManager::TryCommand(std::make_shared<Zindle::Region::RepairBaseTurrets>(context));
  // The state object stays the same, so views have to be told to read the turrets again.
  Notify();
}

}  // namespace BaseDefense
