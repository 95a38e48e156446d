/*
 * Counts obstacles per cell instead of flagging them, so overlapping ones can be removed one by
 * one.
 */
#include "client/rules/world/OpenHexMap.h"

#include "client/rules/world/HexUtils.h"
#include "client/rules/world/WSLogger.h"
#include "engine/core/NotifyAll.h"

namespace WorldShared {
namespace {

WSLogger& openHexLog = WSLogger::GetLogger<OpenHexMap>();

}  // namespace

void OpenHexMap::SetOccupiedByTerrain(HexPos pos, eBiome terrainType) {
  // These two also block the neighboring cells, other terrain just its own.
  if (terrainType == eBiome::Rock || terrainType == eBiome::Void) {
    SetSmallRadius(pos);
  } else {
    Set(pos);
  }
}

void OpenHexMap::Increment(HexPos pos, int inc) {
  if (!IsValid(pos)) {
    openHexLog.Error("Invalid pos: " + pos.ToString());
    return;
  }
  std::uint8_t& count = map_.At(pos.q, pos.r);
  const int newCount = count + inc;
  // An out-of-range count is refused, not clamped; listeners are not called.
  if (newCount < 0 || newCount > kMaxBlockerCount) {
    openHexLog.Warn("invalid blockerCount ={0} at pos={1}", newCount, pos.ToString());
    return;
  }
  count = static_cast<std::uint8_t>(newCount);
  engine::NotifyAll("OpenHexMap.OnChanged", OnChanged, pos);
}

void OpenHexMap::IncrementArea(HexPos pos, int radius, int inc) {
  HexUtils::ApplyToArea(pos, radius, [&](HexPos hex) {
    // Neighbors off the map are skipped, but an invalid center of radius 1 still reaches Increment
    // and gets logged.
    if (IsValid(hex) || (radius == 1 && hex == pos)) Increment(hex, inc);
  });
}

}  // namespace WorldShared
