#pragma once

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/SectorData.h"

namespace WorldShared {

// A place on a continent as a hex, as a sector, which is a block of hexes that is sent at once, and as a tile, which is
// one copy of the map that repeats over the continent. Sectors and tiles are numbered row by row.
struct ContinentUtils {
  static bool IsValidPos(const ContinentContext& context, HexPos hexPos);

  static std::int32_t GetWidthInSectors(const ContinentContext& context);
  static std::int32_t GetHeightInSectors(const ContinentContext& context);
  static std::int32_t GetSectorCount(const ContinentContext& context);
  static bool IsInBounds(const ContinentContext& context, SectorPos sectorPos);
  static std::int32_t GetSectorIndex(const ContinentContext& context, SectorPos sectorPos);  // -1 when out of bounds
  static SectorPos GetSectorPos(const ContinentContext& context, std::int32_t sectorIndex);  // Invalid likewise
  // Tests nothing: ask IsValidPos first.
  static SectorPos HexToSector(const ContinentContext& context, HexPos hexPos);
  static HexPos SectorToHex(const ContinentContext& context, SectorPos sectorPos);  // its first

  static std::int32_t GetTileIndex(const ContinentContext& context, HexPos hexPos);
  static HexPos GlobalToLocal(const ContinentContext& context, HexPos globalPos);  // the place in its tile
  static HexPos LocalToGlobal(const ContinentContext& context, HexPos localPos, std::int32_t tileIndex);
};

}  // namespace WorldShared
