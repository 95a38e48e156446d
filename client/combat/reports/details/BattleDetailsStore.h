#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/world/EntityData.h"
#include "client/ui/view/Listening.h"
#include "client/ui/view/Store.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldActions.h"

namespace BattleDetails {

enum class EntryType {
  Attacking,
  Reinforcing,
  PotentionalCombat,  // a battle whose data has not arrived yet
  Combat,
  RallyAttacking,
  RallyCombat,
  // Directed at the hex of the player's base or of one of their armies:
  IncomingAttack,
  IncomingReinforce,
  IncomingRallyAttack,
  PendingRallyAttack,  // the rally is still gathering
};

enum class BaseCombatStatus { None, Incoming, Combat };

struct BattleDetailsEntry {
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  EntryType type{};
  Entity localEntity;  // the player's entity; never null
  Entity otherEntity;  // the target, attacker, reinforcement or rally; null: none, or not known yet
  std::int64_t sortTS = 0;
  WorldShared::ParticipantState participantState = WorldShared::ParticipantState::Waiting;
};

// Returns the battle that the entity is in; null until its data has arrived.
std::shared_ptr<const CombatInstanceData> BattleOf(const WorldShared::EntityData& entity);
// Whether the player fights in the entity's battle, or watches it.
bool IsPlayerAtBattle(const WorldShared::EntityData& entity);

struct BattleDetailsState {
  std::vector<BattleDetailsEntry> entries;  // sorted by time
};

// All battles of the player on the continent: current ones, and those to which the player's or enemy armies are
// marching. The list is updated in the frame in which an entity or a battle has changed.
class BattleDetailsStore : public ReactiveViewLayer::Store<BattleDetailsStore, BattleDetailsState>,
                           public Hux::Listening {
 public:
  BattleDetailsStore();

  int GetBattleDetailsBadgeCount() const;  // number of battles waiting for the player
  // Returns whether the home base is in battle, or about to be attacked; ignores the player's current battle.
  BaseCombatStatus GetBaseCombatStatus() const;
  void ForceRefresh() { Notify(); }

 private:
  using Entity = BattleDetailsEntry::Entity;
  using Entries = std::vector<BattleDetailsEntry>;

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnCombatAdded(const std::shared_ptr<const CombatInstanceData>&) { MarkForUpdate(); }
  void OnCombatRemoved(const std::string&) { MarkForUpdate(); }
  void MarkForUpdate() { needsUpdate = true; }
  void UpdateIfNeeded();

  void AddEntriesOf(const Entity& entity, Entries& entries);
  void AddMarch(const WorldShared::EntityData& moving, const Entity& entity, Entries& entries) const;
  void AddCombat(const Entity& entity, Entries& entries) const;
  void AddIncoming(const Entity& entity, Entries& entries) const;
  void AddPendingRallies(const Entity& entity, Entries& entries);
  void Add(EntryType type, const Entity& entity, const Entity& other, Entries& entries) const;
  std::int64_t GetSortTime(EntryType type, const Entity& entity, const Entity& other) const;
  std::string DescribeHexWithoutOwner(const WorldShared::EntityData& entity) const;

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  bool needsUpdate = true;
  std::string lastEidWithoutHexOwner;  // last entity whose hex had no owner, so that it is logged only once
};

}  // namespace BattleDetails
