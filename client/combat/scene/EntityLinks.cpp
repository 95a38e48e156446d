/*
 * Follows the links from one entity config to others: attacks, spawns, remains after death and
 * children. Search walks these links depth first and calls a visitor until one returns true. The
 * chain of EntityPath steps lives on the stack and stops cycles. The range helpers are searches
 * limited to children.
 */
#include "client/combat/scene/EntityLinks.h"

#include <algorithm>

#include "client/combat/scene/EntityConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"

static const Rules& BattleRules() { return *RulesFacade::Instance().rules; }

// ---- Single links

const AttackConfig* EntityLinks::Attack(const EntityConfig& entity) {
  return BattleRules().AttackConfigs.Find(entity.AttackConfig);
}

const SpawnConfig* EntityLinks::Spawn(const EntityConfig& entity) {
  return BattleRules().SpawnConfigs.Find(entity.SpawnConfig);
}

const EntityConfig* EntityLinks::Spawned(const SpawnConfig& spawn) {
  return BattleRules().EntityConfigs.Find(spawn.GetSpawnEntity(0));
}

const EntityConfig* EntityLinks::Spawned(const EntityConfig& entity) {
  const SpawnConfig* spawn = Spawn(entity);
  return spawn ? Spawned(*spawn) : nullptr;
}

const EntityConfig* EntityLinks::SpawnedOnDeath(const EntityConfig& entity) {
  // SpawnOnDeath may name an entity or a spawn config. The entity wins if both exist.
  if (const EntityConfig* remains = BattleRules().EntityConfigs.Find(entity.SpawnOnDeath)) return remains;
  const SpawnConfig* spawn = BattleRules().SpawnConfigs.Find(entity.SpawnOnDeath);
  return spawn ? Spawned(*spawn) : nullptr;
}

const EntityConfig* EntityLinks::Created(const AttackConfig& attack) {
  if (attack.CreateEntityConfig.empty()) return nullptr;
  // An unknown name throws here, while the links looked up with Find give null.
  return &EntityConfigManager::Instance().GetEntityConfigByName(attack.CreateEntityConfig);
}

bool EntityLinks::SearchChildren(const EntityConfig& entity, const Visitor& visit) {
  return std::ranges::any_of(entity.ChildrenArray(), [&visit](const std::string& name) {
    // Lists such as "bow," leave empty names, which are skipped.
    return !name.empty() && visit(EntityConfigManager::Instance().GetEntityConfigByName(name));
  });
}

// ---- Recursive search

bool EntityPath::IsCycle() const {
  // Compares only with the ancestors on this path, so an entity reached through two branches is
  // visited twice.
  for (const EntityPath* step = previous_; step; step = step->previous_) {
    if (step->entity_ == entity_) return true;
  }
  return false;
}

namespace {

struct LinkSearch {
  const EntityLinks::Visitor &visit, &visitAfterwards;
  const EntityLinks::Scope scope;

  bool Visit(const EntityConfig* entity, const EntityPath* previous) const {
    if (!entity) return false;
    const EntityPath path(*entity, previous);
    if (path.IsCycle()) return false;
    // An entity comes before its links, and visitAfterwards, which may be empty, comes after them.
    // A true result anywhere ends the whole search and skips the remaining calls.
    return visit(*entity) || VisitLinked(*entity, path) || (visitAfterwards && visitAfterwards(*entity));
  }

  bool VisitLinked(const EntityConfig& entity, const EntityPath& path) const {
    using enum EntityLinks::Scope;
    // Scope Children skips spawns and scope Spawned skips children. Any other scope follows both.
    if (scope != Children &&
        (Visit(EntityLinks::Spawned(entity), &path) || Visit(EntityLinks::SpawnedOnDeath(entity), &path))) {
      return true;
    }
    return scope != Spawned &&
           EntityLinks::SearchChildren(entity, [&](const EntityConfig& child) { return Visit(&child, &path); });
  }
};

}  // namespace

bool EntityLinks::Search(const EntityConfig& entity, const Visitor& visit, Scope scope,
                         const Visitor& visitAfterwards) {
  return LinkSearch{visit, visitAfterwards, scope}.Visit(&entity, nullptr);
}

// ---- Range

namespace WYL::Combat::Entity {

float EntityHelpers::GetRange(const EntityConfig& entityConfig) {
  float range = 0;
  const auto readRange = [&range](const EntityConfig& entity) {
    // Returns the first range that isn't zero, starting with the entity itself: 0 with a child of
    // 9 gives 9. If all are zero, so is the result.
    range = entity.AttackRange;
    return range != 0;
  };
  EntityLinks::Search(entityConfig, readRange, EntityLinks::Scope::Children);
  return range;
}

float EntityHelpers::GetMinRange(const EntityConfig& entityConfig) {
  float shortestRange = 0;
  const auto takeShorter = [&shortestRange](const EntityConfig& entity) {
    const float range = entity.MinAttackRange;
    // Zero means no minimum and is ignored: 0, 5 and 3 give 3. Returning false keeps the search
    // going through all children.
    if (range != 0) shortestRange = shortestRange > 0 ? std::min(shortestRange, range) : range;
    return false;
  };
  EntityLinks::Search(entityConfig, takeShorter, EntityLinks::Scope::Children);
  return shortestRange;
}

}  // namespace WYL::Combat::Entity
