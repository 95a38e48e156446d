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
  if (const EntityConfig* remains = BattleRules().EntityConfigs.Find(entity.SpawnOnDeath)) return remains;
  const SpawnConfig* spawn = BattleRules().SpawnConfigs.Find(entity.SpawnOnDeath);
  return spawn ? Spawned(*spawn) : nullptr;
}

const EntityConfig* EntityLinks::Created(const AttackConfig& attack) {
  if (attack.CreateEntityConfig.empty()) return nullptr;
  return &EntityConfigManager::Instance().GetEntityConfigByName(attack.CreateEntityConfig);
}

bool EntityLinks::SearchChildren(const EntityConfig& entity, const Ask& ask) {
  return std::ranges::any_of(entity.ChildrenArray(), [&ask](const std::string& name) {
    return !name.empty() && ask(EntityConfigManager::Instance().GetEntityConfigByName(name));
  });
}

// ---- Recursive search

bool EntityPath::IsCircle() const {
  for (const EntityPath* step = before_; step; step = step->before_) {
    if (step->entity_ == entity_) return true;
  }
  return false;
}

namespace {

struct Questions {
  const EntityLinks::Ask &ask, &askAfterwards;
  const EntityLinks::Scope whom;

  bool Put(const EntityConfig* entity, const EntityPath* before) const {
    if (!entity) return false;
    const EntityPath path(*entity, before);
    if (path.IsCircle()) return false;
    return ask(*entity) || PutToFollowers(*entity, path) || (askAfterwards && askAfterwards(*entity));
  }

  bool PutToFollowers(const EntityConfig& entity, const EntityPath& path) const {
    using enum EntityLinks::Scope;
    if (whom != Children &&
        (Put(EntityLinks::Spawned(entity), &path) || Put(EntityLinks::SpawnedOnDeath(entity), &path))) {
      return true;
    }
    return whom != Spawned &&
           EntityLinks::SearchChildren(entity, [&](const EntityConfig& child) { return Put(&child, &path); });
  }
};

}  // namespace

bool EntityLinks::Search(const EntityConfig& entity, const Ask& ask, Scope whom, const Ask& askAfterwards) {
  return Questions{ask, askAfterwards, whom}.Put(&entity, nullptr);
}

// ---- Range

namespace WYL::Combat::Entity {

float EntityHelpers::GetRange(const EntityConfig& entityConfig) {
  float range = 0;
  const auto readRange = [&range](const EntityConfig& entity) {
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
    if (range != 0) shortestRange = shortestRange > 0 ? std::min(shortestRange, range) : range;
    return false;
  };
  EntityLinks::Search(entityConfig, takeShorter, EntityLinks::Scope::Children);
  return shortestRange;
}

}  // namespace WYL::Combat::Entity
