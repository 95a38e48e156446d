// Talents of the player's commanders.

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"

namespace {

// Calls `decide` for each purchased talent until it returns true.
void ForEachSkill(const auto& decide) {
  for (const auto& commander : LocalPlayerUtils::GetCommanders()) {
    for (const auto& [talentId, rank] : commander->talentRanks) {
      // Leaves both loops, so later commanders are not visited either.
      if (decide(talentId, rank)) return;
    }
  }
}

}  // namespace

// Adds the talent if the commander has no entry for it, and otherwise overwrites the rank. This
// changes only the given data and sends no command.
void ClientCommanderUtils::SetTalentRank(CommanderData& commander, std::string_view talentId, std::int32_t rank) {
  commander.talentRanks[std::string(talentId)] = rank;
}

// ---- Upgrades

bool CommanderUtils::CommanderValidForTalent(const CommanderData& commander, std::string_view talentId,
                                             std::int32_t rank) {
  const CommanderTalentConfig* row = ClientCommanderUtils::GetTalentConfig(
      talentId, rank < 0 ? ClientCommanderUtils::GetTalentRank(commander, talentId) : rank);
  // A rank without a row sets no level limit, so the answer is true.
  return !row || commander.level >= row->reqCmdrLvl;
}

UpgradeTalentResult CommanderUtils::CanUpgradeTalent(std::string_view commanderId, std::int32_t talentIndex,
                                                     std::int32_t rank) {
  using enum UpgradeTalentResult;
  const Commander commander = GetCommanderData(commanderId);
  // The first check that fails decides the result, so their order matters: for a locked commander
  // the answer is Fail_CommanderLocked even if the index is invalid too.
  if (!commander) return Fail_CommanderLocked;
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!config) {
    WylCommon::WylLogger::GetLogger<CommanderUtils>().Error("Config not found for commander ID: {0}", commanderId);
    return Fail_NoCommanderConfig;
  }
  // Protects the unchecked access in the next line. `std::ssize` is signed, which keeps the
  // comparison with a signed index correct.
  if (talentIndex < 0 || talentIndex >= std::ssize(config->talents)) return Fail_NoTalent;
  const std::string& talentId = config->talents[talentIndex].talentId;
  const auto* costs = ClientCommanderUtils::GetTalentUpgradeCost(*commander, talentId, rank);
  // Tested before the level, so a talent without a further rank is not reported as level-locked.
  if (!costs) return Fail_MaxedOut;
  if (!CommanderValidForTalent(*commander, talentId, rank)) return Fail_LevelLocked;
  // The first call counts every shortage, the second leaves out what can be bought. If only
  // buyable tokens are missing, the first fails and the second passes, which gives
  // Fail_RequiresBuyThrough; if something else is missing too, both fail.
  if (LocalPlayerUtils::CanApplySpends(*costs, /*ignoreBuyable=*/false)) return Success;
  return LocalPlayerUtils::CanApplySpends(*costs, /*ignoreBuyable=*/true) ? Fail_RequiresBuyThrough
                                                                          : Fail_NoPathToPurchase;
}

void CommanderUtils::TalentUp(const CommanderConfig& config, const CommanderTalentConfig& row, std::int32_t talentIndex,
                              std::int32_t currentRank, const Hux::Action<bool>& completed, bool needsBuy) {
  using Zindle::Commander::UpgradeCommanderTalent;
  const std::string& talentId = config.talents.at(talentIndex).talentId;
  // With `needsBuy` the stock is not checked, because missing goods are expected in that case.
  const bool isInReach = needsBuy || ClientRedeemerService::Instance().VerifySpend(row.costs);
  // The command is not tried if the costs are out of reach. Either way `completed` is called once,
  // before this function returns.
  completed(isInReach && ZindleManager::TryCommand(
                             std::make_shared<UpgradeCommanderTalent>(config.id, talentId, needsBuy, currentRank)));
}

bool CommanderUtils::ShouldBadgeTalent(std::string_view commanderId, std::int32_t talentIndex, std::int32_t rank) {
  const UpgradeTalentResult result = CanUpgradeTalent(commanderId, talentIndex, rank);
  // Goods that can be bought do not prevent the badge; every other failure does.
  return result == UpgradeTalentResult::Success || result == UpgradeTalentResult::Fail_RequiresBuyThrough;
}

bool CommanderUtils::ShouldBadgeAnyTalent(std::string_view commanderId) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  // The test of `config` is part of the loop condition, so an unknown id skips the loop and gives
  // false.
  for (std::int32_t i = 0; config && i < std::ssize(config->talents); ++i) {
    if (ShouldBadgeTalent(commanderId, i)) return true;
  }
  return false;
}

// ---- Conditions for quests

bool CommanderUtils::HasCommanderSkillAtLevel(std::string_view skillId, std::int32_t level) {
  bool hasIt = false;
  ForEachSkill([&](const std::string& talentId, std::int32_t rank) {
    // With ANY, the search goes on until some talent reaches `level`. With a given id it ends at
    // the first commander that has the talent: if the first has rank 2 and a later one rank 5, the
    // answer for level 4 is false.
    hasIt = rank >= level && (skillId == ANY || talentId == skillId);
    return hasIt || talentId == skillId;
  });
  return hasIt;
}

std::int32_t CommanderUtils::GetCommanderSkillHighestLevel(std::string_view skillId) {
  std::int32_t level = 0;
  ForEachSkill([&](const std::string& talentId, std::int32_t rank) {
    const bool matches = skillId == ANY || talentId == skillId;
    // The search stops at the first match, so `level` is set at most once and stays 0 if nothing
    // matches.
    if (matches) level = rank;
    return matches;
  });
  return level;
}
