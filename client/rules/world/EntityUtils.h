#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityLookup.h"

namespace WorldShared {

// Reads and changes players' bases and the armies that live there.
struct EntityUtils {
  // Whether alliances can fight over it.
  static bool IsSite(const EntityData& entity) {
    return entity.type == EntityType::SacredSite || entity.type == EntityType::ControlPoint;
  }

  static std::shared_ptr<EntityData> GetHomeBase(const ContinentContext& context, std::int64_t uid);  // or null

  // ---- Levels of a base, at least 1
  // Throws if the entity is not a base.
  static std::int32_t GetCommonsLevel(const ContinentContext& context, EntityData& baseEntity);
  static std::int32_t GetCommonsLevel(const ContinentContext& context, std::int64_t uid);  // throws without a base
  static std::int32_t GetPlayerLevel(const ContinentContext& context, std::int64_t uid);   // throws without a base
  // Throws if the entity is not a base.
  static std::int32_t GetBaseGateLevel(const ContinentContext& context, EntityData& baseEntity);

  // ---- Armies
  static bool IsEntityAtHome(const ContinentContext& context, const EntityData& entity);
  static std::int32_t GetNumArmyEntities(const ContinentContext& context, std::int64_t uid);
  // Counts the armies that are away from home or gather a rally there.
  static std::int32_t GetNumArmiesInUse(const ContinentContext& context, const EntityList& armyEntities);
  // Returns an army at home that can march now; null if there is none, or if `maxMarches` armies are in use.
  static std::shared_ptr<EntityData> GetAvailableArmyEntity(const ContinentContext& context, std::int64_t uid,
                                                            std::int32_t maxMarches);
  // Whether an enemy attacks the entity or is on the way to do so.
  static bool IsEntityUnderAttack(const ContinentContext& context, EntityData& entity);
  // Returns the durations to choose from, in seconds.
  static const std::vector<int>& GetRallyDurationsForTarget(const EntityData& entity);

  // ---- An army's commander
  static void UpdateCommander(EntityData& entity, std::string_view commanderId, std::int32_t level, float health,
                              const Table<std::int32_t>& commanderTalents);
  static void UpdateCommanderRecovery(EntityData& entity, std::int64_t recoveryEndTS);
  static void FinishCommanderRecovery(EntityData& entity);

  // ---- A base's health
  static std::int32_t NumDeadBaseTurrets(const ContinentContext& context, EntityData& entity);
  // Returns how much health is left.
  static std::int32_t AddBaseDamage(const ContinentContext& context, EntityData& entity, std::int32_t damageDelta);
  // Removes all damage if `health` equals `maxHealth`, otherwise one point. Also sets the base's maximum health.
  static void RepairBase(const ContinentContext& context, EntityData& entity, std::int32_t health,
                         std::int32_t maxHealth);

  static float GetHealth(const ContinentContext& context, EntityData& entity);  // health of its commander; 1: full
};

}  // namespace WorldShared
