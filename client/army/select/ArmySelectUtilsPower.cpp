// How strong an army is against its target, and what it may win.

#include "client/army/ArmyUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CombatRewards.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/LocalPlayerUtils.h"

using WorldShared::ArmyPowerUtils;
using WorldShared::CombatUtils;
using WorldShared::EntityAttribute;
using WorldShared::EntityType;

// On the islands, units can have a higher level.
std::int32_t ArmySelectUtils::GetUnitBaseLevel(const TargetInfo& target, std::string_view unitId) {
  if (target.type != ArmySelect::TargetType::AvE) return LocalUnitUtils::GetUnitLevel(unitId);
  return AvEUtils::GetLocalPlayerBaseUnitLevel(AvEStore::Instance().GetState()->InstanceData.get(), unitId);
}

// Starts from the global buffs alone. SortAndRecommendCommanders rates many commanders in a row,
// so it fetches those buffs once and goes through the other overload.
std::int32_t ArmySelectUtils::GetLocalArmyPower(const CommanderData& commander, const Deck& deck,
                                                const TargetInfo& target) {
  return GetLocalArmyPower(commander, deck, target, GetGlobalLevelBuffs());
}

// A deck with fewer slots than kMaxArmySize is repeated to fill the army. Without a deck, the power is 0.
std::int32_t ArmySelectUtils::GetLocalArmyPower(const CommanderData& commander, const Deck& deck,
                                                const TargetInfo& target, LevelBuffs buffs) {
  if (deck.empty()) return 0;
  // `buffs` is a by-value copy, so adding this commander's own buffs here does not leak into the
  // caller's list, which is reused for the next commander.
  AppendLevelBuffs(buffs, GetLevelBuffs(commander, target));
  std::vector<std::string> troops;
  std::vector<std::int32_t> levels;
  // `troops` and `levels` are parallel: entry i of one belongs to entry i of the other. The modulo
  // wraps around a short deck, so slots {a, b, c} give a, b, c, a, b and so on. It also needs the
  // check for an empty deck above, as it would divide by zero.
  for (std::size_t i = 0; i < ArmyUtils::kMaxArmySize; ++i) {
    const std::string& unit = deck[i % deck.size()];
    troops.push_back(unit);
    levels.push_back(GetUnitBaseLevel(target, unit));
  }
  // The gate counts only when the player sets up the defense of their own base. For other targets,
  // or when no gate is built, it stays 0.
  std::int32_t gate = 0;
  if (target.type == ArmySelect::TargetType::SetBaseDefense) {
    const auto building = LocalPlayerUtils::HomeBase()->GetBuildingDataByClass(BuildingConfig::GATE);
    gate = building ? building->level : 0;
  }
  return BattleBuffs::ArmyPower(buffs, troops, levels, commander.level, gate);
}

// The checks run from cheap to costly. An NPC object carries its power as a ready number.
// Otherwise only bases and armies have a power, and anything else, including a missing entity,
// counts as 0.
std::int32_t ArmySelectUtils::GetEnemyArmyPower(const WorldShared::ContinentContext& context,
                                                const TargetInfo& target) {
  if (target.obj && CombatUtils::IsNPC(*target.obj)) return target.obj->armyPower;
  const auto& entity = target.entity;
  if (!entity || (entity->type != EntityType::Base && entity->type != EntityType::Army)) return 0;
  // Either sign is enough: no commander is set, or the health is 0. It leads to 0 only for
  // entities that belong to a player; others still get their power calculated below.
  const bool isUndefended = entity->configId.empty() || WorldShared::EntityUtils::GetHealth(context, *entity) == 0;
  if (CombatInstanceData::IsPlayer(entity->uid) && isUndefended) return 0;
  return ArmyPowerUtils::GetArmyPower(context, *entity, LocalPlayerUtils::EntityFaction());
}

ArmySelectUtils::TowerLevels ArmySelectUtils::GetTowerLevels(const WorldShared::ContinentContext& context,
                                                             const TargetInfo& target) {
  if (const auto& entity = target.entity) {
    const LevelBuffs buffs = GetLevelBuffs(context, entity.get(), LocalPlayerUtils::EntityFaction());
    const std::int32_t gate =
        WorldShared::EntityAttributeUtils::GetValueAsInt(context, *entity, EntityAttribute::BASE_GATE_LEVEL);
    // A base without a gate gets 0 before any buff is added, so a buff of 2 turns gate level 5
    // into 7 but leaves 0 at 0. The other two towers follow the entity's own level and have no
    // such check.
    return {gate < 1 ? 0 : gate + GetLevelBuffAmountByAttribute(buffs, kWallTowerAttribute),
            entity->level + GetLevelBuffAmountByAttribute(buffs, kSentryTowerAttribute),
            entity->level + GetLevelBuffAmountByAttribute(buffs, kCommandTowerAttribute)};
  }
  // NPC objects have no gate, and their commander's level stands in for both remaining towers.
  if (target.obj && CombatUtils::IsNPC(*target.obj)) return {0, target.obj->commanderLv, target.obj->commanderLv};
  return {};
}

// Assumes a victory in which every tower falls, so the result is the most that these towers can
// add.
std::vector<RedeemerObject> ArmySelectUtils::GetDisplayableCombatRewards(std::int32_t myArmyPower,
                                                                         std::int32_t enemyArmyPower,
                                                                         const TowerLevels& towers, bool isNPC,
                                                                         bool isRally,
                                                                         const WorldHarvestableConfig* harvestable) {
  const auto tags =
      CombatUtils::GetCombatActionTags(CombatOutcome::Victory, isNPC, isRally, harvestable, /*isReinforcement=*/false);
  const auto rewardSet = BalanceDataFacade::Instance().Section(&BalanceData::combatRewards).GetRewardSet(tags);
  CombatRewards::Redeemers rewards;
  rewardSet.AddRedeemers(rewards, myArmyPower, enemyArmyPower);
  constexpr int kTowersOfAKind = 2;
  // Gate and sentry towers are added twice, once for each of the pair, while the commander tower
  // below is added once. NPCs give nothing for gates.
  for (int i = 0; i < kTowersOfAKind; ++i) {
    if (!isNPC) rewardSet.AddRedeemersForDestroyedGateTower(rewards, towers.gate);
    rewardSet.AddRedeemersForDestroyedSentryTower(rewards, towers.sentryTower);
  }
  rewardSet.AddRedeemersForDestroyedCommanderTower(rewards, towers.commanderTower);
  // Clamping has to come after all additions, because it works on the sum of battle and tower
  // rewards. Rewards from NPCs are not clamped.
  if (!isNPC) rewards = CombatRewards::RewardSet::GetClampedRewards(rewards, myArmyPower, enemyArmyPower);
  return CombatRewards::RewardSet::Flatten(rewards);
}
