#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

// Players' bases and the armies that live there.
struct EntityUtils {
  static std::shared_ptr<EntityData> GetHomeBase(const ContinentContext& context, std::int64_t uid);  // or null

  // Levels are 1 at least. These throw for an entity that is no base, and for a player without one.
  static std::int32_t GetCommonsLevel(const ContinentContext& context, EntityData& baseEntity);
  static std::int32_t GetCommonsLevel(const ContinentContext& context, std::int64_t uid);
  static std::int32_t GetPlayerLevel(const ContinentContext& context, std::int64_t uid);
  static std::int32_t GetBaseGateLevel(const ContinentContext& context, EntityData& baseEntity);

  static float GetHealth(const ContinentContext& context, EntityData& entity);  // of its commander; 1 is full
};

}  // namespace WorldShared
