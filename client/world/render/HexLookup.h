#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

#include "client/rules/data/Table.h"
#include "client/rules/world/HexType.h"
#include "engine/core/Find.h"

struct WorldGenConfig;

// The template for a cell of river or sea, and how it is turned.
struct HexConfig {
  std::string prefabPath;
  float rotation = 0;  // in degrees about the vertical axis
};

// Finds the template for a cell of river, or of void (the sea), by its neighbors. Each template serves in all six
// directions.
//
// A key consists of the type of the cell and those of its neighbors, clockwise from the northwest, in nine bits each,
// and a final 0 bit.
class HexLookup {
 public:
  // The suffix of a row has one letter for the type of each neighbor. Logs and skips rows whose suffix is invalid or a
  // duplicate.
  explicit HexLookup(const Table<WorldGenConfig>& worldGen);

  // Throws std::invalid_argument if `suffix` is not six known letters.
  static std::uint64_t CreateKey(WorldShared::eHexType center, std::string_view suffix);
  // Returns null if no template fits.
  const HexConfig* GetConfigFor(std::uint64_t key) const { return engine::FindByKey(hexConfigs, key); }
  // Returns null if no template fits.
  const HexConfig* GetWaterfallConfigFor(std::uint64_t key) const { return engine::FindByKey(waterfallConfigs, key); }

 private:
  using Configs = std::unordered_map<std::uint64_t, HexConfig>;

  Configs hexConfigs;
  Configs waterfallConfigs;
};
