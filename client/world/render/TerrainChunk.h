#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "client/world/render/TerrainTables.h"

namespace WorldShared {
class OpenHexMap;
}

// The terrain in a rectangular window of a continent's cells.
class TerrainChunk {
 public:
  struct Cell {
    TerrainPiece terrain, topper;
    bool operator==(const Cell&) const = default;
  };
  struct Objects {  // the objects that show a cell
    engine::Ref<engine::SceneObject> terrain, topper;
  };

  // Main thread: sets the cells that the window covers, and records which of them are open.
  void Begin(std::shared_ptr<const TerrainTables> tables, const WorldShared::OpenHexMap& openHexMap, HexPos origin,
             int width, int height);
  void DetermineCells();                       // any thread: determines what is on each cell
  void AccumulateTransforms(bool useHighLOD);  // after DetermineCells: collects mesh positions, to draw without objects

  int Size() const { return width_ * height_; }
  HexPos HexAt(int index) const { return {origin_.q + index % width_, origin_.r + index / width_}; }
  int IndexOf(HexPos hex) const;  // -1: outside of the window
  const Cell& At(int index) const { return cells_[index]; }
  Objects& ObjectsAt(int index) { return objects_[index]; }
  // Returns the transforms for each mesh, indexed like TerrainPrefabLookup::Pairs.
  const std::vector<std::vector<engine::Matrix>>& Transforms() const { return transforms_; }
  const std::shared_ptr<const TerrainTables>& Tables() const { return tables_; }

 private:
  int CountWoodedNeighbors(int x, int y) const;
  std::size_t WoodedIndex(int x, int y) const { return static_cast<std::size_t>((y + 1) * (width_ + 2) + x + 1); }

  std::shared_ptr<const TerrainTables> tables_;
  HexPos origin_;
  int width_ = 0, height_ = 0;
  std::vector<Cell> cells_;  // row by row
  std::vector<Objects> objects_;
  std::vector<std::vector<engine::Matrix>> transforms_;
  std::vector<char> isOpen_, isJungle_;
  std::vector<char> isWooded_;  // includes an empty border of one cell
};
