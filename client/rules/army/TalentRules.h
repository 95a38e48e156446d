#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/CommanderData.h"

struct TalentRules {
  // Why a commander cannot learn what comes after that rank, for the log; empty when he can, whatever his player can
  // pay. Throws for a talent that is none of his.
  static std::string FaultOfRaising(const CommanderData& commander, std::string_view talentId, std::int32_t rank);
};
