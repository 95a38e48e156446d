#include "client/combat/view/CombatViewUtils.h"

#include <algorithm>
#include <cmath>

#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Saturate.h"

float CombatViewUtils::GetRawValueForLevel(float baseValue, std::int32_t level, float factor) {
  std::int32_t steps = std::max(level, 0);
  const auto* config = config::CombatConfigManager::Instance();
  if (config && config->Data && steps < std::ssize(config->Data->LevelMapping)) {
    steps = config->Data->LevelMapping[static_cast<std::size_t>(steps)] - 1;
  }
  return baseValue * std::pow(1 + factor, static_cast<float>(steps));
}

std::int32_t CombatViewUtils::GetValueForLevel(float baseValue, std::int32_t level, float factor) {
  return engine::Saturate<std::int32_t>(double{std::ceil(GetRawValueForLevel(baseValue, level, factor))});
}

std::int32_t CombatViewUtils::GetHealthForLevel(std::int32_t baseValue, std::int32_t level) {
  const CombatStateConfig& state = WorldRulesFacade::Instance().worldRules->CombatStateConfig.At("default");
  return GetValueForLevel(static_cast<float>(baseValue), level, state.UnitHealthPerLevel);
}
