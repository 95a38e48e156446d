/*
 * Tells what kind of rally this is, when it ends and where it leads; a base defense reads the time
 * from the attacker's group.
 */
#include "client/rules/world/ActiveRallyData.h"

namespace WorldShared {

bool ActiveRallyData::IsDefenseRally() const { return leaderEntity && leaderEntity->type != EntityType::Army; }

bool ActiveRallyData::IsBaseDefenseRally() const { return leaderEntity && leaderEntity->type == EntityType::Base; }

std::int64_t ActiveRallyData::GetRallyExpTime() const {
  if (!IsBaseDefenseRally()) return leaderEntity->groupData.value().stateTS;
  // The time is 0 if the attacker has no group.
  return targetEntity->groupData ? targetEntity->groupData->stateTS : 0;
}

HexPos ActiveRallyData::GetTargetHexPos() const {
  return IsBaseDefenseRally() ? leaderEntity->pos.next : leaderEntity->groupData.value().targetPos;
}

}  // namespace WorldShared
