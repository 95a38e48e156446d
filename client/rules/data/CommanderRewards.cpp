#include "client/rules/data/CommanderRewards.h"

float CommanderRewards::CombatLoot::GetMultiplier(std::string_view combatLootId, float powerRatio,
                                                  float defaultRatio) const {
  const Multiplier* multiplier = Multipliers.Find(combatLootId);
  if (!multiplier) return defaultRatio;
  float result = 1, best = 1;
  for (const RatioEntry& entry : multiplier->Data) {
    const float ratio = entry.ArmyPowerRatio;
    const bool isNearer = (best < ratio && ratio < powerRatio) || (powerRatio < ratio && ratio < best);
    if (isNearer) {
      result = entry.Value;
      best = ratio;
    }
  }
  return result;
}
