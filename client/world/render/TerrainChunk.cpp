/*
 * Works out which piece of ground and which topper each cell of a window shows, and optionally
 * where each mesh must be drawn. Begin copies the state of the hexes from the map, so that
 * DetermineCells and then AccumulateTransforms can run on a worker without reading the map while
 * it changes. Cells are stored row by row, and IndexOf is the inverse of HexAt.
 */
#include "client/world/render/TerrainChunk.h"

#include "client/rules/world/OpenHexMap.h"
#include "client/world/data/HexGrid.h"

using WorldShared::eHexType;

// Relies on the jungle types having consecutive values from Jungle_None to Jungle_L.
static bool IsJungle(eHexType type) { return type >= eHexType::Jungle_None && type <= eHexType::Jungle_L; }

int TerrainChunk::IndexOf(HexPos hex) const {
  const int x = hex.q - origin_.q, y = hex.r - origin_.r;
  // With origin {20, 20} and a width of 21, hex {30, 30} has the index 10 * 21 + 10 = 220.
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
  transforms_.clear();
  isJungle_.assign(size, false);
  isWooded_.assign(static_cast<std::size_t>((width + 2) * (height + 2)), false);
  isOpen_.resize(size);
  // HexAt needs the origin and the width, so they are set before this loop.
  for (int i = 0; i < Size(); ++i) {
    const HexPos hex = HexAt(i);
    isOpen_[i] = tables_->IsOnContinent(hex) && openHexMap.IsOpen(hex);
  }
}

// Jungle appears only on open hexes. The more wooded neighbors a jungle hex has, the denser its jungle is.
void TerrainChunk::DetermineCells() {
  std::size_t index = 0;
  for (int y = 0; y < height_; ++y) {
    for (int x = 0; x < width_; ++x, ++index) {
      const HexPos hex{origin_.q + x, origin_.r + y};
      cells_[index].terrain = tables_->GroundAt(hex);
      if (!tables_->IsOnContinent(hex)) continue;
      const eHexType type = tables_->TypeAt(hex);
      isJungle_[index] = IsJungle(type) && isOpen_[index];
      isWooded_[WoodedIndex(x, y)] = IsJungle(type) ? isOpen_[index] : tables_->HasTopper(type);
      if (!IsJungle(type)) cells_[index].topper = tables_->TopperAt(hex, type);
    }
  }
  // The second pass needs the finished isWooded_ of all neighbors, including those in later rows.
  // The density ranges from Jungle_1 for no wooded neighbor to Jungle_1 + 6; the density in the
  // map's own type is not used.
  index = 0;
  for (int y = 0; y < height_; ++y) {
    for (int x = 0; x < width_; ++x, ++index) {
      if (!isJungle_[index]) continue;
      const int density = static_cast<int>(eHexType::Jungle_1) + CountWoodedNeighbors(x, y);
      cells_[index].topper = tables_->TopperAt({origin_.q + x, origin_.r + y}, static_cast<eHexType>(density));
    }
  }
}

// Odd rows of the map lie half a cell further east, so the parity comes from the absolute row, not
// from y. In row 30, column 10 touches columns 9 and 10 of the rows above and below; in row 31, it
// touches 10 and 11. The border of isWooded_ keeps these reads in range at the window's edges,
// where cells outside count as bare.
int TerrainChunk::CountWoodedNeighbors(int x, int y) const {
  const int east = (origin_.r + y) & 1 ? x + 1 : x;  // column of the eastern neighbors in the rows above and below
  const char* row = &isWooded_[WoodedIndex(x, y)];
  const char* above = &isWooded_[WoodedIndex(east, y + 1)];
  const char* below = &isWooded_[WoodedIndex(east, y - 1)];
  return row[-1] + row[1] + above[-1] + above[0] + below[-1] + below[0];
}

void TerrainChunk::AccumulateTransforms(bool useHighLOD) {
  const TerrainPrefabLookup& prefabs = tables_->Prefabs();
  transforms_.resize(prefabs.Pairs().size());
  for (int i = 0; i < Size(); ++i) {
    for (const TerrainPiece& piece : {At(i).terrain, At(i).topper}) {
      if (piece.prefab == TerrainPrefabLookup::INVALID) continue;
      const PrefabRenderingData& data = prefabs.GetRenderingData(piece.prefab);
      // The mesh's transform within its template applies first, then the cell's position, rotation
      // and height.
      const engine::Matrix hexTransform = engine::Compose(
          HexGrid::HexToWorld(HexAt(i)), engine::AngleAxis(piece.rotation, {0, 1, 0}), {1, piece.height, 1});
      for (const auto& [mesh, transforms] : useHighLOD ? data.drawCalls : data.drawCallsLowLOD) {
        if (mesh == TerrainMeshMaterialLookup::INVALID) continue;
        for (const engine::Matrix& transform : transforms) transforms_[mesh].push_back(hexTransform * transform);
      }
    }
  }
}
