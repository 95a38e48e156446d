/*
 * Allows an unlock if its requirements are met, the player lacks it, and any prerequisite unlock
 * is already owned.
 */
#include "client/rules/progression/UnlockRules.h"

#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/region/BuildingRules.h"

bool UnlockRules::CanUnlock(const UnlocksConfig& unlock, const PlayerFacts& player) {
  return BuildingRules::MeetsRequirements(unlock, player) && !player.HasUnlocked(unlock.id) &&
         (unlock.preReqId.empty() || player.HasUnlocked(unlock.preReqId));
}
