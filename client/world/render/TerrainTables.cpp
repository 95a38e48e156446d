/*
 * Loads the templates for a continent once and then answers what stands on a cell. The constructor
 * turns paths into template indices, after which GroundAt and TopperAt only read tables and
 * compute. Nothing is stored per cell for toppers: variant, rotation and height follow from a seed
 * made of the coordinates.
 */
#include "client/world/render/TerrainTables.h"

#include <algorithm>
#include <cmath>

#include "client/assets/Assets.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesIndexer.h"

using WorldShared::eHexType;

namespace {

// Widened before the multiplication, so the product can't overflow an int.
std::size_t SeedOf(HexPos hex) { return static_cast<std::size_t>(RandomMC::GetSeed(std::int64_t{hex.q} * hex.r)); }

}  // namespace

// `worldGen_` reads the member `hexTypeMap_`, since the parameter has already been moved from.
// This relies on `hexTypeMap_` being declared first.
TerrainTables::TerrainTables(std::shared_ptr<const WorldShared::HexTypeMap> hexTypeMap, int continentWidth,
                             int continentHeight, const WorldRulesFacade& rules)
    : hexTypeMap_(std::move(hexTypeMap)),
      continentWidth_(continentWidth),
      continentHeight_(continentHeight),
      worldGen_(hexTypeMap_->GetHexTypes(), rules.worldRules->WorldGen),
      hexConfig_(&WorldMapHexConfig::Instance()) {
  // Empty paths are stored as INVALID instead of being skipped, so that a `prefabId` can be used
  // directly as an index in GroundAt.
  for (int i = 0; i < worldGen_.stringLookup.Count(); ++i)
    worldGenPrefabs_.push_back(Load(worldGen_.stringLookup.Get(static_cast<std::int16_t>(i))));
  voidPrefab_ = Load(WorldGenUtils::kVoidPrefab);
  groundPrefab_ = Load("WorldMap_Terrain_pre");

  const auto& toppers = rules.worldRulesIndexer->topperLookup;
  for (std::size_t type = 0; type < std::min(toppers.size(), toppers_.size()); ++type) {
    if (!toppers[type] || !toppers[type]->isStatic) continue;  // other toppers are shown by views of the map
    toppers_[type].rotate = toppers[type]->rotate;
    for (const std::string& path : toppers[type]->prefabs) {
      if (toppers_[type].prefabs.size() < kMaxTopperVariants) toppers_[type].prefabs.push_back(Load(path));
    }
  }
}

int TerrainTables::Load(const std::string& path) {
  return path.empty() ? TerrainPrefabLookup::INVALID
                      : prefabs_.GetPrefabIndex(Hux::Assets::Load<engine::SceneObject>(path));
}

TerrainPiece TerrainTables::GroundAt(HexPos hex) const {
  // This must come before the table lookup, as cells beyond the border have no entry there.
  if (!IsOnContinent(hex)) return {voidPrefab_, 0};
  const WorldGenHex& found = worldGen_.hexes.At(hex.q, hex.r);
  return {worldGenPrefabs_[found.prefabId], static_cast<float>(found.rotation)};
}

const TerrainTables::Toppers& TerrainTables::ToppersOf(eHexType type) const {
  // Static because a reference to it is returned. It also serves values outside the array, which
  // TypeAt can produce because it casts the map's numbers unchecked.
  static const Toppers kNone;
  const auto index = static_cast<std::size_t>(type);
  return index < toppers_.size() ? toppers_[index] : kNone;
}

TerrainPiece TerrainTables::TopperAt(HexPos hex, eHexType type) const {
  const Toppers& toppers = ToppersOf(type);
  if (toppers.prefabs.empty()) return {};
  const std::size_t seed = SeedOf(hex);  // so that a hex always looks the same
  if (!toppers.rotate) return {toppers.prefabs[seed % toppers.prefabs.size()], 0};
  constexpr std::size_t kRotations = 16;
  // Different divisors draw different fractions from one seed, each from 0 to 0.999. Seed 12345
  // gives 0.771 for the variant and 0.127 for the height; the rotation is step 9 of 16, or 202.5
  // degrees, plus 0.526 times the variance.
  const auto randomFraction = [seed](std::size_t divisor) { return static_cast<float>(seed / divisor % 1000) / 1000; };
  return {toppers.prefabs[hexConfig_->Choose(toppers.prefabs.size(), randomFraction(16))],
          360.0f / kRotations * static_cast<float>(seed % kRotations) +
              std::lerp(-1.0f, 1.0f, randomFraction(7)) * hexConfig_->topperRotationVariance,
          std::lerp(hexConfig_->minTopperHeightScale, hexConfig_->maxTopperHeightScale, randomFraction(97))};
}
