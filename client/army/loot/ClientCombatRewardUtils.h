#pragma once

#include <string>
#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/army/select/TargetInfo.h"
#include "client/rules/data/RedeemerObject.h"

class ClientContinentContext;

// What a march earns beside what it takes: rewards of a fight, and marks for a harvest. Main thread.
struct ClientCombatRewardUtils {
  using Rewards = std::vector<RedeemerObject>;

  static constexpr const char* kDisplayOverride = "displayOverride";  // in the context of a reward: text for its amount

  // Of the group that is joined, where there is one. Amounts that nobody knows yet are shown as "-".
  static Rewards CalcRewards(const ClientContinentContext& context, const ArmySelect::TargetInfo& target,
                             WorldShared::EntityData* groupEntity, const CommanderData* selectedCommander,
                             const std::vector<std::string>& selectedDeck);
  // All that a victory over a camp brings: what lies there, and the pay.
  static Rewards SpoilsOf(const ClientContinentContext& context, const std::shared_ptr<WorldShared::ObjectData>& camp);
  static void CalcHarvestMarkRedeems(const ClientContinentContext& context, const ArmySelect::TargetInfo& target,
                                     Rewards& redeems);  // adds to them
};
