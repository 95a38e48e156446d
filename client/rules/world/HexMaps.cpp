/*
 * Parses packed CSV into the grids behind both maps, and folds the many hex types into a few
 * biomes, so that callers needn't know the size variants of jungle and mountain.
 */
#include "client/rules/world/HexMaps.h"

#include "client/rules/world/HexUtils.h"
#include "engine/core/Enum.h"

namespace WorldShared {

std::string_view BiomeUtils::GetString(eBiome biome) {
  if (biome < eBiome::Void || biome >= eBiome::Count) throw std::out_of_range("unknown biome");
  return engine::EnumName(biome);
}

HexTypeMap::HexTypeMap(engine::BytesView packed) : hexTypes_(HexUtils::ParseCSV(packed)) {}

eBiome HexTypeMap::GetBiomeAt(HexPos pos) const {
  // Positions past the far edge wrap around and negative ones throw, so Void means a type not
  // listed here, not a missed cell.
  switch (static_cast<eHexType>(GetAt(pos.q, pos.r))) {
    case eHexType::River: return eBiome::River;
    case eHexType::Plains: return eBiome::Plains;
    case eHexType::Jungle:
    case eHexType::Jungle_None:
    case eHexType::Jungle_S:
    case eHexType::Jungle_M:
    case eHexType::Jungle_L: return eBiome::Jungle;
    case eHexType::Rock:
    case eHexType::Mountain_None:
    case eHexType::Mountain_S:
    case eHexType::Mountain_M_Up:
    case eHexType::Mountain_M_Down:
    case eHexType::Mountain_L: return eBiome::Rock;
    default: return eBiome::Void;  // including beaches
  }
}

TierMap::TierMap(engine::BytesView packed) : tiers_(HexUtils::ParseCSV(packed)) {}

}  // namespace WorldShared
