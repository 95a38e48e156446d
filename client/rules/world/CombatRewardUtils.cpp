/*
 * Looks up how the ratio of two armies' powers scales the loot of a battle, and falls back to 1
 * when the rules are not loaded.
 */
#include "client/rules/world/CombatRewardUtils.h"

#include <algorithm>
#include <limits>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CommanderRewards.h"

namespace WorldShared {
namespace {

// Points into the loaded balance data, so use it at once and do not keep it.
const CommanderRewards::CombatLoot* CombatLootRules() {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  return balance && balance->commanderRewards ? &balance->commanderRewards->CombatLoot : nullptr;
}

}  // namespace

float CombatRewardUtils::GetMultiplier(std::string_view combatLootId, std::int32_t myPower, std::int32_t enemyPower) {
  const CommanderRewards::CombatLoot* loot = CombatLootRules();
  // Both are converted first, as whole numbers would turn 3 / 2 into 1.
  const float ratio = static_cast<float>(myPower) / static_cast<float>(enemyPower);
  return loot ? loot->GetMultiplier(combatLootId, ratio, 1) : 1;
}

float CombatRewardUtils::GetLowestCombatRewardMultiplier(std::int32_t myPower, std::int32_t enemyPower) {
  const CommanderRewards::CombatLoot* loot = CombatLootRules();
  // Without this check an empty table would return the huge starting value below.
  if (!loot || loot->Multipliers.empty()) return 1;
  float lowest = std::numeric_limits<float>::max();
  for (const auto& [id, multiplier] : loot->Multipliers)
    lowest = std::min(lowest, GetMultiplier(id, myPower, enemyPower));
  return lowest;
}

}  // namespace WorldShared
