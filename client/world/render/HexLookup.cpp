/*
 * Fills two hash maps from the rows for world generation, one for rivers and sea and one for
 * waterfalls. Each valid row is entered once for each of its six rotations, so that finding a
 * template later takes a single lookup, with no need to turn the neighbors. Lookups have to use
 * keys packed in the same way as here.
 */
#include "client/world/render/HexLookup.h"

#include <fmt/format.h>

#include <set>
#include <stdexcept>
#include <utility>

#include "client/rules/data/WorldMapRows.h"
#include "engine/core/Log.h"

using WorldShared::eHexType;

namespace {

// Seven types of 9 bits and the final bit fill the 64 bits of a key exactly. A type of 512 or more
// would spill into the bits of the one before it.
constexpr int kBitsPerType = 9;
constexpr std::size_t kNeighbors = 6;

eHexType TypeOfLetter(char letter) {
  switch (letter) {
    case 'V': return eHexType::Void;
    case 'S': return eHexType::Sand_Beach;
    case 'W': return eHexType::River;
    case 'P': return eHexType::Plains;
    case 'L':
    case 'D': return eHexType::Jungle;
    case 'R': return eHexType::Rock;
    default: throw std::invalid_argument(fmt::format("no type of hex has the letter {}", letter));
  }
}

bool IsSuffix(std::string_view text) {
  return text.size() == kNeighbors && text.find_first_not_of("VSWPLDR") == text.npos;
}

}  // namespace

std::uint64_t HexLookup::CreateKey(eHexType center, std::string_view suffix) {
  if (suffix.size() != kNeighbors) throw std::invalid_argument(fmt::format("\"{}\" is not six letters", suffix));
  auto key = static_cast<std::uint64_t>(center);
  for (const char letter : suffix) key = key << kBitsPerType | static_cast<std::uint64_t>(TypeOfLetter(letter));
  return key << 1;
}

HexLookup::HexLookup(const Table<WorldGenConfig>& worldGen) {
  std::set<std::pair<std::string_view, std::string_view>> knownRows;
  for (const auto& [id, row] : worldGen) {
    const bool isRiver = row.biome == "River", isWaterfall = row.biome == "Waterfall";
    if (!isRiver && !isWaterfall && row.biome != "Void") continue;  // the other rows are for objects on land
    if (!IsSuffix(row.suffix) || !knownRows.emplace(row.biome, row.suffix).second) {
      engine::log::Error("WorldGen: {} is ignored, because its suffix is invalid or belongs to another row: \"{}\"", id,
                         row.suffix);
      continue;
    }
    Configs& configs = isWaterfall ? waterfallConfigs : hexConfigs;
    std::string rotatedSuffix = row.suffix;
    // Each step moves the first letter to the end: "VWPPPP" at 0 degrees becomes "WPPPPV" at -60.
    // If a suffix looks the same after a turn, the later rotation replaces the earlier one, so
    // "WWWWWW" ends with -300.
    for (std::size_t steps = 0; steps < kNeighbors; ++steps) {
      // Waterfalls have the sea as their center, too; their separate map keeps them from replacing
      // its templates.
      const std::uint64_t key = CreateKey(isRiver ? eHexType::River : eHexType::Void, rotatedSuffix);
      configs[key] = {row.prefab, -60.0f * static_cast<float>(steps)};
      rotatedSuffix = rotatedSuffix.substr(1) + rotatedSuffix.front();
    }
  }
}
