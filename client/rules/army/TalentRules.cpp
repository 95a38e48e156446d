/*
 * Checks the conditions for a talent upgrade in turn and reports the first that fails: the
 * talent's unlock level, a further rank, then the level which that upgrade requires.
 */
#include "client/rules/army/TalentRules.h"

#include <fmt/format.h>

#include "client/rules/army/CommanderRules.h"
#include "client/rules/data/CommanderRows.h"

std::string TalentRules::GetUpgradeError(const CommanderData& commander, std::string_view talentId, std::int32_t rank) {
  const std::int32_t unlock = CommanderRules::GetTalentUnlockLevel(commander.commanderId, talentId);
  if (commander.level < unlock) {
    return fmt::format("commander level={} too low for skill unlock={}", commander.level, unlock);
  }
  const CommanderTalentConfig* row = CommanderRules::GetTalentConfig(talentId, rank);
  // The row of a rank holds the costs of leaving it, so a row without costs marks the last rank
  // just as a missing row does.
  if (!row || row->costs.empty()) return fmt::format("The talent {} has no rank above {}", talentId, rank);
  if (commander.level >= row->reqCmdrLvl) return {};
  return fmt::format("commander level={} too low for talent reqCmdrLvl={}", commander.level, row->reqCmdrLvl);
}
