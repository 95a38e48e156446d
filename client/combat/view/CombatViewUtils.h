#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Math.h"

struct AttackConfig;
struct CommanderDefenseViewData;
struct EntityConfig;
struct PersistentEffectConfig;
struct UnitStatsViewData;
namespace WorldShared {
struct EntityData;
struct ObjectData;
}  // namespace WorldShared

// What screens show about battles and entities. Many values of a unit are taken from an entity that comes with it, such
// as its gun or what it spawns when it dies; see EntityLinks. Levels are indices and start at 0. Times are in seconds.
// For an entity without a certain ability, functions about that ability return 0, None or null. Main thread only.
struct CombatViewUtils {
  enum class DamageType { None, Direct, AoE };
  enum class RangeType { None, Melee, Ranged };
  struct Range {
    RangeType type = RangeType::None;
    float range = 0, minRange = 0;
  };
  struct EffectDurations {
    float stun = 0, knockback = 0;
  };
  struct DamageOverTime {
    float dps = 0, duration = 0;
  };

  // ---- Numbers that grow with the level
  static float GetRawValueForLevel(float baseValue, std::int32_t level, float factor);
  static std::int32_t GetValueForLevel(float baseValue, std::int32_t level, float factor);
  static std::int32_t GetHealthForLevel(std::int32_t baseValue, std::int32_t level);
  static float GetDamageForLevel(float baseValue, std::int32_t level);  // in steps of 0.25
  static float GetDPS(const EntityConfig& entity, std::int32_t level);
  // Returns a text such as "12.5", or "12.5 x3" for a clip of three shots.
  static std::string FormatDamage(float damage, std::int32_t clipSize);
  static std::string FormatDamage(const UnitStatsViewData& unit, float damage);

  // ---- What an entity can do, whatever its level
  static float GetDamage(const EntityConfig& entity);
  static DamageType GetDamageType(const EntityConfig& entity);
  static DamageType GetDamageType(std::string_view attackId);  // throws if it is unknown
  static std::int32_t GetClipSize(const EntityConfig& entity);
  static float GetFireRate(const EntityConfig& entity);  // time between two hits
  static float GetLifetime(const EntityConfig& entity);
  static Range GetRange(const EntityConfig& entity);  // the type is never None
  static float GetRadiusAoE(const EntityConfig& entity);
  static const std::vector<std::string>* GetTargetAttributes(const EntityConfig& entity);
  static const PersistentEffectConfig* GetPersistentEffectConfig(const EntityConfig& entity);
  static EffectDurations GetPEDuration(const EntityConfig& entity);
  static DamageOverTime GetDOTStats(const EntityConfig& entity);
  static const EntityConfig* GetSpawnOnDeathEntity(const EntityConfig& entity);
  // Returns a title such as "Archer damage" for a unit that lands together with archers; empty for other units.
  static std::string GetTitleOverride(const EntityConfig& entity);

  // Returns whether an attack of `source`, or of an entity that comes with it, reaches `target`. Overrides of 0 are
  // ignored.
  static bool Intersects(const EntityConfig& source, const engine::Vector3& sourcePos, const EntityConfig& target,
                         const engine::Vector3& targetPos, float lengthOverride = 0, float offsetOverride = 0);
  static bool IntersectsRect(const AttackConfig& attack, const engine::Vector3& sourcePos, const EntityConfig& target,
                             const engine::Vector3& targetPos, float lengthOverride, float offsetOverride);

  // ---- Buildings that fight beside a commander
  // Logs an error and returns null if the rules have no such building.
  static const EntityConfig* GetLayoutStructure(std::string_view commanderId, bool main);
  // Logs an error and returns nothing if the rules have no such building.
  static std::optional<CommanderDefenseViewData> GetCommanderMainDefense(std::string_view commanderId,
                                                                         std::int32_t level);
  // Logs an error and returns nothing if the rules have no such building.
  static std::optional<CommanderDefenseViewData> GetCommanderSecondaryDefense(std::string_view commanderId,
                                                                              std::int32_t level);

  // ---- All stats of a unit
  static UnitStatsViewData GetUnitStatsViewData(std::string_view unitId, std::int32_t level);
  static UnitStatsViewData GetUnitStatsViewDataFromCommanderBuilding(std::string_view commanderId,
                                                                     std::string_view buildingId,
                                                                     std::int32_t commanderLevel,
                                                                     std::string_view spawnUnitId);

  // ---- Players and factions
  // Translates the name of a computer player, which is a text ID with or without "ID_". Returns other names unchanged.
  static std::string LocalizePlayerName(std::string_view name);
  static std::string GetPlayerName(const CombatInstanceData::Player& player);
  static std::string GetPlayerName(std::string_view name);
  static std::string GetNPCName(const WorldShared::ObjectData& object);
  static std::string GetCommanderFaction(std::string_view commanderId);
  static std::string GeneraliseFaction(std::string_view faction);  // returns "KOVANT" or "TEHLANI"; throws for others
  static bool IsCombatAgainstLocalBase(const CombatInstanceData& combat);

  // ---- Titles of battles, from the local player's point of view
  static std::string GetBattleTextForTitle(std::string_view player1Name, std::string_view player1Faction,
                                           std::string_view player2Name, std::string_view player2Faction, bool isNPC,
                                           bool isRally);
  static std::string GetBattleTextForTitle(const WorldShared::ObjectData& target);
  static std::string GetBattleTextForTitle(const WorldShared::EntityData& target, bool isRally);
  static std::string GetCampaignBattleTextForTitle(const WorldShared::ObjectData& target);  // or empty

  // ---- Text IDs for the button that starts a battle
  static std::string_view GetBattleTextForButton(std::string_view opponentFaction);
  static std::string_view GetBattleTextForButton(const WorldShared::EntityData& target);
  static std::string_view GetBattleTextForButton(const WorldShared::ObjectData& target);
};
