#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

// For designers of battlefields: builds terrain from a grid of cells that are walkable or not. Walls stand along the
// edges; the neighbors of a cell determine its wall. Everything walkable is one floor, made of few large pieces.
class CombatTerrainRenderer : public engine::Component {
 public:
  static constexpr int CELL_SIZE = 2;
  static constexpr const char *PATHABLE = "A", *VOID = "B";

  struct CellInfo {
    std::string ID;  // PATHABLE or VOID; empty until the cell is first used
    int X = 0, Y = 0;
    std::string Key;                            // the ids of the cell and its neighbors, row by row from the back
    engine::Ref<engine::SceneObject> Template;  // the cell's wall; null: none
    bool IsDirty = true;
  };

  int NumWidthCells = 50, NumHeightCells = 50;  // applied at the start and by Rebuild
  engine::Ref<engine::SceneObject> TemplateStraight, TemplateStraight4, TemplateCornerOutside, TemplateCornerInside,
      TemplateVoid;

  const CellInfo& GetCell(int x, int y);  // cells outside the grid are void
  void SetCellID(int x, int y, std::string_view id);
  void Rebuild(bool force);  // `force`: rebuilds all walls, not only those that changed
  void Reset();              // makes all cells walkable
  std::string ExportJson() const;
  engine::Mesh* GetNavMesh() const { return m_floorMesh.Get(); }

  static void describe(auto& type) {
    Fields<&CombatTerrainRenderer::NumWidthCells, &CombatTerrainRenderer::NumHeightCells,
           &CombatTerrainRenderer::TemplateStraight, &CombatTerrainRenderer::TemplateStraight4,
           &CombatTerrainRenderer::TemplateCornerOutside, &CombatTerrainRenderer::TemplateCornerInside,
           &CombatTerrainRenderer::TemplateVoid>(type);
  }

 protected:
  void OnStart() override {
    if (m_cells.empty()) Resize();
  }

 private:
  struct Block {  // a rectangle of cells
    int x, y, width, height;
  };

  bool IsInside(int x, int y) const { return x >= 0 && y >= 0 && x < m_width && y < m_height; }
  CellInfo& CellAt(int x, int y);
  std::string NeighborhoodKey(int x, int y);
  void Resize();
  void PlaceTile(CellInfo& cell);
  engine::Vector3 CenterOf(const CellInfo& cell) const;
  std::vector<Block> DivideFloor();
  void BuildFloor();
  void JoinStraightWalls();

  int m_width = 0, m_height = 0;  // current size of the grid
  std::vector<CellInfo> m_cells;
  std::vector<CellInfo*> m_straightWalls;  // cells whose walls may be joined
  engine::Held<engine::Mesh> m_floorMesh;
};
