// Difficulties, and how strong armies are there.
#include "client/modes-extra/ave/rules/AvEUtils.h"

// Gives index 0 for every difficulty. ShowRewards in AvEUtilsRewards.cpp hands this index to the
// details view.
std::int32_t AvEUtils::GetDifficultyIndex(const AvE::AvEDifficultyConfig&) { return {}; }
// The result is null, so callers have to handle having no previous difficulty.
const AvE::AvEDifficultyConfig* AvEUtils::GetPreviousDifficulty(const AvE::AvEDifficultyConfig&) { return {}; }
bool AvEUtils::IsDifficultyUnlocked(const AvE::AvEDifficultyConfig&) { return {}; }
std::int32_t AvEUtils::GetMaxClearedDifficultyIndex(std::string_view) { return {}; }
// Returns 0 and not the index passed in, so a caller that steps through difficulties lands on the
// first index.
std::int32_t AvEUtils::GetNextEnabledDifficultyIndex(std::string_view, std::int32_t) { return {}; }
std::int32_t AvEUtils::GetPrevEnabledDifficultyIndex(std::string_view, std::int32_t) { return {}; }
const AvE::AvEDifficultyConfig* AvEUtils::GetSuggestedDifficulty(std::string_view) { return {}; }
const AvE::AvEDifficultyConfig* AvEUtils::GetSuggestedDifficulty() { return {}; }
// A power of 0 for any army; do not divide by it when comparing strengths.
std::int32_t AvEUtils::CalculateArmyPower(const AvE::NodeData&, const AvENPCConfig&, const AvE::AvEDifficultyConfig&) {
  return {};
}
std::int32_t AvEUtils::CalcMinEnemyArmyPower(const AvE::AvEDifficultyConfig&) { return {}; }
std::int32_t AvEUtils::GetLocalArmyPower(const AvE::InstanceData&, std::string_view) { return {}; }
std::int32_t AvEUtils::CalcPotentionalArmyPower(const AvE::InstanceData&) { return {}; }
std::int32_t AvEUtils::GetLocalPlayerInitialArmyPowerWithRecomendedCommander(const AvE::AvEDifficultyConfig&) {
  return {};
}
