#include "client/world/render/TerrainChunk.h"

#include "client/rules/world/HexUtils.h"
#include "client/rules/world/OpenHexMap.h"

using WorldShared::eHexType;

static bool IsJungle(eHexType type) { return type >= eHexType::Jungle_None && type <= eHexType::Jungle_L; }

int TerrainChunk::IndexOf(HexPos hex) const {
  const int x = hex.q - origin_.q, y = hex.r - origin_.r;
  return x >= 0 && y >= 0 && x < width_ && y < height_ ? y * width_ + x : -1;
}

void TerrainChunk::Begin(std::shared_ptr<const TerrainTables> tables, const WorldShared::OpenHexMap& openHexMap,
                         HexPos origin, int width, int height) {
  tables_ = std::move(tables);
  origin_ = origin;
  width_ = width;
  height_ = height;
  const auto size = static_cast<std::size_t>(Size());
  cells_.assign(size, {});
  objects_.assign(size, {});
  isWooded_.assign(size, false);
  isOpen_.resize(size);
  for (int i = 0; i < Size(); ++i) {
    const HexPos hex = HexAt(i);
    isOpen_[static_cast<std::size_t>(i)] = tables_->IsOnContinent(hex) && openHexMap.IsOpen(hex);
  }
}

// Jungle grows where nothing stands in its way, and thicker the more of it there is around.
void TerrainChunk::Fill() {
  for (int i = 0; i < Size(); ++i) {
    const auto at = static_cast<std::size_t>(i);
    const HexPos hex = HexAt(i);
    cells_[at].terrain = tables_->GroundAt(hex);
    if (!tables_->IsOnContinent(hex)) continue;
    const eHexType type = tables_->TypeAt(hex);
    isWooded_[at] = IsJungle(type) ? isOpen_[at] : tables_->HasTopper(type);
    if (!IsJungle(type)) cells_[at].topper = tables_->TopperAt(hex, type);
  }
  for (int i = 0; i < Size(); ++i) {
    const auto at = static_cast<std::size_t>(i);
    const HexPos hex = HexAt(i);
    if (!isWooded_[at] || !IsJungle(tables_->TypeAt(hex))) continue;
    const int density = static_cast<int>(eHexType::Jungle_1) + CountWoodedNeighbours(hex);
    cells_[at].topper = tables_->TopperAt(hex, static_cast<eHexType>(density));
  }
}

int TerrainChunk::CountWoodedNeighbours(HexPos hex) const {
  int count = 0;
  for (int direction = 0; direction < static_cast<int>(HexDir::Count); ++direction) {
    const int index = IndexOf(WorldShared::HexUtils::GetHexCorner(hex, static_cast<HexDir>(direction)));
    if (index >= 0 && isWooded_[static_cast<std::size_t>(index)]) ++count;
  }
  return count;
}
