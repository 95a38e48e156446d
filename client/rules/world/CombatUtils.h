#pragma once

#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"

namespace WorldShared {

// Who fights whom.
struct CombatUtils {
  static constexpr std::int64_t kNPCUID = 1;  // the computer's side is a player with this id

  static bool IsNPC(const EntityData& entity) { return entity.uid == kNPCUID; }
  static bool IsNPC(const ObjectData& object) { return object.type == ObjectType::Attackable; }
  static bool IsPlayer(const EntityData& entity) { return !IsNPC(entity); }
  static bool IsNPCBase(const EntityData& entity) { return entity.type == EntityType::Base && IsNPC(entity); }
  static bool IsPlayerBase(const EntityData& entity) { return entity.type == EntityType::Base && IsPlayer(entity); }

  // Everybody is who is neither the same player nor in the first one's alliance.
  static bool AreEnemies(const EntityData& entity1, const EntityData& entity2);
  static bool AreEnemies(const EntityData& entity, std::int64_t localUID, std::int64_t localAID);
};

}  // namespace WorldShared
