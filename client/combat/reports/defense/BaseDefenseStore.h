#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/combat/reports/defense/BaseDefenseActions.h"
#include "client/region/BuildingActions.h"
#include "client/rules/world/EntityData.h"
#include "client/ui/view/Listening.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

struct BaseData;
struct BuildingData;
struct CommanderData;

namespace BaseDefense {

// The defender of the player's base on the continent, and the base's damage. The world server keeps the damage in the
// entity on the map, so the methods always return current values. Times are in milliseconds.
struct BaseDefenseState {
  std::shared_ptr<CommanderData> GateCommander;  // null: nobody defends the gate
  std::shared_ptr<WorldShared::EntityData> BaseEntity;
  std::shared_ptr<BuildingData> GateBuilding;
  std::shared_ptr<ClientContinentContext> context;  // the continent on which the base stands

  BaseDefenseState WithGateCommander(std::shared_ptr<CommanderData> commander) const;      // returns a changed copy
  BaseDefenseState WithBaseEntity(std::shared_ptr<WorldShared::EntityData> entity) const;  // returns a changed copy

  // ---- Gate
  std::int32_t MaxGateHealth() const;       // in whole points; throws if there is no gate
  std::int32_t GateHealth() const;          // in whole points; throws if there is no gate
  std::int64_t GateRepairTS() const;        // time of the next free repair; -1: not set
  std::int64_t CriticalRelocateTS() const;  // time at which a base whose gate has fallen must relocate; -1: not set

  // ---- Turrets
  bool IsAnyTurretDamaged() const;
  float GetTurretHealth(std::int32_t turretIndex) const;  // from 0 to 1; `turretIndex` is zero-based
  std::int64_t TurretRepairTS() const;                    // time of the free repair; 0: undamaged

 private:
  std::int64_t GetExpireTS(std::string_view attribute) const;
};

// Provides BaseDefenseState, and handles the player's actions for the defense of their base.
class BaseDefenseStore : public ReactiveViewLayer::Store<BaseDefenseStore, BaseDefenseState>, public Hux::Listening {
 public:
  BaseDefenseStore();

  static void ShowError(const std::string& text);

 private:
  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnOpenBaseDefenseScreen(const OpenBaseDefenseScreen&);
  void OnEditDefense(const EditDefense&);
  void OnOpenDefenseBuilderScreen(const OpenDefenseBuilderScreen&);
  void OnSaveDefense(const SaveDefense& action);
  void OnRepairTurrets(const RepairTurrets&);
  void OnRepairGate(const RepairGate&);
  void OnOpenFrayBuilderScreen(const OpenFrayBuilderScreen&);
  void OnTurretHealthChanged(const TurretHealthChangedState&) { Notify(); }  // BaseEntity already has the new health

  void ListenToOwned();
  void OnCommandersChanged(const std::vector<std::shared_ptr<CommanderData>>&) { UpdateState(); }
  void OnBaseUpdated(const std::shared_ptr<BaseData>&) { UpdateState(); }
  void OnBasesFetched(const std::vector<std::shared_ptr<BaseData>>&) { UpdateState(); }
  void OnEntitiesChanged();
  void UpdateState();
  bool IsInCombat() const;  // whether the base is in a battle; the player may be in another one

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  bool isBusy = false;                              // a request to repair the gate is pending
};

}  // namespace BaseDefense
