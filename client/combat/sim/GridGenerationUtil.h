#pragma once

#include <cstdint>
#include <vector>

namespace WylCombatSim {
struct SimContextKnob;
}

namespace WYL::Combat::Config {

// The cells of a battlefield, row by row from the south. Each has the bits of SimBridge::ePathFlags.
struct MapData {
  std::int32_t GridWidth = 0, GridHeight = 0;
  float OffsetX = 0, OffsetZ = 0;  // of the middle of the first cell
  float Precision = 0;             // the edge of a cell
  std::vector<std::int32_t> GridData;
};

struct GridGenerationUtil {
  static MapData GetGridMapDataFromSim(const WylCombatSim::SimContextKnob& simKnob);
};

}  // namespace WYL::Combat::Config
