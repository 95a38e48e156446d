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

// Who defends the player's base on the continent, and what battles have left of it. The world server keeps the damage
// with the base on the map, so what is asked for here is true at that moment. Times are in milliseconds.
struct BaseDefenseState {
  std::shared_ptr<CommanderData> GateCommander;  // null: nobody defends it
  std::shared_ptr<WorldShared::EntityData> BaseEntity;
  std::shared_ptr<BuildingData> GateBuilding;
  std::shared_ptr<ClientContinentContext> context;  // where the base stands

  // ---- The gate, in whole points. Without one these throw.
  std::int32_t MaxGateHealth() const;
  std::int32_t GateHealth() const;
  std::int64_t GateRepairTS() const;        // when the next point can be repaired for nothing; -1: no time is set
  std::int64_t CriticalRelocateTS() const;  // when a base without a gate has to go elsewhere; likewise

  // ---- The turrets, by their places from 0 on
  bool IsAnyTurretDamaged() const;
  float GetTurretHealth(std::int32_t turretIndex) const;  // of 1
  std::int64_t TurretRepairTS() const;                    // when they can be repaired for nothing; 0: they are whole

 private:
  std::int64_t EndOf(std::string_view attribute) const;
};

// Knows the above, and does what the player wants for the defence of his base.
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
  void OnRemoveDefense(const RemoveDefense&);
  void OnRepairTurrets(const RepairTurrets&);
  void OnRepairGate(const RepairGate&);
  void OnOpenFrayBuilderScreen(const OpenFrayBuilderScreen&);
  void OnTurretHealthChanged(const TurretHealthChangedState&) { Notify(); }  // in the record of the base

  void ListenToOwned();
  void OnCommandersChanged(const std::vector<std::shared_ptr<CommanderData>>&) { UpdateState(); }
  void OnBaseUpdated(const std::shared_ptr<BaseData>&) { UpdateState(); }
  void OnBasesFetched(const std::vector<std::shared_ptr<BaseData>>&) { UpdateState(); }
  void OnEntitiesChanged();
  void UpdateState();
  bool IsInCombat() const;  // the base is

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  bool isBusy = false;  // a repair of the gate is under way, and the server has not answered yet
};

}  // namespace BaseDefense
