#pragma once

#include <string>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"

class ClientContinentContext;

// What a march earns in addition to loot: the rewards of a fight, or the marks that a commander earns by harvesting.
// Main thread only.
struct ClientCombatRewardUtils {
  using Rewards = std::vector<RedeemerObject>;

  static constexpr const char* kDisplayOverride = "displayOverride";  // key in a reward's context: text for the amount

  // `groupEntity`: the group to join, or null. Amounts that are not known yet are shown as "-".
  static Rewards CalcRewards(const ClientContinentContext& context, const ArmySelect::TargetInfo& target,
                             WorldShared::EntityData* groupEntity, const CommanderData* selectedCommander,
                             const std::vector<std::string>& selectedDeck);
  static void CalcHarvestMarkRedeems(const ClientContinentContext& context, const ArmySelect::TargetInfo& target,
                                     Rewards& redeems);  // adds to `redeems`
};
