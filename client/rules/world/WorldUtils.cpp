/*
 * Answers questions about hexes of a continent: where a base may stand, what lies nearby, who may
 * harvest and what a tap refers to. The functions keep no state and read the continent, clock and
 * balance data on each call. Base placement is built in layers: CanPlaceBaseAtHex tests an area,
 * and IsBlockedForBasePlacement looks at each hex of it and at that hex's neighbours.
 */
#include "client/rules/world/WorldUtils.h"

#include <algorithm>
#include <array>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/HexUtils.h"

namespace WorldShared {
namespace {

std::array<HexPos, 6> NeighborsOf(HexPos pos) {
  std::array<HexPos, 6> neighbors;
  for (int dir = 0; dir < 6; ++dir) neighbors[dir] = HexUtils::GetHexCorner(pos, static_cast<HexDir>(dir));
  return neighbors;
}

// The hex's owner unless it is an army: a base, an alliance home or a site.
std::shared_ptr<EntityData> StationaryOwnerAt(const ContinentContext& context, HexPos pos) {
  // Armies are left out because they move on, so they should not count as fixed surroundings.
  auto owner = context.continent().GetOwnerAt(pos);
  return owner && owner->type != EntityType::Army ? owner : nullptr;
}

bool IsForRalliesOnly(const ObjectData& object) {
  if (object.type != ObjectType::Harvestable) return false;
  const auto* harvestable = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object.configId);
  // A harvestable without a config does not count as reserved for rallies.
  return harvestable && harvestable->activity == WorldHarvestableActivity::RallyOnly;
}

std::int32_t LevelToHarvest() {
  return BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting).minSHToHarvest;
}

}  // namespace

bool WorldUtils::IsPlayableBiomeAt(const ContinentContext& context, HexPos pos) {
  return IsPlayableBiome(context.continent().GetBiomeAt(pos));
}

// Tier 0 means that no base can stand there.
bool WorldUtils::IsValidTierAt(const ContinentContext& context, HexPos pos) {
  return context.continent().GetTierAt(pos) != 0;
}

bool WorldUtils::IsValidTierForBase(const ContinentContext& context, HexPos pos) {
  return ContinentUtils::IsValidPos(context, pos) && IsValidTierAt(context, pos);
}

HexPos WorldUtils::GetOpenHexAroundPos(const ContinentContext& context, HexPos pos, int bounds) {
  const auto isOpen = [&](HexPos hex) {
    // The position is checked first, so that the lookups after it get hexes of the continent.
    return ContinentUtils::IsValidPos(context, hex) && !IsSomethingOnTheHex(context, hex) &&
           IsPlayableBiomeAt(context, hex);
  };
  return HexUtils::IterateBFS(pos, isOpen, nullptr, bounds);
}

// "Adjacent" reaches four hexes here. The rings are searched from the inside out, 6 + 12 + 18 + 24
// = 60 hexes, so the nearest site is found first. `pos` itself is not searched.
std::shared_ptr<EntityData> WorldUtils::GetSacredSiteAdjacentTo(const ContinentContext& context, HexPos pos) {
  constexpr int kMaxRadius = 4;
  std::vector<HexPos> around;
  for (int radius = 1; radius <= kMaxRadius; ++radius) HexUtils::GetRing(pos, radius, around);
  for (const HexPos hex : around) {
    for (const auto& entity : context.continent().GetEntitiesAt(hex)) {
      if (entity->type == EntityType::SacredSite) return entity;
    }
  }
  return nullptr;
}

bool WorldUtils::IsAdjacentToSacredSite(const ContinentContext& context, HexPos pos) {
  return GetSacredSiteAdjacentTo(context, pos) != nullptr;
}

bool WorldUtils::IsAdjacentToActiveSacredSite(const ContinentContext& context, HexPos pos) {
  const auto site = GetSacredSiteAdjacentTo(context, pos);
  if (!site) return false;
  // A site without an expiry time is active. Otherwise it needs an owning alliance and time left:
  // with expireTS 1000 and aid 5 it is active at 999 but not at 1000, and with aid -1 it is not
  // active at all.
  return site->expireTS == 0 || (site->aid >= 0 && context.clock().GetTime() < site->expireTS);
}

// Bases of the same `uid` do not count, and neither do entities of other types.
bool WorldUtils::IsBaseEdgeHexValid(const ContinentContext& context, HexPos hexPos, std::int64_t uid) {
  return !context.continent().AnyEntitiesAt(
      hexPos, [&](const EntityData& entity) { return entity.type == EntityType::Base && entity.uid != uid; });
}

// The hex itself must have no object and no owner, not even an army. `ignoreEID` keeps a base that
// is being moved from blocking itself.
bool WorldUtils::IsBlockedForBasePlacement(const ContinentContext& context, HexPos hexPos, std::string_view ignoreEID) {
  const ContinentFacade& continent = context.continent();
  if (continent.GetObjectAt(hexPos)) return true;
  if (const auto owner = continent.GetOwnerAt(hexPos); owner && owner->eid != ignoreEID) return true;
  // Neighbours are judged less strictly: armies and ordinary objects beside the hex do not block,
  // but stationary owners and harvestables for rallies do.
  return std::ranges::any_of(NeighborsOf(hexPos), [&](HexPos neighbor) {
    // A neighbour outside the continent cannot block. Whether the base's own hexes are inside is
    // checked by IsValidTierForBase.
    if (!ContinentUtils::IsValidPos(context, neighbor)) return false;
    const auto object = continent.GetObjectAt(neighbor);
    const auto owner = StationaryOwnerAt(context, neighbor);
    return (object && IsForRalliesOnly(*object)) || (owner && owner->eid != ignoreEID);
  });
}

// A list passed in must be empty, because the result is whether it is empty at the end. The loop
// does not stop at the first bad hex, so the caller gets all of them. As each hex also looks at
// its neighbours, things two hexes from the centre can prevent placement.
bool WorldUtils::CanPlaceBaseAtHex(const ContinentContext& context, std::int64_t /*uid*/, std::string_view eid,
                                   std::int64_t /*aid*/, HexPos hexPos, std::vector<HexPos>* invalidHexes) {
  std::vector<HexPos> localList;
  std::vector<HexPos>& invalid = invalidHexes ? *invalidHexes : localList;
  HexUtils::ApplyToArea(hexPos, 1, [&](HexPos hex) {
    const bool isValid = IsValidTierForBase(context, hex) && IsPlayableBiomeAt(context, hex) &&
                         !IsBlockedForBasePlacement(context, hex, eid);
    if (!isValid) invalid.push_back(hex);
  });
  return invalid.empty();
}

bool WorldUtils::CanPlaceBaseAtHex(const ContinentContext& context, const EntityData& entity, HexPos pos) {
  return CanPlaceBaseAtHex(context, 0, entity.eid, 0, pos);
}

bool WorldUtils::IsSomethingOnTheHex(const ContinentContext& context, HexPos hexPos) {
  return context.continent().GetObjectAt(hexPos) || context.continent().AnyEntitiesAt(hexPos);
}

bool WorldUtils::CanHarvest(std::int32_t playerCommonsLvl) { return playerCommonsLvl >= LevelToHarvest(); }

// Returns 0, meaning no requirement, if the hex has no harvestable.
std::int32_t WorldUtils::GetMinSHForHex(const ContinentContext& context, HexPos hexPos) {
  const auto object = context.continent().GetObjectAt(hexPos);
  return object && object->type == ObjectType::Harvestable ? LevelToHarvest() : 0;
}

// Anything other than a base or an army wins at once, then a base, then an army. Among equals the
// first in the list stays: army, base, army gives the base, but army, base, site gives the site.
// Null if the hex is empty.
std::shared_ptr<EntityData> WorldUtils::GetPrioritizedEntityAtHex(const ContinentContext& context, HexPos pos) {
  std::shared_ptr<EntityData> best;
  for (const auto& entity : context.continent().GetEntitiesAt(pos)) {
    if (entity->type != EntityType::Base && entity->type != EntityType::Army) return entity;
    if (!best || (entity->type == EntityType::Base && best->type == EntityType::Army)) best = entity;
  }
  return best;
}

// Maps a tap on the edge of something large to its centre. The first match in order of direction
// wins, and at each neighbour an owner goes before an object. Objects with a radius other than 1
// do not draw the tap to them.
HexPos WorldUtils::GetGameplayRelevantHex(const ContinentContext& context, HexPos tappedPos) {
  for (const HexPos neighbor : NeighborsOf(tappedPos)) {
    if (const auto owner = StationaryOwnerAt(context, neighbor)) return owner->pos.next;
    const auto object = context.continent().GetObjectAt(neighbor);
    if (object && object->radius == 1) return object->pos;
  }
  return tappedPos;
}

}  // namespace WorldShared
