#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/HexType.h"

namespace WorldShared {

// What can be placed where on a continent, and what a tap on the map refers to.
struct WorldUtils {
  // A bit for each eBiome:
  static constexpr std::int32_t ValidHexMask = 1 << 3 | 1 << 4;
  static constexpr std::int32_t ValidAdjacentHexSpawnMask = 1 << 2 | ValidHexMask;
  static constexpr int MAX_SEARCH_RADIUS = 100;  // suggested maximum for GetOpenHexAroundPos

  static bool IsPlayableBiome(eBiome biome) { return ValidHexMask >> static_cast<int>(biome) & 1; }
  static bool IsPlayableBiomeAt(const ContinentContext& context, HexPos pos);
  static bool IsValidAdjacentBiomeForSpawn(eBiome biome) {
    return ValidAdjacentHexSpawnMask >> static_cast<int>(biome) & 1;
  }
  static bool IsValidTierAt(const ContinentContext& context, HexPos pos);
  static bool IsValidTierForBase(const ContinentContext& context, HexPos pos);

  // Returns the nearest free hex; HexPos::Invalid if there is none.
  static HexPos GetOpenHexAroundPos(const ContinentContext& context, HexPos pos, int bounds);

  // Returns a sacred site at most four steps away, but not on the hex itself.
  static std::shared_ptr<EntityData> GetSacredSiteAdjacentTo(const ContinentContext& context, HexPos pos);
  static bool IsAdjacentToSacredSite(const ContinentContext& context, HexPos pos);
  static bool IsAdjacentToActiveSacredSite(const ContinentContext& context, HexPos pos);

  static bool IsBaseEdgeHexValid(const ContinentContext& context, HexPos hexPos, std::int64_t uid);
  static bool IsBlockedForBasePlacement(const ContinentContext& context, HexPos hexPos, std::string_view ignoreEID);
  // Whether a base can be on the hex. It covers the hex and the six around it: all of them must be free and on suitable
  // terrain, and not next to other bases, sites or objects for rallies. The base itself, `eid`, does not count. Adds
  // the unsuitable hexes to `invalidHexes`, and returns whether this list is empty afterwards.
  static bool CanPlaceBaseAtHex(const ContinentContext& context, std::int64_t uid, std::string_view eid,
                                std::int64_t aid, HexPos hexPos, std::vector<HexPos>* invalidHexes = nullptr);
  static bool CanPlaceBaseAtHex(const ContinentContext& context, const EntityData& entity, HexPos pos);

  static bool IsSomethingOnTheHex(const ContinentContext& context, HexPos hexPos);

  static bool CanHarvest(std::int32_t playerCommonsLvl);
  static std::int32_t GetMinSHForHex(const ContinentContext& context, HexPos hexPos);  // 0: nothing to harvest there

  // Returns what a tap on the hex refers to: sites and alliance homes come before bases, and bases before armies.
  static std::shared_ptr<EntityData> GetPrioritizedEntityAtHex(const ContinentContext& context, HexPos pos);
  // Returns the center of the base, site or large object that the tapped hex belongs to; otherwise the hex itself.
  static HexPos GetGameplayRelevantHex(const ContinentContext& context, HexPos tappedPos);
};

}  // namespace WorldShared
