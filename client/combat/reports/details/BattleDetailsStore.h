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
  PotentionalCombat,  // a battle that nobody has told of yet
  Combat,
  RallyAttacking,
  RallyCombat,
  // Against a place where the player is, or to its help:
  IncomingAttack,
  IncomingReinforce,
  IncomingRallyAttack,
  PendingRallyAttack,  // it still gathers
};

enum class BaseCombatStatus { None, Incoming, Combat };

struct BattleDetailsEntry {
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  EntryType type{};
  Entity localEntity;  // the player's, which it is about; never null
  Entity otherEntity;  // the target, the attacker, the help or the rally; null: none, or not known yet
  std::int64_t sortTS = 0;
  WorldShared::ParticipantState participantState = WorldShared::ParticipantState::Waiting;
};

// The battle that the entity is in. Null while nobody has told of it.
std::shared_ptr<const CombatInstanceData> BattleOf(const WorldShared::EntityData& entity);
bool IsPlayerThere(const WorldShared::EntityData& entity);  // he fights in it or watches it at this moment

struct BattleDetailsState {
  std::vector<BattleDetailsEntry> entries;  // what comes first is first
};

// Every battle of the player on the continent: those under way, and those that he or his enemies march to. It looks
// anew in the frame in which something on the map or a battle has changed.
class BattleDetailsStore : public ReactiveViewLayer::Store<BattleDetailsStore, BattleDetailsState>,
                           public Hux::Listening {
 public:
  BattleDetailsStore();

  int GetBattleDetailsBadgeCount() const;        // what asks for the player
  BaseCombatStatus GetBaseCombatStatus() const;  // of his home base, unless he is in that battle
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
  void AddBattlesElsewhere(Entries& entries) const;
  void AddIncoming(const Entity& entity, Entries& entries) const;
  void AddPendingRallies(const Entity& entity, Entries& entries);
  void Add(EntryType type, const Entity& entity, const Entity& other, Entries& entries) const;
  std::int64_t GetSortTime(EntryType type, const Entity& entity, const Entity& other) const;
  std::string DescribeHexWithoutOwner(const WorldShared::EntityData& entity) const;

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  bool needsUpdate = true;
  std::string homelessEid;  // whose hex had no owner when it last looked: the log has it once
};

}  // namespace BattleDetails
