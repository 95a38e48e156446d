// The tags that describe a battle, and a commander's health after it.
#include <fmt/format.h>

#include <algorithm>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/NearestRatio.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Find.h"

namespace WorldShared {
namespace {

using Tags = std::vector<std::string>;

// Adds the plain "harvest" tag first, so it stays even when the object's config is unknown or
// nobody gathers here. The detailed tags need a config and harvest data on the entity or on the
// hex's owner.
void AppendHarvest(Tags& tags, const EntityData& entity, const EntityData* owner, const ObjectData& object) {
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object.configId);
  tags.emplace_back("harvest");
  if (!config || (!entity.harvestData && !(owner && owner->harvestData))) return;
  // If just the owner is gathering, the commander is left blank, but the tags are still chosen by
  // this entity's own faction, not the owner's.
  const std::string_view commander = entity.harvestData ? std::string_view(entity.configId) : std::string_view();
  std::ranges::move(HarvestUtils::GetHarvestTags(commander, entity.faction, *config), std::back_inserter(tags));
}

// Appends the army's role on the hex, and its relation to the hex's owner.
void AppendArmy(Tags& tags, const ContinentContext& context, const EntityData& army, const EntityData* owner,
                bool isNPC) {
  // An army inside a group is judged by the entity that holds the group: it defends if that entity
  // owns the hex, whoever owns the army itself.
  const EntityData* group = RallyUtils::FindGroupWithParticipant(context, army.pos.next, army.eid);
  const EntityData& fighter = group ? *group : army;
  // A lone army can own the hex on which it fights a computer opponent. `!isNPC` makes it the
  // attacker there, while a group whose holder owns the hex still counts as defending.
  const bool isDefending = owner && fighter.eid == owner->eid && (group || !isNPC);
  tags.emplace_back(group ? "rally" : "solo");
  tags.emplace_back(isDefending ? "defending" : "attacking");
  if (!owner) return;
  if (owner->type == EntityType::ControlPoint) tags.emplace_back("cp");
  if (owner->type == EntityType::SacredSite) tags.emplace_back("ss");
  if (owner->type != EntityType::Base) return;
  tags.emplace_back("base");
  // Must come before AreEnemies, which is also false for two entities of the same player and would
  // yield "allyBase" for the player's own base.
  if (owner->uid == army.uid) {
    tags.emplace_back("myBase");
  } else {
    tags.emplace_back(CombatUtils::AreEnemies(army, *owner) ? "enemyBase" : "allyBase");
  }
}

// Returns the buildings' remaining health as a fraction of their full health. Ignores ids up to kLastIgnoredId.
float HealthFraction(const std::vector<HealthBackBuildingData>& buildings, auto&& healthOf) {
  // A skipped building is left out of both sums, so it neither lowers nor raises the fraction.
  constexpr std::int32_t kLastIgnoredId = 99;
  std::int64_t health = 0;
  std::int64_t maxHealth = 0;
  for (const HealthBackBuildingData& building : buildings) {
    if (building.id <= kLastIgnoredId || building.maxHp <= 0) continue;
    health += healthOf(building);
    maxHealth += building.maxHp;
  }
  // With no building left to count, the result is 0 instead of a division by zero.
  return maxHealth > 0 ? static_cast<float>(health) / static_cast<float>(maxHealth) : 0;
}

}  // namespace

// Builds the list in a fixed order: the biome, harvesting, the kind of opponent, the opponent's
// faction, the fighter's class and finally its role. The tests compare the joined text, so moving
// a step changes their expected strings.
std::vector<std::string> CombatUtils::GetCombatTags(const ContinentContext& context, const EntityData& entity,
                                                    const EntityData* opponent) {
  const HexPos pos = entity.pos.next;
  const auto object = context.continent().GetObjectAt(pos);
  const auto owner = context.continent().GetOwnerAt(pos);
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  Tags tags{"combatBuff", std::string(BiomeUtils::GetString(context.continent().GetBiomeAt(pos)))};

  const CommanderConfig* enemy = nullptr;
  // Either a computer-owned entity holding the hex or an attackable object on it makes this a
  // battle against the computer. AppendArmy needs the final value, so it is called after both
  // checks.
  bool isNPC = owner && IsNPC(*owner);
  if (object && object->type == ObjectType::Harvestable) AppendHarvest(tags, entity, owner.get(), *object);
  if (object && object->type == ObjectType::Attackable) {
    enemy = rules.GetCommanderConfig(object->commanderId);
    isNPC = true;
  }
  tags.emplace_back(isNPC ? "npc" : "player");
  // A given opponent replaces the commander taken from the object, even if its own config is not
  // found; then no faction tag is added.
  if (opponent) enemy = rules.GetCommanderConfig(opponent->configId);
  // The faction is added as configured, without FixFaction, so a computer commander yields
  // "RKovant" and not "Kovant".
  if (enemy) tags.emplace_back(enemy->faction);
  if (const auto* commander = rules.GetCommanderConfig(entity.configId)) tags.emplace_back(commander->classId);

  if (entity.type == EntityType::Army) AppendArmy(tags, context, entity, owner.get(), isNPC);
  // A base is described from its own side, so it gets "myBase" whoever owns it.
  if (entity.type == EntityType::Base) tags.insert(tags.end(), {"defending", "myBase", "base"});
  return tags;
}

// Defeat and victory each add two synonyms, and a battle against the computer adds both "npc" and
// "pve", while one against a player adds just "pvp". An outcome outside the three known values
// adds no outcome tag.
std::vector<std::string> CombatUtils::GetCombatActionTags(CombatOutcome outcome, bool isNPC, bool isRally,
                                                          const WorldHarvestableConfig* harvestableConfig,
                                                          bool isReinforcement) {
  Tags tags{"combat"};
  if (outcome == CombatOutcome::Tie) tags.emplace_back("tie");
  if (outcome == CombatOutcome::Defeat) tags.insert(tags.end(), {"defeat", "loss"});
  if (outcome == CombatOutcome::Victory) tags.insert(tags.end(), {"win", "victory"});
  if (isNPC) tags.emplace_back("npc");
  tags.emplace_back(isNPC ? "pve" : "pvp");
  tags.emplace_back(isRally ? "rally" : "solo");
  if (harvestableConfig) tags.push_back(harvestableConfig->id);
  if (isReinforcement) tags.emplace_back("reinforcement");
  return tags;
}

std::string_view CombatUtils::GetCombatOutcomeTag(CombatOutcome outcome) {
  switch (outcome) {
    case CombatOutcome::Victory: return "win";
    case CombatOutcome::Defeat: return "defeat";
    case CombatOutcome::Tie: return "tie";
  }
  // Reached when the number cast to the enum is none of its named values, such as
  // CombatOutcome(3).
  return {};
}

// Falls back to the entry whose ratio is exactly 1 when NearestRatio finds none. The result is
// still null if the table has no such entry, so callers have to check it.
const GlobalValues::ArmyPowerDifficulty* CombatUtils::GetArmyPowerDifficulty(float ratio) {
  const auto& difficulties = BalanceDataFacade::Instance().global_values().ArmyPowerDifficulties;
  const auto* nearest = NearestRatio(difficulties, &GlobalValues::ArmyPowerDifficulty::Ratio, ratio);
  if (nearest) return nearest;
  return engine::Find(difficulties, 1.0f, &GlobalValues::ArmyPowerDifficulty::Ratio);
}

void CombatUtils::AppendDifficultyTags(std::vector<std::string>& actionTags, std::int32_t myArmyPower,
                                       std::int32_t enemyArmyPower) {
  // Dividing as floats keeps 15 against 10 at 1.5 and lets an enemy power of 0 through: 1 against
  // 0 becomes infinity and 0 against 0 becomes NaN, where an integer division by zero would be
  // undefined.
  const float ratio = static_cast<float>(myArmyPower) / static_cast<float>(enemyArmyPower);
  if (const auto* difficulty = GetArmyPowerDifficulty(ratio)) actionTags.push_back("Difficulty" + difficulty->Id);
}

// Compares whole names, so "Rebels" keeps its R. The result points into the caller's text, which
// must outlive it.
std::string_view CombatUtils::FixFaction(std::string_view faction) {
  return faction == "RKovant" || faction == "RTehlani" ? faction.substr(1) : faction;
}

// A faction with no computer counterpart comes back unchanged, as a view of the caller's text.
std::string_view CombatUtils::GetNPCFaction(std::string_view faction) {
  if (Factions::IsKovant(faction)) return "RKovant";
  return Factions::IsTehlani(faction) ? "RTehlani" : faction;
}

// Turns the share of health that remains into the share lost: 0.75 left gives 0.25.
float CombatUtils::GetCommanderHealthLost(const EntityData&, const CombatParticipantResultData& result) {
  return 1 - result.armyResult.commanderHealth;
}

// A null `healthBackData` means that nothing is refunded, so the buildings' current health counts
// as it is.
float CombatUtils::CalculateCommanderHealth(const std::vector<HealthBackBuildingData>& buildings,
                                            const CommanderHealing::HealthBackData* healthBackData) {
  if (healthBackData) return ApplyHealthBack(buildings, *healthBackData);
  return HealthFraction(buildings, [](const HealthBackBuildingData& building) { return building.curHp; });
}

float CombatUtils::ApplyHealthBack(const std::vector<HealthBackBuildingData>& buildings,
                                   const CommanderHealing::HealthBackData& healthBackData) {
  return HealthFraction(buildings, [&](const HealthBackBuildingData& building) {
    // The refund is applied to each building before summing, and the cast drops any fraction of a
    // health point.
    return static_cast<std::int32_t>(building.GetCappedHealth(healthBackData.HealthRefund));
  });
}

std::int32_t CombatUtils::GetBuildingMaxHealth(const std::vector<std::int32_t>& packedHealthData,
                                               std::int32_t buildingId) {
  // The shift leaves the id and the mask removes it again: 3 << 24 | 5000 matches id 3 and returns
  // 5000. The mask leaves room for at most 16777215 health.
  const std::int32_t* found =
      engine::Find(packedHealthData, buildingId, [](std::int32_t packed) { return packed >> 24; });
  return found ? *found & 0xFFFFFF : -1;
}

}  // namespace WorldShared
