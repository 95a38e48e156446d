#include "client/rules/world/CombatUtils.h"

namespace WorldShared {

bool CombatUtils::AreEnemies(const EntityData& entity1, const EntityData& entity2) {
  return AreEnemies(entity2, entity1.uid, entity1.aid);
}

bool CombatUtils::AreEnemies(const EntityData& entity, std::int64_t localUID, std::int64_t localAID) {
  return entity.uid != localUID && (localAID == 0 || entity.aid != localAID);
}

}  // namespace WorldShared
