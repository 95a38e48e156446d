#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/CommanderData.h"

struct TalentRules {
  // Returns why a commander cannot upgrade the talent from `rank`, as a message for the log; empty if the upgrade is
  // possible. Does not check whether the player can pay. Throws if the commander does not have the talent.
  static std::string GetUpgradeError(const CommanderData& commander, std::string_view talentId, std::int32_t rank);
};
