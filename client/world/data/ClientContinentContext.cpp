/*
 * Answers questions about the player's continent from the caches that the context owns: whether an
 * entity is in combat, which entities belong to the player or the alliance, and where the player's
 * base is. The entity lists are looked up with the current user or alliance ID at each call. The
 * last base seen is remembered between calls.
 */
#include "client/world/data/ClientContinentContext.h"

#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"

using WorldShared::CombatUtils;

// continent_ is built from *caches_, so caches_ must stay declared before it in the class: members
// are initialized in the order of their declaration.
ClientContinentContext::ClientContinentContext(std::string cid, const WorldShared::ContinentData& continentData,
                                               std::unique_ptr<ClientContinentCacheCollection> caches)
    : caches_(std::move(caches)), continent_(*this, std::move(cid), continentData, *caches_) {}

// An army on the same hex as an enemy counts as in combat even before the server has assigned a battle.
bool ClientContinentContext::IsInCombat(EntityData& entity) const {
  if (CombatUtils::IsInCombat(*this, entity)) return true;
  // pos.next of a marching army is already its destination. Without this check, an army on its way
  // from 4,4 to 5,5 would count as fighting whatever stands at 5,5.
  const bool rests = entity.combatId.empty() && !WorldShared::MovementUtils::IsMoving(entity);
  if (entity.type != EntityType::Army || !rests) return false;
  const auto object = continent_.GetObjectAt(entity.pos.next);
  if (object && object->type == WorldShared::ObjectType::Attackable) return true;
  return continent_.AnyEntitiesAt(entity.pos.next,
                                  [&](const EntityData& other) { return CombatUtils::AreEnemies(entity, other); });
}

const WorldShared::EntityList& ClientContinentContext::LocalEntities() const {
  return continent_.GetEntitiesByUID(LocalPlayerUtils::uid());
}

const WorldShared::EntityList& ClientContinentContext::AllianceEntities() const {
  return continent_.GetEntitiesByAID(AllianceUtils::LocalAID());
}

bool ClientContinentContext::IsLocalEntity(const EntityData& entity) const {
  return entity.uid == LocalPlayerUtils::uid();
}

bool ClientContinentContext::IsLocalEntity(std::string_view entityId) const {
  const auto entity = continent_.TryGetEntity(entityId);
  return entity && IsLocalEntity(*entity);
}

std::shared_ptr<WorldShared::EntityData> ClientContinentContext::GetCommanderEntity(
    std::string_view commanderId) const {
  return LocalEntities().Find(
      [&](const EntityData& entity) { return entity.type == EntityType::Army && entity.configId == commanderId; });
}

std::shared_ptr<WorldShared::EntityData> ClientContinentContext::GetHomeBaseEntity() const {
  // The stored pointer keeps the base alive after the caches have dropped it.
  if (auto base = LocalEntities().Find([](const EntityData& entity) { return entity.type == EntityType::Base; })) {
    lastHomeBase_ = std::move(base);
  }
  return lastHomeBase_;
}
