/*
 * Works out which rewards a march may bring, from the target and the power of both sides. An
 * entity as target takes precedence: one that is no enemy yields nothing, a single fight uses both
 * powers, and a rally goes through RewardsOfRally, which hides the amounts. Without an entity, an
 * attackable object counts as an NPC fight with its own stored power, and other objects yield
 * harvest marks.
 */
#include "client/army/loot/ClientCombatRewardUtils.h"

#include "client/army/select/ArmySelectUtils.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestMarks.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/world/data/ClientContinentContext.h"

using ArmySelect::TargetInfo;
using WorldShared::ArmyPowerUtils;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::HarvestUtils;
using WorldShared::ObjectType;
using WorldShared::RallyUtils;
using Rewards = ClientCombatRewardUtils::Rewards;

namespace {

// What the rewards of a fight depend on, apart from the power of both armies.
struct Fight {
  // Held by reference, so a Fight must not outlive the context and target it was made from.
  const ClientContinentContext& context;
  const TargetInfo& target;
  bool isNPC = false, isRally = false;

  Rewards GetRewards(std::int32_t myPower, std::int32_t enemyPower) const {
    return ArmySelectUtils::GetDisplayableCombatRewards(
        myPower, enemyPower, ArmySelectUtils::GetTowerLevels(context, target), isNPC, isRally, nullptr);
  }
};

std::int32_t PowerOf(const ClientContinentContext& context, EntityData& entity) {
  return ArmyPowerUtils::GetArmyPower(context, entity, LocalPlayerUtils::EntityFaction());
}

// Returns the power of the player's army in the rally; empty if the player does not take part.
std::optional<std::int32_t> PowerInRally(const ClientContinentContext& context, EntityData& group) {
  const WorldShared::GroupData* members = group.groupData ? &*group.groupData : nullptr;
  EntityData* army = RallyUtils::GetParticipatingEntity(context, LocalPlayerUtils::uid(), members);
  if (!army) return {};
  // The tags are read from the group's entity, not from the player's own army.
  const auto tags = ArmyPowerUtils::GetTagsFromEntity(context, group, LocalPlayerUtils::EntityFaction());
  return ArmyPowerUtils::GetArmyPower(context, *army, tags);
}

// Without `myPower`, the player counts as equal to each opponent: one of 5,000 is met with 5,000.
// This still gives a list of rewards to show, and the amounts are replaced by a dash below.
Rewards RewardsOfRally(const Fight& fight, EntityData& entity, std::optional<std::int32_t> myPower) {
  Rewards rewards;
  const auto add = [&](EntityData& opponent) {
    const std::int32_t power = PowerOf(fight.context, opponent);
    std::ranges::move(fight.GetRewards(myPower.value_or(power), power), std::back_inserter(rewards));
  };
  // An NPC is handled as one opponent even if it has a group.
  if (RallyUtils::HasGroup(entity) && !fight.isNPC) {
    for (const auto& participant : entity.groupData->participants) {
      // Participants whose entity is not found add nothing.
      if (const auto opponent = fight.context.continent().TryGetEntity(participant.eid)) add(*opponent);
    }
    rewards = RedeemerObject::Flatten(rewards);
  } else {
    add(entity);
  }
  for (RedeemerObject& reward : rewards) {
    // The new context drops what the reward carried before, leaving just the text that stands in
    // for the amount.
    reward.context = engine::Json();
    reward.context.Set(ClientCombatRewardUtils::kDisplayOverride, "-");
  }
  return rewards;
}

}  // namespace

Rewards ClientCombatRewardUtils::CalcRewards(const ClientContinentContext& context, const TargetInfo& target,
                                             EntityData* groupEntity, const CommanderData* selectedCommander,
                                             const std::vector<std::string>& selectedDeck) {
  // A lambda, so the power is computed only in the branches that need it. Without a commander it
  // is 0.
  const auto localPower = [&] {
    return selectedCommander ? ArmySelectUtils::GetLocalArmyPower(*selectedCommander, selectedDeck, target) : 0;
  };
  if (const auto& entity = target.entity) {
    if (!CombatUtils::AreEnemies(*entity, LocalPlayerUtils::uid(), AllianceUtils::LocalAID())) return {};
    Fight fight{context, target, CombatUtils::IsNPC(*entity)};
    // A group on either side makes it a rally: the one to join, or the one that the target has.
    if (!groupEntity && !RallyUtils::HasGroup(*entity)) {
      return entity->configId.empty() ? Rewards() : fight.GetRewards(localPower(), PowerOf(context, *entity));
    }
    fight.isRally = true;
    // The power is empty both without a group to join and when the player has no army in it;
    // RewardsOfRally then falls back to the opponent's power.
    return RewardsOfRally(fight, *entity, groupEntity ? PowerInRally(context, *groupEntity) : std::nullopt);
  }
  Rewards rewards;
  if (!target.obj) return rewards;
  if (target.obj->type == ObjectType::Attackable) {
    return Fight{context, target, /*isNPC=*/true}.GetRewards(localPower(), target.obj->armyPower);
  }
  CalcHarvestMarkRedeems(context, target, rewards);
  return rewards;
}

void ClientCombatRewardUtils::CalcHarvestMarkRedeems(const ClientContinentContext& context, const TargetInfo& target,
                                                     Rewards& redeems) {
  const WorldHarvestableConfig* config =
      target.obj ? WorldRulesFacade::Instance().GetWorldHarvestableConfig(target.obj->configId) : nullptr;
  // Without an object or a known config, `redeems` stays as it was.
  if (!config) return;
  const auto faction = LocalPlayerUtils::EntityFaction();
  // The bonus is looked up with tags made from this harvestable and the player's faction, then
  // handed to Add along with tier and quantity.
  const float buff = ArmySelectUtils::GetBonusMultiplierFromBuffs(WorldShared::EntityAttribute::MARK_BONUS,
                                                                  HarvestUtils::GetHarvestTags({}, faction, *config));
  WorldShared::HarvestMarks::Add(context.continent(), *config, target.obj->tier, target.obj->quantity, faction, buff,
                                 redeems);
}
