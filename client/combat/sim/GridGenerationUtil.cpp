#include "client/combat/sim/GridGenerationUtil.h"

#include <algorithm>

#include "client/combat/sim/MapManagerBridge.h"
#include "client/combat/sim/SimContextKnob.h"

namespace WYL::Combat::Config {

MapData GridGenerationUtil::GetGridMapDataFromSim(const WylCombatSim::SimContextKnob& simKnob) {
  using SimBridge::MapManagerBridge;
  MapData map;
  const std::int32_t context = simKnob.GetInternalIdent();
  MapManagerBridge::LibrarySimGetGridDims(context, &map.GridWidth, &map.GridHeight);
  map.GridData.resize(static_cast<std::size_t>(std::max(map.GridWidth, 0)) *
                      static_cast<std::size_t>(std::max(map.GridHeight, 0)));
  MapManagerBridge::LibrarySimGetGridMapData(context, &map.OffsetX, &map.OffsetZ, &map.Precision,
                                             map.GridData.empty() ? nullptr : map.GridData.data(),
                                             static_cast<std::int32_t>(map.GridData.size()));
  return map;
}

}  // namespace WYL::Combat::Config
