#pragma once

#include <memory>
#include <vector>

#include "client/world/render/TerrainTables.h"

namespace WorldShared {
class OpenHexMap;
}

// A window of cells over a continent.
class TerrainChunk {
 public:
  struct Cell {
    TerrainPiece terrain, topper;
    bool operator==(const Cell&) const = default;
  };
  struct Objects {  // that show a cell
    engine::Ref<engine::SceneObject> terrain, topper;
  };

  // On the main thread: which cells it is about, and which of them are open now.
  void Begin(std::shared_ptr<const TerrainTables> tables, const WorldShared::OpenHexMap& openHexMap, HexPos origin,
             int width, int height);
  void Fill();                                 // on any thread: finds out what stands in each cell
  void AccumulateTransforms(bool useHighLOD);  // and then where each mesh does, for who draws them without objects

  int Size() const { return width_ * height_; }
  HexPos HexAt(int index) const { return {origin_.q + index % width_, origin_.r + index / width_}; }
  int IndexOf(HexPos hex) const;  // -1 when it lies outside
  const Cell& At(int index) const { return cells_[static_cast<std::size_t>(index)]; }
  Objects& ObjectsAt(int index) { return objects_[static_cast<std::size_t>(index)]; }
  const std::vector<std::vector<engine::Matrix>>& Transforms() const { return transforms_; }  // by pairs of the lookup
  const std::shared_ptr<const TerrainTables>& Tables() const { return tables_; }

 private:
  int CountWoodedNeighbours(int x, int y) const;
  std::size_t WoodedPlace(int x, int y) const { return static_cast<std::size_t>((y + 1) * (width_ + 2) + x + 1); }

  std::shared_ptr<const TerrainTables> tables_;
  HexPos origin_;
  int width_ = 0, height_ = 0;
  std::vector<Cell> cells_;  // row by row
  std::vector<Objects> objects_;
  std::vector<std::vector<engine::Matrix>> transforms_;
  std::vector<char> isOpen_, isJungle_;
  std::vector<char> isWooded_;  // with a border of one cell, on which nothing grows
};
