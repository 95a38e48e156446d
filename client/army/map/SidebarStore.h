#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <set>
#include <string>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

// A slot in the HUD for one of the player's armies.
struct SidebarData {
  std::int32_t index = 0;  // 0 is the top one
  CmdrDisplayStatus status = CmdrDisplayStatus::None;
  std::string commanderId;                              // empty without an army
  std::shared_ptr<WorldShared::EntityData> armyEntity;  // the army or its rally; null if there is none
  bool showCombatWarning = false;

  void ClearData();
  bool IsEqual(const SidebarData& other) const;  // a new record of the same army counts as a change
};

struct SidebarState {
  static constexpr std::int32_t kMaxUnlockSlots = 3, kMaxRentalSlots = 2;
  static constexpr std::int32_t kMaxSlots = kMaxUnlockSlots + kMaxRentalSlots;

  std::array<SidebarData, kMaxSlots> sidebarElements;

  SidebarState();
};

// Tracks which of the player's armies are out, what they do, and which slots the player can still get. Updates every
// second and whenever something on the map has changed.
class SidebarStore : public ReactiveViewLayer::Store<SidebarStore, SidebarState> {
 public:
  SidebarStore();

  void ForceRefresh() { SetState(*GetState()); }  // notifies listeners although nothing has changed

  // Returns the id of the unlock for one of the last two slots: "slot1" or "slot2", with a suffix for the Kovant.
  static std::string GetUnlockId(std::int32_t index);

  // Returns the status that the army's slot shows. There must be a continent.
  CmdrDisplayStatus GetDisplayStatus(WorldShared::EntityData& army) const;
  bool ShouldShowCombatWarning(WorldShared::EntityData& entity) const;

  // For debugging: ids of entities to show as fighting, or as attacked, regardless of what they do.
  std::set<std::string> DebugCombatEntityIds, DebugWarningEntityIds;

 private:
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  void HandleContinentContextChanged(const ContinentContextChanged& action) {
    context = action.context;
    isContextNew = true;
  }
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
  bool TakesSlot(const WorldShared::EntityData& entity) const;
  void ShowArmy(SidebarData& element, const Entity& army) const;

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  bool isContextNew = false;                        // the slots still show armies of the previous continent
  SidebarState sidebarElementBuffer;                // reused, to avoid allocations
};
