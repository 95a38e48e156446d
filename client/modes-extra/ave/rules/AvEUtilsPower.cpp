// Difficulties and army power.
#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "engine/core/Find.h"

using AvE::AvEDifficultyConfig;

// ---- Difficulties, the easiest first

static const AvE::AvETypeConfig* FindType(std::string_view aveType) {
  // Takes the name of a type, while GetConfig takes the id of one of its difficulties. An unknown
  // name gives null.
  return BalanceDataFacade::Instance().ave().aveTypes.Find(aveType);
}

std::int32_t AvEUtils::GetDifficultyIndex(const AvEDifficultyConfig& difficulty) {
  const auto* type = GetConfig(difficulty.aveId);
  if (!type) return -1;
  // Compares addresses, not contents. The difficulty must therefore be a reference into the
  // configuration's own list, since a copy gives -1.
  return engine::IndexOf(type->difficultyLevels, &difficulty, [](const AvEDifficultyConfig& level) { return &level; });
}

const AvEDifficultyConfig* AvEUtils::GetPreviousDifficulty(const AvEDifficultyConfig& difficulty) {
  // The index was found by address, so the reference is known to lie within the vector and the
  // entry before it is one step back. The test below 1 covers both the first level and an unknown
  // one.
  return GetDifficultyIndex(difficulty) < 1 ? nullptr : &difficulty - 1;
}

// An alliance can play one difficulty above the highest that it has reached.
bool AvEUtils::IsDifficultyUnlocked(const AvEDifficultyConfig& difficulty) {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return false;
  const auto* type = GetConfig(difficulty.aveId);
  const bool hasReached = type && alliance->stats.Has(type->unlockStat);
  // If the stat says 2, levels up to index 3 are open. An alliance without the stat can play only
  // index 0.
  return GetDifficultyIndex(difficulty) <= (hasReached ? alliance->stats[type->unlockStat].intValue() + 1 : 0);
}

// The result -1 means that nothing is cleared, or that there is no alliance, type or stat. It
// differs from 0, which means that the first level is cleared.
std::int32_t AvEUtils::GetMaxClearedDifficultyIndex(std::string_view aveType) {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* type = FindType(aveType);
  return alliance && type && alliance->stats.Has(type->clearStat) ? alliance->stats[type->clearStat].intValue() : -1;
}

static std::int32_t FindEnabled(std::string_view aveType, std::int32_t index, std::int32_t step) {
  const auto* type = FindType(aveType);
  const auto count = type ? static_cast<std::int32_t>(type->difficultyLevels.size()) : 0;
  // Starts one step beyond the given index, so the current level is never its own result. From
  // index 1 with step 1, a disabled level 2 and an enabled level 3 give 3. Starting from -1 finds
  // the first enabled level. The index is signed so that stepping below 0 ends the loop.
  for (index += step; index >= 0 && index < count; index += step) {
    if (!type->difficultyLevels[index].disabled) return index;
  }
  return -1;
}

std::int32_t AvEUtils::GetNextEnabledDifficultyIndex(std::string_view aveType, std::int32_t currentIndex) {
  return FindEnabled(aveType, currentIndex, 1);
}
std::int32_t AvEUtils::GetPrevEnabledDifficultyIndex(std::string_view aveType, std::int32_t currentIndex) {
  return FindEnabled(aveType, currentIndex, -1);
}

const AvEDifficultyConfig* AvEUtils::GetSuggestedDifficulty(std::string_view aveType) {
  const auto* type = FindType(aveType);
  if (!type || type->difficultyLevels.empty()) return nullptr;
  const auto& levels = type->difficultyLevels;
  const std::int32_t cleared = GetMaxClearedDifficultyIndex(aveType);
  // Without a cleared level, the difficulty of the last finished run is suggested again, or the
  // easiest one if there is none.
  if (cleared == -1) {
    const Run recent = GetMostRecentAvE();
    const auto* difficulty = recent ? GetDifficultyConfig(recent->aveConfigId) : nullptr;
    return difficulty ? difficulty : &levels.front();
  }
  const auto enabled = static_cast<std::int32_t>(std::ranges::count(levels, false, &AvEDifficultyConfig::disabled));
  // Suggests the level after the highest cleared one. With 4 enabled levels and index 3 cleared, 4
  // is limited to 3. The count of enabled levels serves as the limit, which fits a list with its
  // disabled levels at the end. The inner max keeps the upper bound from falling below 0, which
  // std::clamp does not allow.
  return &levels[std::clamp(cleared + 1, 0, std::max(enabled - 1, 0))];
}

// Returns the suggestion of the first type that has any levels, in the order of the configuration.
const AvEDifficultyConfig* AvEUtils::GetSuggestedDifficulty() {
  for (const auto& [name, type] : BalanceDataFacade::Instance().ave().aveTypes) {
    if (const auto* difficulty = GetSuggestedDifficulty(name)) return difficulty;
  }
  return nullptr;
}

// ---- Enemies. Their troops repeat until the army is full.

static std::int32_t PowerOf(const AvENPCConfig& npc) {
  // The remainder below would divide by zero without loadouts.
  if (npc.loadouts.empty()) return 0;
  std::vector<std::string> troops;
  std::vector<std::int32_t> levels;
  for (std::size_t i = 0; i < ArmyUtils::kMaxArmySize; ++i) {
    // Two loadouts a and b fill the army as a, b, a, b and so on. Troops and levels are pushed
    // together so that their indexes match.
    const auto& [troop, level] = npc.loadouts[i % npc.loadouts.size()];
    troops.push_back(troop);
    levels.push_back(level);
  }
  return WorldShared::ArmyPowerUtils::CalculateArmyPower(RulesFacade::Instance().rules, troops, levels, npc.commanderLv,
                                                         npc.commanderLv, 0);
}

std::int32_t AvEUtils::CalculateArmyPower(const AvE::NodeData& node, const AvENPCConfig& npc,
                                          const AvEDifficultyConfig& difficulty) {
  const std::int32_t power = PowerOf(npc);
  // Only Boss nodes are scaled, so a MiniBoss keeps its plain power. The cast drops the fraction:
  // 1.5 times 1001 is 1501.5 and gives 1501.
  if (node.type != AvE::NodeType::Boss) return power;
  return static_cast<std::int32_t>(difficulty.bossPowerScaler * static_cast<float>(power));
}

std::int32_t AvEUtils::CalcMinEnemyArmyPower(const AvEDifficultyConfig& difficulty) {
  const AvENPCConfig* weakestNpc = nullptr;
  for (const auto& [id, npc] : WorldRulesFacade::Instance().worldRules->AvENPCs) {
    // The lowest commander level decides, not the lowest power, so the power is calculated only
    // once, for the row that is picked. On a tie the first row stays.
    if (npc.aveId == difficulty.aveId && (!weakestNpc || npc.commanderLv < weakestNpc->commanderLv)) weakestNpc = &npc;
  }
  return weakestNpc ? PowerOf(*weakestNpc) : 0;
}

// ---- The player

std::int32_t AvEUtils::GetLocalArmyPower(const AvE::InstanceData& instance, std::string_view commanderId) {
  const auto commander = LocalPlayerUtils::GetCommanderById(commanderId);
  const auto* player = GetParticipant(instance, LocalPlayerUtils::uid());
  if (!commander || !player) return 0;
  return ArmySelectUtils::GetLocalArmyPower(*commander, GetDeck(*player, commanderId), GetAvETargetInfo(instance));
}

std::int32_t AvEUtils::CalcPotentionalArmyPower(const AvE::InstanceData& instance) {
  // An empty id means that no commander can be recommended, and the power is then 0.
  const std::string commanderId = GetBestCommanderId(instance);
  return commanderId.empty() ? 0 : GetLocalArmyPower(instance, commanderId);
}

std::int32_t AvEUtils::GetLocalPlayerInitialArmyPowerWithRecomendedCommander(const AvEDifficultyConfig& difficulty) {
  const CommanderInfos commanders = GetValidCommanders(difficulty);
  // The first available commander counts as the best, so the result depends on the order that
  // GetValidCommanders gives. The pointer leads into the local list, which must outlive it.
  const auto* bestCommander = engine::FindIf(commanders, &ArmySelect::CommanderInfo::isAvailable);
  if (!bestCommander) return 0;
  const auto commander = LocalPlayerUtils::GetCommanderById(bestCommander->commanderId);
  // No participant entry is at hand before the run, so the deck comes from the player's default
  // army and not from an instance as in GetLocalArmyPower.
  const auto* deck = LocalPlayerUtils::GetDeck(bestCommander->commanderId, ArmyUtils::DefaultArmyId);
  if (!commander || !deck) return 0;
  ArmySelect::TargetInfo target;  // without buffs, because the run has not begun
  target.type = ArmySelect::TargetType::AvE;
  return ArmySelectUtils::GetLocalArmyPower(*commander, *deck, target);
}
