/*
 * Turns hex, sector and tile positions into one another with integer division and remainder, using
 * sizes read from the continent of the given context. Nothing is stored here, so a changed
 * continent size takes effect on the next call. The two sector counts are the base for bounds
 * checks and for row-by-row numbering, and GetSectorIndex and GetSectorPos undo each other for
 * sectors in bounds. Results that cannot be computed come back as -1 or Invalid.
 */
#include "client/rules/world/ContinentUtils.h"

#include "client/rules/world/ContinentFacade.h"

namespace WorldShared {
namespace {

// Returns 0 instead of crashing if the server has sent a block size of 0.
std::int32_t CountBlocks(std::int32_t size, std::int32_t blockSize) { return blockSize > 0 ? size / blockSize : 0; }

}  // namespace

bool ContinentUtils::IsValidPos(const ContinentContext& context, HexPos hexPos) {
  const ContinentFacade& continent = context.continent();
  return hexPos.q >= 0 && hexPos.q < continent.Width() && hexPos.r >= 0 && hexPos.r < continent.Height();
}

// Only whole sectors count: a width of 100 with sectors 30 wide gives 3.
std::int32_t ContinentUtils::GetWidthInSectors(const ContinentContext& context) {
  return CountBlocks(context.continent().Width(), context.continent().SectorWidth());
}

std::int32_t ContinentUtils::GetHeightInSectors(const ContinentContext& context) {
  return CountBlocks(context.continent().Height(), context.continent().SectorHeight());
}

std::int32_t ContinentUtils::GetSectorCount(const ContinentContext& context) {
  return GetWidthInSectors(context) * GetHeightInSectors(context);
}

bool ContinentUtils::IsInBounds(const ContinentContext& context, SectorPos sectorPos) {
  return sectorPos.x >= 0 && sectorPos.x < GetWidthInSectors(context) && sectorPos.y >= 0 &&
         sectorPos.y < GetHeightInSectors(context);
}

// With 4 sectors per row, sector (1, 2) gets index 1 + 2 * 4 = 9.
std::int32_t ContinentUtils::GetSectorIndex(const ContinentContext& context, SectorPos sectorPos) {
  return IsInBounds(context, sectorPos) ? sectorPos.x + sectorPos.y * GetWidthInSectors(context) : -1;
}

SectorPos ContinentUtils::GetSectorPos(const ContinentContext& context, std::int32_t sectorIndex) {
  // Also guards the division below: with a width of 0 the sector count is 0, so no index gets past
  // this line.
  if (sectorIndex < 0 || sectorIndex >= GetSectorCount(context)) return SectorPos::Invalid;
  const std::int32_t width = GetWidthInSectors(context);
  return {sectorIndex % width, sectorIndex / width};
}

// Division rounds toward zero, so a q of -1 would land in column 0 like a valid hex. That is why
// callers check the position beforehand.
SectorPos ContinentUtils::HexToSector(const ContinentContext& context, HexPos hexPos) {
  const ContinentFacade& continent = context.continent();
  if (continent.SectorWidth() <= 0 || continent.SectorHeight() <= 0) return SectorPos::Invalid;
  return {hexPos.q / continent.SectorWidth(), hexPos.r / continent.SectorHeight()};
}

HexPos ContinentUtils::SectorToHex(const ContinentContext& context, SectorPos sectorPos) {
  return {sectorPos.x * context.continent().SectorWidth(), sectorPos.y * context.continent().SectorHeight()};
}

std::int32_t ContinentUtils::GetTileIndex(const ContinentContext& context, HexPos hexPos) {
  const HexTypeMap& map = context.continent().GetHexTypeMap();
  if (map.Width() <= 0) return -1;
  // On a continent 300 wide with a map of 100 by 100, hex (250, 120) is in tile 2 + 3 * 1 = 5.
  return hexPos.q / map.Width() + context.continent().Width() / map.Width() * (hexPos.r / map.Height());
}

HexPos ContinentUtils::GlobalToLocal(const ContinentContext& context, HexPos globalPos) {
  const HexTypeMap& map = context.continent().GetHexTypeMap();
  if (map.Width() <= 0) return HexPos::Invalid;
  return {globalPos.q % map.Width(), globalPos.r % map.Height()};
}

HexPos ContinentUtils::LocalToGlobal(const ContinentContext& context, HexPos localPos, std::int32_t tileIndex) {
  const HexTypeMap& map = context.continent().GetHexTypeMap();
  const std::int32_t tilesPerRow = CountBlocks(context.continent().Width(), map.Width());
  if (tilesPerRow <= 0) return HexPos::Invalid;
  // Reverses GetTileIndex and GlobalToLocal: with 3 tiles per row, local (50, 20) in tile 5
  // becomes (50 + 100 * 2, 20 + 100 * 1) = (250, 120).
  return {localPos.q + map.Width() * (tileIndex % tilesPerRow), localPos.r + map.Height() * (tileIndex / tilesPerRow)};
}

}  // namespace WorldShared
