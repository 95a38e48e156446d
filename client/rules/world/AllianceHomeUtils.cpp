/*
 * Finds the land of alliances by scanning the continent's entities for homes with an owner and
 * measuring the distance from each to a hex.
 */
#include "client/rules/world/AllianceHomeUtils.h"

#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/HexUtils.h"

namespace WorldShared {

std::vector<std::shared_ptr<EntityData>> AllianceHomeUtils::GetAllClaimedElderspires(const ContinentContext& context) {
  std::vector<std::shared_ptr<EntityData>> homes;
  for (const auto& entity : context.continent().GetAllEntities()) {
    if (entity->type == EntityType::AllianceHome && entity->aid != 0) homes.push_back(entity);
  }
  return homes;
}

std::int64_t AllianceHomeUtils::GetControllingAlliance(const ContinentContext& context, HexPos pos) {
  for (const auto& home : GetAllClaimedElderspires(context)) {
    const AllianceConfig* level = WorldRulesFacade::Instance().GetAllianceConfigForLevel(home->allianceLevel);
    // The radius is inclusive: with radius 5, a hex 5 steps away belongs to the home. Where areas
    // overlap, the first home in entity order wins.
    if (level && HexUtils::GetHexDistance(home->pos.next, pos) <= level->elderspireRadius) return home->aid;
  }
  return 0;
}

}  // namespace WorldShared
