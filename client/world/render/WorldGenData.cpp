/*
 * Chooses a template and a rotation for each river and void cell of a map. The types of the
 * neighbors become a string of letters, which HexLookup turns into a key and then into a
 * configuration from the WorldGen table. The constructor does this once for the whole grid and
 * stores each path as an index into stringLookup.
 */
#include "client/world/render/WorldGenData.h"

#include <set>
#include <string>

#include "client/kernel/WylLogger.h"
#include "client/rules/world/HexType.h"
#include "client/rules/world/HexUtils.h"
#include "client/world/render/HexLookup.h"

using WorldShared::eHexType;

namespace {

enum class Neighbor { Void, River, Land, Outside };

Neighbor NeighborOf(const WorldGenData::HexTypes& hexTypes, HexPos pos, int direction) {
  const HexPos other = WorldShared::HexUtils::GetHexCorner(pos, static_cast<HexDir>(direction));
  // Must come before At(), since neighbors of border cells can lie beyond the grid.
  if (!hexTypes.Contains(other.q, other.r)) return Neighbor::Outside;
  const auto type = static_cast<eHexType>(hexTypes.At(other.q, other.r));
  if (type == eHexType::Void) return Neighbor::Void;
  return type == eHexType::River ? Neighbor::River : Neighbor::Land;
}

// Joins the letters that `letterOf` returns for each neighbor.
std::string SuffixOf(const WorldGenData::HexTypes& hexTypes, HexPos pos, auto letterOf) {
  std::string suffix;
  // The order of HexDir determines the position of each letter, so changing it would change the
  // keys.
  for (int direction = 0; direction < static_cast<int>(HexDir::Count); ++direction)
    suffix += letterOf(NeighborOf(hexTypes, pos, direction));
  return suffix;
}

}  // namespace

// Land and void both count as 'L'. With rivers in directions 0 and 3 alone, the suffix is
// "WLLWLL".
std::uint64_t WorldGenUtils::CreateKeyForRiverHex(const WorldGenData::HexTypes& hexTypes, HexPos pos) {
  return HexLookup::CreateKey(eHexType::River, SuffixOf(hexTypes, pos, [](Neighbor neighbor) {
                                return neighbor == Neighbor::River || neighbor == Neighbor::Outside ? 'W' : 'L';
                              }));
}

// Rivers count as land here, and cells beyond the border as void. A river in direction 0 and land
// in direction 1, with void elsewhere, give "LLVVVV" and ask for a waterfall.
WorldGenUtils::VoidKeys WorldGenUtils::GetVoidKeys(const WorldGenData::HexTypes& hexTypes, HexPos pos) {
  VoidKeys found;
  found.key = HexLookup::CreateKey(eHexType::Void, SuffixOf(hexTypes, pos, [&found](Neighbor neighbor) {
                                     if (neighbor == Neighbor::River) found.needsWaterfall = true;
                                     return neighbor == Neighbor::River || neighbor == Neighbor::Land ? 'L' : 'V';
                                   }));
  if (found.needsWaterfall) found.waterfallKey = found.key;
  return found;
}

WorldGenData::WorldGenData(const HexTypes& hexTypes, const Table<WorldGenConfig>& worldGen)
    : hexes(hexTypes.Width(), hexTypes.Height()) {
  const HexLookup lookup(worldGen);
  const HexConfig plainVoid{WorldGenUtils::kVoidPrefab, 0};
  std::set<std::uint64_t> missed;
  // Replaces a missing configuration, even that of a river, with plain void. Each key is reported
  // just once, however many cells share it. The result may point to plainVoid, so it must not
  // outlive the constructor.
  const auto orPlainVoid = [&](const HexConfig* config, std::uint64_t key, const char* kind, HexPos pos) {
    if (config) return config;
    if (missed.insert(key).second)
      WylCommon::WylLogger::GetLogger<WorldGenData>().Error("WorldGen has no {0} that matches the neighbors of {1}",
                                                            kind, pos.ToString());
    return &plainVoid;
  };

  for (std::int32_t r = 0; r < hexes.Height(); ++r) {
    for (std::int32_t q = 0; q < hexes.Width(); ++q) {
      const HexPos pos{q, r};
      const HexConfig* config = nullptr;
      const auto type = static_cast<eHexType>(hexTypes.At(q, r));
      if (type == eHexType::River) {
        const std::uint64_t key = WorldGenUtils::CreateKeyForRiverHex(hexTypes, pos);
        config = orPlainVoid(lookup.GetConfigFor(key), key, "river", pos);
      } else if (type == eHexType::Void) {
        const auto [key, waterfallKey, needsWaterfall] = WorldGenUtils::GetVoidKeys(hexTypes, pos);
        // A waterfall has the same key as the void piece with these neighbors. The complement
        // keeps the two apart in `missed`, so that one report doesn't suppress the other.
        config = needsWaterfall
                     ? orPlainVoid(lookup.GetWaterfallConfigFor(waterfallKey), ~waterfallKey, "waterfall", pos)
                     : orPlainVoid(lookup.GetConfigFor(key), key, "void", pos);
      }
      // Other types of cells keep the default, an invalid prefabId.
      if (!config) continue;
      hexes.At(q, r) = {static_cast<std::int16_t>(config->rotation), stringLookup.Add(config->prefabPath)};
    }
  }
}
