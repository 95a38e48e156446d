#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/region/RegionActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

// A place of the HUD for one of the player's armies.
struct SidebarData {
  std::int32_t index = 0;  // 0 is the top one
  CmdrDisplayStatus status = CmdrDisplayStatus::None;
  std::string commanderId;                              // empty without an army, as below
  std::shared_ptr<WorldShared::EntityData> armyEntity;  // or the rally that it acts with
  bool showCombatWarning = false;

  void ClearData();
  bool IsEqual(const SidebarData& other) const;  // also as long as the continent holds the same record of the army
};

struct SidebarState {
  static constexpr std::int32_t kMaxUnlockSlots = 3, kMaxRentalSlots = 2;
  static constexpr std::int32_t kMaxSlots = kMaxUnlockSlots + kMaxRentalSlots;

  std::array<SidebarData, kMaxSlots> sidebarElements;

  SidebarState();
};

// Which armies of the player are out and what they do, and which more he can have. It looks each second, and whenever
// something on the map has changed.
class SidebarStore : public ReactiveViewLayer::Store<SidebarStore, SidebarState> {
 public:
  SidebarStore();

  // What unlocks one of the last places: "slot1" or "slot2", and the Kovant's own.
  static std::string GetUnlockId(std::int32_t index);

 private:
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  void HandleContinentContextChanged(const ContinentContextChanged& action);
  template <class T>
  void Begin(const T&) {
    Init();
  }
  template <class T>
  void End(const T&) {
    HandleModeShutDown();
  }
  void Init();
  void HandleModeShutDown();
  void Update();
  bool TakesPlace(const WorldShared::EntityData& entity) const;
  void ShowArmy(SidebarData& element, const Entity& army) const;

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  SidebarState sidebarElementBuffer;                // what it finds: kept, so that looking needs no new memory
};
