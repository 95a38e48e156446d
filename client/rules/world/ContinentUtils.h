#pragma once

#include <cstdint>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/SectorData.h"

namespace WorldShared {

// Converts positions on a continent between hexes, sectors (blocks of hexes that are sent together) and tiles (copies
// of the map, which repeats over the continent). Sectors and tiles are numbered row by row.
struct ContinentUtils {
  static bool IsValidPos(const ContinentContext& context, HexPos hexPos);

  static std::int32_t GetWidthInSectors(const ContinentContext& context);
  static std::int32_t GetHeightInSectors(const ContinentContext& context);
  static std::int32_t GetSectorCount(const ContinentContext& context);
  static bool IsInBounds(const ContinentContext& context, SectorPos sectorPos);
  static std::int32_t GetSectorIndex(const ContinentContext& context, SectorPos sectorPos);  // -1 if out of bounds
  static SectorPos GetSectorPos(const ContinentContext& context, std::int32_t sectorIndex);  // Invalid if out of bounds
  // Does not check bounds: call IsValidPos first.
  static SectorPos HexToSector(const ContinentContext& context, HexPos hexPos);
  static HexPos SectorToHex(const ContinentContext& context, SectorPos sectorPos);  // first hex of the sector

  static std::int32_t GetTileIndex(const ContinentContext& context, HexPos hexPos);
  static HexPos GlobalToLocal(const ContinentContext& context, HexPos globalPos);  // position within its tile
  static HexPos LocalToGlobal(const ContinentContext& context, HexPos localPos, std::int32_t tileIndex);
};

}  // namespace WorldShared
