#include "client/rules/world/EntityUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "engine/core/Saturate.h"

namespace WorldShared {
namespace {

std::int32_t LevelOfBase(const ContinentContext& context, EntityData& base, std::string_view attribute,
                         std::string_view question) {
  if (base.type != EntityType::Base) {
    throw std::runtime_error(fmt::format("{} eid={} is not a Base", question, base.eid));
  }
  double level = 0;
  EntityAttributeUtils::GetModifiedValue(context, base, attribute, level);
  return std::max(1, engine::Saturate<std::int32_t>(level));
}

}  // namespace

std::shared_ptr<EntityData> EntityUtils::GetHomeBase(const ContinentContext& context, std::int64_t uid) {
  const EntityList& entities = context.continent().GetEntitiesByUID(uid);
  return entities.Find([](const EntityData& entity) { return entity.type == EntityType::Base; });
}

std::int32_t EntityUtils::GetCommonsLevel(const ContinentContext& context, EntityData& baseEntity) {
  return LevelOfBase(context, baseEntity, EntityAttribute::COMMONS_LEVEL, "GetCommonsLevel");
}

std::int32_t EntityUtils::GetCommonsLevel(const ContinentContext& context, std::int64_t uid) {
  const auto base = GetHomeBase(context, uid);
  if (!base) throw std::runtime_error(fmt::format("Failed to find home base for uid={}", uid));
  return GetCommonsLevel(context, *base);
}

std::int32_t EntityUtils::GetPlayerLevel(const ContinentContext& context, std::int64_t uid) {
  return GetCommonsLevel(context, uid);
}

std::int32_t EntityUtils::GetBaseGateLevel(const ContinentContext& context, EntityData& baseEntity) {
  return LevelOfBase(context, baseEntity, EntityAttribute::BASE_GATE_LEVEL, "GetBaseGateLevel");
}

float EntityUtils::GetHealth(const ContinentContext& context, EntityData& entity) {
  double health = 0;
  const bool isKnown = EntityAttributeUtils::GetModifiedValue(context, entity, EntityAttribute::COMMANDER_HEALTH, health);
  return isKnown ? static_cast<float>(health) : 1;
}

}  // namespace WorldShared
