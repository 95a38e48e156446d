/*
 * Looks up how much a battle's power ratio multiplies one kind of loot.
 */
#include "client/rules/data/CommanderRewards.h"

#include "client/rules/data/NearestRatio.h"

float CommanderRewards::CombatLoot::GetMultiplier(std::string_view combatLootId, float powerRatio,
                                                  float defaultRatio) const {
  const Multiplier* multiplier = Multipliers.Find(combatLootId);
  if (!multiplier) return defaultRatio;
  const RatioEntry* entry = NearestRatio(multiplier->Data, &RatioEntry::ArmyPowerRatio, powerRatio);
  // Loot that has a row but no applicable entry gives 1, not `defaultRatio`.
  return entry ? entry->Value : 1;
}
