#pragma once

#include <cstdint>

#include "client/kernel/StringLookup.h"
#include "client/rules/data/HexPos.h"
#include "client/rules/data/Table.h"
#include "client/rules/world/HexGrid.h"

struct WorldGenConfig;

// The piece of terrain on a cell. Only rivers and voids (the sea) have one, which depends on their neighbors.
struct WorldGenHex {
  std::int16_t rotation = 0;                      // in degrees about the vertical axis
  std::int16_t prefabId = StringLookup::INVALID;  // index into WorldGenData::stringLookup
};

// The pieces of terrain of a whole continent. They never change.
struct WorldGenData {
  using HexTypes = WorldShared::HexGrid<std::int32_t>;

  WorldGenData(const HexTypes& hexTypes, const Table<WorldGenConfig>& worldGen);

  WorldShared::HexGrid<WorldGenHex> hexes;
  StringLookup stringLookup;  // the paths of the templates
};

// Builds the keys for HexLookup from the neighbors of a cell.
struct WorldGenUtils {
  static constexpr const char* kVoidPrefab = "Hex_V_VVVVVV";  // for a void cell surrounded by void

  // Treats cells beyond the border of the map as river, so that rivers flow on there.
  static std::uint64_t CreateKeyForRiverHex(const WorldGenData::HexTypes& hexTypes, HexPos pos);
  struct VoidKeys {
    std::uint64_t key = 0;
    std::uint64_t waterfallKey = 0;  // 0 if it needs no waterfall
    bool needsWaterfall = false;     // a river flows into this cell
  };
  static VoidKeys GetVoidKeys(const WorldGenData::HexTypes& hexTypes, HexPos pos);
};
