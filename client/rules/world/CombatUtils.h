#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"

struct WorldHarvestableConfig;
namespace GlobalValues {
struct ArmyPowerDifficulty;
}
namespace CommanderHealing {
struct HealthBackData;
}

namespace WorldShared {

// Rules for who may attack whom, and for what a battle does to shields and commanders.
struct CombatUtils {
  // Whether an attack may start, or the first reason why not.
  enum class CanAttack {
    Success = 1,
    Shield = 2,
    Safe = 4,
    NoGroup = 8,  // nobody defends the sacred site or control point
    Home = 16,    // an alliance's home
    InCombat = 32,
    NotEnemy = 64,
    NotContestable = 128,
    AttackerTooLow = 256,
    DefenderTooLow = 512,
  };

  static constexpr std::string_view SHIELD_COOLDOWN_ATTRIBUTE_ID = "shield_cooldown";
  static constexpr std::string_view METHOD_ATTACK_SHIELD = "attack_shield";
  static constexpr std::string_view METHOD_ATTACK_SHIELD_NUE = "has_nue_shield";
  static constexpr std::string_view METHOD_MAINTENANCE_SHIELD = "maintenance_shield";
  static constexpr std::string_view COMMANDER_PROTECTION_PVP_ATTRIBUTE_ID = "pvp_commander_protection";
  static constexpr std::string_view SOCIAL_FEATURED_BATTLE = "FeaturedBattle";

  static constexpr std::int64_t kNPCUID = 1;  // uid of the computer's side

  static bool IsNPC(const EntityData& entity) { return entity.uid == kNPCUID; }
  static bool IsNPC(const ObjectData& object) { return object.type == ObjectType::Attackable; }
  static bool IsPlayer(const EntityData& entity) { return !IsNPC(entity); }
  static bool IsNPCBase(const EntityData& entity) { return entity.type == EntityType::Base && IsNPC(entity); }
  static bool IsPlayerBase(const EntityData& entity) { return entity.type == EntityType::Base && IsPlayer(entity); }

  // Whether the entities belong to different players who are not in the same alliance.
  static bool AreEnemies(const EntityData& entity1, const EntityData& entity2);
  static bool AreEnemies(const EntityData& entity, std::int64_t localUID, std::int64_t localAID);

  static bool CanBattle(const EntityData* target);
  static bool IsPvPRally(const ContinentContext& context, const EntityData& myEntity, EntityData& target);

  // Does not check AreEnemies. Players without a base cannot attack players.
  static CanAttack CanInitiateAttack(const ContinentContext& context, EntityData* attackerBase, EntityData& target);
  static CanAttack CanInitiateAttack(const ContinentContext& context, const ObjectData& targetObject,
                                     std::int64_t attackerAid);
  static std::string GetCombatId(const ContinentContext& context, const ObjectData& targetObject);  // empty: no battle

  // Whether the entity is in combat. If it stands in a group, the group's state decides, otherwise its own `combatId`.
  static bool IsInCombat(const ContinentContext& context, const EntityData& entity);
  static std::shared_ptr<EntityData> FindOpponent(const ContinentContext& context, const EntityData& combatant);
  // Whether an army of the base's owner is attacking another player, or is on its way to.
  static bool AnyArmyWillBeOrIsInAnyKindOfAttackPvPCombat(const ContinentContext& context, const EntityData& homeBase);

  static bool HasShield(const ContinentContext& context, EntityData& entity);
  // Whether the player's base would lose its shield if they started a rally against `dest`, or sent an army there.
  static bool WillRallyStartBreakShield(const ContinentContext& context, std::int64_t uid, std::int64_t aid,
                                        HexPos dest);
  static bool WillMoveOrderBreakShield(const ContinentContext& context, std::int64_t uid, std::int64_t aid, HexPos dest,
                                       EntityEnteredHexOutcome moveIntent, std::string_view eid = {});

  // ---- Cooldowns, in seconds
  // Whether attacking the defender can delay the attacker's next shield. How long depends on the power of both.
  static bool WillCauseShieldCooldown(const ContinentContext& context, std::int64_t attackerUid,
                                      std::int64_t attackerAid, EntityData* defender);
  static std::int32_t GetRallyStartShieldCooldown(const ContinentContext& context, std::int32_t myPower,
                                                  std::int64_t myUid, std::int64_t myAid, EntityFaction myFaction,
                                                  HexPos dest);
  static std::int32_t GetMoveOrderShieldCooldown(const ContinentContext& context, std::int32_t myPower,
                                                 std::int64_t uid, std::int64_t aid, EntityFaction myFaction,
                                                 HexPos dest, EntityEnteredHexOutcome moveIntent);
  static std::int32_t GetShieldCooldown(float powerRatio);
  static float GetArmyPowerRatio(std::int32_t myPower, std::int32_t enemyPower);

  // ---- Tags that decide which buffs and rewards apply to a battle
  static std::vector<std::string> GetCombatTags(const ContinentContext& context, const EntityData& entity,
                                                const EntityData* opponent);
  static std::vector<std::string> GetCombatActionTags(CombatOutcome outcome, bool isNPC, bool isRally,
                                                      const WorldHarvestableConfig* harvestableConfig,
                                                      bool isReinforcement);
  static std::string_view GetCombatOutcomeTag(bool win) { return win ? "win" : "defeat"; }
  static std::string_view GetCombatOutcomeTag(CombatOutcome outcome);                   // empty for unknown values
  static const GlobalValues::ArmyPowerDifficulty* GetArmyPowerDifficulty(float ratio);  // own power / enemy's power
  static void AppendDifficultyTags(std::vector<std::string>& actionTags, std::int32_t myArmyPower,
                                   std::int32_t enemyArmyPower);

  // ---- Factions
  // Converts a computer opponent's faction to the matching faction of players: "Kovant" for "RKovant".
  static std::string_view FixFaction(std::string_view faction);
  static std::string_view GetNPCFaction(std::string_view faction);  // the reverse: "RKovant" for "Kovant"

  // ---- A commander's health after a battle, from 0 to 1, based on the buildings that fought
  static float GetCommanderHealthLost(const EntityData& entity, const CombatParticipantResultData& result);
  static float CalculateCommanderHealth(const std::vector<HealthBackBuildingData>& buildings,
                                        const CommanderHealing::HealthBackData* healthBackData);
  static float ApplyHealthBack(const std::vector<HealthBackBuildingData>& buildings,
                               const CommanderHealing::HealthBackData& healthBackData);
  // Returns -1 if the building is missing. Each packed number has a building's id in its top 8 bits and the health in
  // the rest.
  static std::int32_t GetBuildingMaxHealth(const std::vector<std::int32_t>& packedHealthData, std::int32_t buildingId);
  // Compares buildings; the weakest comes first. Negative if `b1` comes before `b2`.
  static std::int32_t SortByMax(const HealthBackBuildingData& b1, const HealthBackBuildingData& b2) {
    return b1.maxHp - b2.maxHp;
  }
  static std::int32_t SortByCurHp(const HealthBackBuildingData& b1, const HealthBackBuildingData& b2) {
    return b1.curHp - b2.curHp;
  }
};

}  // namespace WorldShared
