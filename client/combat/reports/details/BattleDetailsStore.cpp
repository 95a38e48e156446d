/*
 * Builds the player's list of battles and answers summary questions about it. Changes to entities
 * or battles just set a flag; the next late update then walks the player's entities, derives
 * entries from their movement, combat and group data, sorts them by time and publishes the new
 * state. The list is rebuilt from scratch, so no entry has to be corrected or removed singly.
 * Records that are still being fetched leave gaps, which a later rebuild fills once the entity
 * store reports a change.
 */
#include "client/combat/reports/details/BattleDetailsStore.h"

#include <algorithm>
#include <utility>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/combat/reports/details/BattleDetailsConfig.h"
#include "client/combat/session/CombatManager.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/world/data/EntityStore.h"
#include "engine/core/Class.h"
#include "engine/core/SetIfChanged.h"

using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;
using Outcome = WorldShared::EntityEnteredHexOutcome;

namespace BattleDetails {

// Asks with fetch off, so that building the list starts no request for battle data. A missing
// CombatManager gives null too, and AddCombat then lists the battle as a potential one.
CombatManager::Combat BattleOf(const EntityData& entity) {
  auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
  return battles ? battles->GetCombat(entity.combatId, /*fetch=*/false) : nullptr;
}

// Checks for an empty combatId first, because an entity without a battle could otherwise match an
// ActiveBattleKnobId that is empty as well.
bool IsPlayerAtBattle(const EntityData& entity) {
  const auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
  return !entity.combatId.empty() && battles && battles->ActiveBattleKnobId() == entity.combatId;
}

// ---- Summaries

int BattleDetailsStore::GetBattleDetailsBadgeCount() const {
  return static_cast<int>(std::ranges::count_if(GetState()->entries, [](const BattleDetailsEntry& entry) {
    // Marches of the player's own need no reaction and are left out. Incoming reinforcements do
    // count, as do battles that the player is not at: two attacks and one enemy rally on their way
    // make 3.
    const bool isOnItsWay = entry.type == EntryType::Attacking || entry.type == EntryType::Reinforcing ||
                            entry.type == EntryType::RallyAttacking;
    return !isOnItsWay && !IsPlayerAtBattle(*entry.localEntity);
  }));
}

// A battle outranks an attack, so the loop returns at once for the former but merely remembers the
// latter and looks on. With an incoming attack sorted before a battle, the result is still Combat.
BaseCombatStatus BattleDetailsStore::GetBaseCombatStatus() const {
  auto status = BaseCombatStatus::None;
  for (const BattleDetailsEntry& entry : GetState()->entries) {
    const EntityData& entity = *entry.localEntity;
    if (entity.type != EntityType::Base) continue;
    switch (entry.type) {
      case EntryType::PotentionalCombat:
      case EntryType::Combat:
      case EntryType::RallyCombat:
        if (!entity.combatId.empty() && !IsPlayerAtBattle(entity)) return BaseCombatStatus::Combat;
        break;
      case EntryType::IncomingAttack:
      case EntryType::IncomingRallyAttack:
      case EntryType::PendingRallyAttack: status = BaseCombatStatus::Incoming; break;
      default: break;
    }
  }
  return status;
}

// ---- Updates

BattleDetailsStore::BattleDetailsStore() {
  RegisterHandler(&BattleDetailsStore::OnContinentContextChanged);
  EntityStore::Instance().onChanged += {this, &BattleDetailsStore::MarkForUpdate};
  // Rebuilding waits for the late update, so many changes within one frame cost a single rebuild.
  NoxTimeManager::Instance().OnLateUpdate += {this, &BattleDetailsStore::UpdateIfNeeded};
}

void BattleDetailsStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  context = action.context;
  needsUpdate = true;
  // The list has to be emptied here, since UpdateIfNeeded does nothing without a context and the
  // old entries would stay.
  if (!context && !GetState()->entries.empty()) SetState({});
  // Listens again, because there is no CombatManager before the first login.
  StopListening();
  Listen<CombatManager>(&CombatManager::OnCombatAdded, &BattleDetailsStore::OnCombatAdded);
  Listen<CombatManager>(&CombatManager::OnCombatRemoved, &BattleDetailsStore::OnCombatRemoved);
}

void BattleDetailsStore::UpdateIfNeeded() {
  if (!context || !needsUpdate) return;
  // Cleared before the work starts: if a lookup below reports a change, the flag is set again and
  // the next frame rebuilds. Clearing it at the end would lose that change.
  needsUpdate = false;
  State next;
  next.entries.reserve(GetState()->entries.size());
  for (const Entity& entity : context->LocalEntities()) {
    // A base can be attacked where it stands, so it is always examined; other entities count once
    // they are away from home.
    const bool canHaveEntries =
        entity->type == EntityType::Base || !ClientCommanderUtils::IsEntityAtHome(*context, *entity);
    if (canHaveEntries) AddEntriesOf(entity, next.entries);
  }
  // Earliest first. The check avoids the sort, which may allocate a buffer, when the order is
  // right already. Entries with equal times keep the order in which they were added, so they do
  // not swap places between rebuilds.
  if (!std::ranges::is_sorted(next.entries, {}, &BattleDetailsEntry::sortTS)) {
    std::ranges::stable_sort(next.entries, {}, &BattleDetailsEntry::sortTS);
  }
  SetState(std::move(next));
}

// ---- Finding battles

// Returns null while an outdated record is fetched again. Use this for entities whose current state matters, such as
// rallies.
static BattleDetailsEntry::Entity GetFreshEntity(const std::string& eid) {
  if (eid.empty()) return nullptr;
  return EntityStore::Instance().GetEntity(eid, BattleDetailsConfig::Instance().RefreshSeconds);
}

static BattleDetailsEntry::Entity GetKnownEntity(const std::string& eid) {
  return eid.empty() ? nullptr : EntityStore::Instance().GetEntity(eid);
}

// Returns the group that the entity leads, hosts or takes part in; null if there is none.
static const EntityData* GroupOf(const ClientContinentContext& context, EntityData& entity) {
  return RallyUtils::HasGroup(entity) ? &entity : RallyUtils::GetRallyEntity(context, entity);
}

// An entity in a group moves and fights with it, so the group's movement is what counts. While on
// the march, an entity yields at most one entry; a standing one can yield its battle plus one
// entry for each army or rally directed at its hex.
void BattleDetailsStore::AddEntriesOf(const Entity& entity, Entries& entries) {
  const EntityData* group = GroupOf(*context, *entity);
  const EntityData& movingEntity = group ? *group : *entity;
  if (MovementUtils::IsMoving(movingEntity)) return AddMarch(movingEntity, entity, entries);
  if (!group) {
    if (context->IsInCombat(*entity)) AddCombat(entity, entries);
  } else if (CombatUtils::IsInCombat(*context, *group)) {
    Add(EntryType::RallyCombat, entity, group->groupData ? GetFreshEntity(group->groupData->opponentId) : nullptr,
        entries);
  }
  AddIncoming(entity, entries);
  AddPendingRallies(entity, entries);
}

// The intent is read from the moving entity, which may be the rally, while the entry names the
// player's own entity.
void BattleDetailsStore::AddMarch(const EntityData& moving, const Entity& entity, Entries& entries) const {
  switch (moving.moveIntent) {
    case Outcome::StartPVPCombat:
      // The target is whoever owns the destination hex. If no owner is known, the march is not
      // listed.
      if (const Entity owner = EntityStore::Instance().FetchOwnerAt(entity->pos.next)) {
        Add(EntryType::Attacking, entity, owner, entries);
      }
      return;
    case Outcome::StartPVECombat: return Add(EntryType::Attacking, entity, nullptr, entries);
    case Outcome::StartGroupCombat:
      // An entity that carries the group itself is listed as RallyAttacking, one that merely takes
      // part as Attacking.
      return Add(RallyUtils::HasGroup(*entity) ? EntryType::RallyAttacking : EntryType::Attacking, entity,
                 GetFreshEntity(moving.moveTargetId), entries);
    case Outcome::ReinforceBase:
    case Outcome::ReinforceControlPoint:
      return Add(EntryType::Reinforcing, entity, GetKnownEntity(moving.moveTargetId), entries);
    default: return;
  }
}

void BattleDetailsStore::AddCombat(const Entity& entity, Entries& entries) const {
  const CombatManager::Combat battle = BattleOf(*entity);
  if (!battle) return Add(EntryType::PotentionalCombat, entity, nullptr, entries);
  Entity opponent;
  // An opponent can be named just for a battle of two: if the entity is participant 0, it is
  // participant 1, and otherwise participant 0. With three participants the entry has no opponent.
  if (const auto& world = battle->WorldData; world && world->participants.size() == 2) {
    const bool isFirst = world->participants[0].eid == entity->eid;
    opponent = GetKnownEntity(world->participants[isFirst ? 1 : 0].eid);
  }
  Add(EntryType::Combat, entity, opponent, entries);
}

void BattleDetailsStore::AddIncoming(const Entity& entity, Entries& entries) const {
  for (const Entity& other : context->continent().GetIncomingEntitiesAt(entity->pos.next)) {
    const Outcome intent = other->moveIntent;
    // Of the armies that are not enemies, reinforcements alone are listed; one that comes to
    // harvest is skipped. Enemies are listed for a group attack led by a group, or for a PVP
    // attack.
    if (!CombatUtils::AreEnemies(*other, LocalPlayerUtils::uid(), AllianceUtils::LocalAID())) {
      const bool isReinforcing = intent == Outcome::ReinforceBase || intent == Outcome::ReinforceControlPoint;
      if (isReinforcing) Add(EntryType::IncomingReinforce, entity, other, entries);
    } else if (!entity->ssItem.empty()) {
      continue;  // nobody attacks a caravan
    } else if (RallyUtils::HasGroup(*other) && intent == Outcome::StartGroupCombat) {
      Add(EntryType::IncomingRallyAttack, entity, other, entries);
    } else if (intent == Outcome::StartPVPCombat) {
      Add(EntryType::IncomingAttack, entity, other, entries);
    }
  }
}

// Adds the rallies that gather against the entity's hex.
void BattleDetailsStore::AddPendingRallies(const Entity& entity, Entries& entries) {
  const Entity owner = context->continent().GetOwnerAt(entity->pos.next);
  if (!owner) {
    // Logs and returns instead of failing, so that the remaining entities still get their entries.
    if (engine::SetIfChanged(lastEidWithoutHexOwner, entity->eid)) log.Error(DescribeHexWithoutOwner(*entity));
    return;
  }
  for (const WorldShared::IncomingRallyData& incoming : owner->incomingRallies) {
    const Entity rally = GetFreshEntity(incoming.eid);
    // The rally is null while its record is fetched, so that test comes first. A rally that has
    // set out, or now targets someone else, is dropped here; once it marches on this hex,
    // AddIncoming finds it.
    const bool isGathering = rally && RallyUtils::IsGathering(*rally) && rally->groupData->targetId == owner->eid;
    if (isGathering) Add(EntryType::PendingRallyAttack, entity, rally, entries);
  }
}

std::string BattleDetailsStore::DescribeHexWithoutOwner(const EntityData& entity) const {
  const auto& continent = context->continent();
  const HexPos hex = entity.pos.next;
  std::string text =
      "CreatePendingRallyEntries hexOwner == null, err=currentTS=" + std::to_string(context->clock().GetTime()) +
      " localEntityWhomShouldOwnHex=" + engine::WriteRecord(entity).ToText() + " otherLocalEntities=";
  for (const Entity& other : context->LocalEntities()) {
    if (other->eid != entity.eid) text += engine::WriteRecord(*other).ToText() + ",";
  }
  text += " entitiesAt=";
  for (const Entity& other : continent.GetEntitiesAt(hex)) text += engine::WriteRecord(other->pos).ToText() + ",";
  text += " incomingEntitiesAt=";
  for (const Entity& other : continent.GetIncomingEntitiesAt(hex))
    text += engine::WriteRecord(other->pos).ToText() + ",";
  return text;
}

// ---- Sorting

void BattleDetailsStore::Add(EntryType type, const Entity& entity, const Entity& other, Entries& entries) const {
  // The time is worked out once per entry, so sorting does not look up battles and rallies again.
  // participantState keeps its default, Waiting.
  entries.push_back(
      {.type = type, .localEntity = entity, .otherEntity = other, .sortTS = GetSortTime(type, entity, other)});
}

// Marches sort by arrival and battles by their start, as far as it is known. A result of 0 puts an
// entry at the front.
std::int64_t BattleDetailsStore::GetSortTime(EntryType type, const Entity& entity, const Entity& other) const {
  switch (type) {
    case EntryType::Attacking:
    case EntryType::Reinforcing:
    case EntryType::PotentionalCombat: return entity->pos.nextTS;
    case EntryType::Combat: {
      const CombatManager::Combat battle = BattleOf(*entity);
      return battle ? battle->StartTimestamp : 0;
    }
    case EntryType::RallyAttacking: {
      const EntityData* rally = RallyUtils::GetRallyEntity(*context, *entity);
      return rally ? rally->pos.nextTS : entity->pos.nextTS;
    }
    case EntryType::RallyCombat: {
      const EntityData* group = GroupOf(*context, *entity);
      if (!group) return entity->pos.nextTS;
      // For a group hosted by a base, the opponent's arrival counts. For a site it is the arrival
      // of the first participant, and the entity's own arrival stands in wherever that is missing.
      if (group->type == EntityType::Base) return other ? other->pos.nextTS : 0;
      if (!WorldShared::EntityUtils::IsSite(*group) || group->groupData->participants.empty())
        return entity->pos.nextTS;
      const Entity firstArmy = context->continent().TryGetEntity(group->groupData->participants[0].eid);
      return firstArmy ? firstArmy->pos.nextTS : entity->pos.nextTS;
    }
    case EntryType::IncomingAttack:
    case EntryType::IncomingReinforce:
    // Needs no null check, because AddIncoming passes the army that it has just found.
    case EntryType::IncomingRallyAttack: return other->pos.nextTS;
    case EntryType::PendingRallyAttack: return other->groupData->stateTS;
  }
  // Reached just for a value that no case handles; a new EntryType needs a case above.
  log.Error("Unsorted BattleDetails EntryType: {0}", static_cast<int>(type));
  return 0;
}

}  // namespace BattleDetails
