#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityLookup.h"

namespace WorldShared {

// Players' bases and the armies that live there.
struct EntityUtils {
  // A place that alliances fight over.
  static bool IsSite(const EntityData& entity) {
    return entity.type == EntityType::SacredSite || entity.type == EntityType::ControlPoint;
  }

  static std::shared_ptr<EntityData> GetHomeBase(const ContinentContext& context, std::int64_t uid);  // or null

  // Levels are 1 at least. These throw for an entity that is no base, and for a player without one.
  static std::int32_t GetCommonsLevel(const ContinentContext& context, EntityData& baseEntity);
  static std::int32_t GetCommonsLevel(const ContinentContext& context, std::int64_t uid);
  static std::int32_t GetPlayerLevel(const ContinentContext& context, std::int64_t uid);
  static std::int32_t GetBaseGateLevel(const ContinentContext& context, EntityData& baseEntity);

  // Armies. One that gathers a rally at home is in use like one that is out.
  static bool IsEntityAtHome(const ContinentContext& context, const EntityData& entity);
  static std::int32_t GetNumArmyEntities(const ContinentContext& context, std::int64_t uid);
  static std::int32_t GetNumArmiesInUse(const ContinentContext& context, const EntityList& armyEntities);
  // One at home that may march now; null when there is none, or when so many do already.
  static std::shared_ptr<EntityData> GetAvailableArmyEntity(const ContinentContext& context, std::int64_t uid,
                                                            std::int32_t maxMarches);
  static bool IsEntityUnderAttack(const ContinentContext& context, EntityData& entity);  // or about to be
  static const std::vector<int>& GetRallyDurationsForTarget(const EntityData& entity);   // to choose from

  // An army's commander.
  static void UpdateCommander(EntityData& entity, std::string_view commanderId, std::int32_t level, float health,
                              const Table<std::int32_t>& commanderTalents);
  static void UpdateCommanderRecovery(EntityData& entity, std::int64_t recoveryEndTS);
  static void FinishCommanderRecovery(EntityData& entity);

  // A base's health.
  static std::int32_t NumDeadBaseTurrets(const ContinentContext& context, EntityData& entity);
  static std::int32_t AddBaseDamage(const ContinentContext& context, EntityData& entity, std::int32_t damageDelta);
  // A point of damage less; at full health the damage is gone.
  static void RepairBase(const ContinentContext& context, EntityData& entity, std::int32_t health,
                         std::int32_t maxHealth);

  static float GetHealth(const ContinentContext& context, EntityData& entity);  // of its commander; 1 is full
};

}  // namespace WorldShared
