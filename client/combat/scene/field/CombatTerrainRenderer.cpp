#include "client/combat/scene/field/CombatTerrainRenderer.h"

#include <fmt/format.h>

#include <utility>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

REGISTER_CLASS(CombatTerrainRenderer, engine::Component);

using engine::SceneObject;
using engine::Vector3;
using TerrainTile = engine::Ref<SceneObject> CombatTerrainRenderer::*;

namespace {

// A wall tile, and the neighborhoods of a cell for which it is used.
struct WallCase {
  TerrainTile tile;
  float degrees;                       // rotation about the vertical axis
  std::vector<std::string_view> keys;  // see CellInfo::Key: A is walkable, B is void
};

const WallCase* FindWallCase(std::string_view key) {
  using Terrain = CombatTerrainRenderer;
  static const std::vector<WallCase> cases{
      {&Terrain::TemplateStraight,
       180,
       {"AAAABAAAA", "AAABBBAAA", "AAABBAAAA", "AAAABBAAA", "AAABBBAAB", "BAAABAAAA", "BAABBAAAA", "BAABBBAAA",
        "AABBBAAAA", "AABBBBAAA", "AAABBABAA", "AAABBABAB", "AAABBBBAB", "BBBBBBAAA", "BBABBBAAA", "BBBBBBAAB",
        "BBBBBBBAA", "BBBBBBBAB"}},
      {&Terrain::TemplateStraight,
       -90,
       {"ABAABAABA", "ABAABAAAA", "AAAABAABA", "BBAABAAAA", "BBAABAABA", "ABAABAAAB", "ABAABAABB", "BBAABAABB",
        "BBAABBABB", "BBBABBABB", "ABBABBABB", "BBBABBBBB", "ABBABBBBB"}},
      {&Terrain::TemplateStraight,
       90,
       {"AAAABABAA", "AAAABABBA", "ABAABABBA", "BBABBABBA", "BBBBBABBA", "BBBBBABBB", "BBABBABBB"}},
      {&Terrain::TemplateStraight, 0, {"AAABBBBBB", "AABBBBBBB", "BAABBBBBA", "BAABBBBBB", "BABBBBBBB"}},
      {&Terrain::TemplateCornerInside,
       180,
       {"ABBABBAAA", "ABAABBAAA", "BBAABBAAB", "BBAABBAAA", "BBBABBAAA", "BBBABBAAB", "ABBABBAAB", "ABBABBABA",
        "ABBABBBAA", "ABBBBBBAA", "BBBABBBAA", "ABBABBBAB"}},
      {&Terrain::TemplateCornerInside,
       90,
       {"ABABBAAAA", "BBABBAAAA", "BBABBABAA", "BBBBBAAAA", "BBBBBABAA", "BBABBAAAB"}},
      {&Terrain::TemplateCornerInside,
       0,
       {"AAABBABBA", "AAABBABBB", "BAABBABBA", "BAABBABBB", "BABBBABBA", "AABBBBBBA", "AABBBABBA"}},
      {&Terrain::TemplateCornerInside,
       -90,
       {"AAAABAABB", "AAAABBABB", "AAAABBBBB", "AABABBABB", "AABABBBBB", "BAAABBBBB", "BABABBABB", "BABABBBBB",
        "BAAABBABB"}},
      {&Terrain::TemplateCornerOutside, 90, {"AAABBAABB", "AAABBAABA", "BBBBBBABB", "AAABBBABB", "BAABBAABA"}},
      {&Terrain::TemplateCornerOutside, 0, {"AAABBBBBA", "BBBBBBBBA"}},
      {&Terrain::TemplateCornerOutside, 180, {"ABBBBBBBB"}},
      {&Terrain::TemplateCornerOutside, -90, {"BBABBBBBB"}},
      {&Terrain::TemplateVoid, 0, {"BBBBBBBBB"}}};
  return engine::FindIf(cases, [key](const WallCase& wall) { return engine::Contains(wall.keys, key); });
}

void RemoveTile(engine::Ref<SceneObject>& tile) {
  if (tile) engine::Destroy(tile.Get());
  tile = nullptr;
}

}  // namespace

// ---- Cells

CombatTerrainRenderer::CellInfo& CombatTerrainRenderer::CellAt(int x, int y) {
  CellInfo& cell = m_cells[x + y * m_width];
  if (cell.ID.empty()) cell = {PATHABLE, x, y, {}, nullptr, /*IsDirty=*/true};
  return cell;
}

const CombatTerrainRenderer::CellInfo& CombatTerrainRenderer::GetCell(int x, int y) {
  static const CellInfo outside{VOID, 0, 0, {}, nullptr, /*IsDirty=*/true};
  return IsInside(x, y) ? CellAt(x, y) : outside;
}

void CombatTerrainRenderer::SetCellID(int x, int y, std::string_view id) {
  if (!IsInside(x, y) || CellAt(x, y).ID == id) return;
  CellAt(x, y).ID = id;
  for (int row = y - 1; row <= y + 1; ++row) {
    for (int column = x - 1; column <= x + 1; ++column) {
      if (!IsInside(column, row)) continue;
      CellInfo& cell = CellAt(column, row);
      cell.Key = NeighborhoodKey(column, row);
      cell.IsDirty = true;
    }
  }
}

std::string CombatTerrainRenderer::NeighborhoodKey(int x, int y) {
  std::string key;
  for (int row = y + 1; row >= y - 1; --row) {
    for (int column = x - 1; column <= x + 1; ++column) key += GetCell(column, row).ID;
  }
  return key;
}

void CombatTerrainRenderer::Resize() {
  const int width = std::exchange(m_width, NumWidthCells);
  const int height = std::exchange(m_height, NumHeightCells);
  if (width == m_width && height == m_height) return;
  std::vector<CellInfo> oldCells(static_cast<std::size_t>(m_width * m_height));
  oldCells.swap(m_cells);
  for (CellInfo& cell : oldCells) {
    if (cell.ID.empty()) continue;
    if (IsInside(cell.X, cell.Y)) {
      CellAt(cell.X, cell.Y) = cell;
    } else {
      RemoveTile(cell.Template);
    }
  }
}

void CombatTerrainRenderer::Reset() {
  for (CellInfo& cell : m_cells) RemoveTile(cell.Template);
  m_cells.assign(m_cells.size(), {});
  Rebuild(/*force=*/true);
}

std::string CombatTerrainRenderer::ExportJson() const {
  std::string ids;
  for (const CellInfo& cell : m_cells) ids += cell.ID.empty() ? PATHABLE : cell.ID;
  std::string text =
      fmt::format("{{\n\t\"width\": {},\n\t\"height\": {},\n\t\"cells\": \"{}\"\n}}", m_width, m_height, ids);
  engine::log::Info("{}", text);
  return text;
}

// ---- Walls and floor

void CombatTerrainRenderer::Rebuild(bool force) {
  for (CellInfo* cell : m_straightWalls) cell->IsDirty = true;  // they may have been joined, and must be divided again
  m_straightWalls.clear();
  Resize();
  for (int y = 0; y < m_height; ++y) {
    for (int x = 0; x < m_width; ++x) {
      CellInfo& cell = CellAt(x, y);
      if (!cell.IsDirty && !force) continue;
      RemoveTile(cell.Template);
      PlaceTile(cell);
    }
  }
  BuildFloor();
  JoinStraightWalls();
}

Vector3 CombatTerrainRenderer::CenterOf(const CellInfo& cell) const {
  return {2 * cell.X - m_width + 1, 0, 2 * cell.Y - m_height + 1};
}

void CombatTerrainRenderer::PlaceTile(CellInfo& cell) {
  if (cell.Key.empty() || cell.ID == PATHABLE) return;
  cell.IsDirty = false;
  const WallCase* wall = FindWallCase(cell.Key);
  if (!wall) return engine::log::Info("{} needs a case!", cell.Key);
  if (const auto& tile = this->*wall->tile) {
    cell.Template = tile->Instantiate(CenterOf(cell), engine::AngleAxis(wall->degrees, {0, 1, 0}));
  }
  if (wall->tile == &CombatTerrainRenderer::TemplateStraight && wall->degrees == 0) m_straightWalls.push_back(&cell);
}

// Divides the walkable cells into rectangles. Each begins at the first free cell, and grows by rows and columns as long
// as these are free.
std::vector<CombatTerrainRenderer::Block> CombatTerrainRenderer::DivideFloor() {
  std::vector<bool> freeCells(m_cells.size());
  for (std::size_t i = 0; i < m_cells.size(); ++i) freeCells[i] = m_cells[i].ID != VOID;
  const auto indexOf = [this](int x, int y) { return static_cast<std::size_t>(x + y * m_width); };
  const auto isFree = [&](const Block& block) {
    if (block.x + block.width > m_width || block.y + block.height > m_height) return false;
    for (int y = block.y; y < block.y + block.height; ++y) {
      for (int x = block.x; x < block.x + block.width; ++x) {
        if (!freeCells[indexOf(x, y)]) return false;
      }
    }
    return true;
  };
  const auto occupy = [&](const Block& block) {
    for (int y = block.y; y < block.y + block.height; ++y) {
      for (int x = block.x; x < block.x + block.width; ++x) freeCells[indexOf(x, y)] = false;
    }
  };
  std::vector<Block> blocks;
  for (int x = 0; x < m_width; ++x) {
    for (int y = 0; y < m_height; ++y) {
      Block block{x, y, 1, 1};
      if (!isFree(block)) continue;
      bool isHigher = false, isWider = false;
      do {
        isHigher = isFree({x, y + block.height, block.width, 1});
        block.height += isHigher;
        isWider = isFree({x + block.width, y, 1, block.height});
        block.width += isWider;
      } while (isHigher || isWider);
      occupy(block);
      blocks.push_back(block);
    }
  }
  return blocks;
}

void CombatTerrainRenderer::BuildFloor() {
  SceneObject* floor = engine::World::Instance().Find("Floor");
  if (!floor) floor = SceneObject::Create("Floor");
  auto& filter = floor->GetOrAdd<engine::MeshFilter>();
  if (!filter.mesh) filter.mesh = engine::MakeAsset<engine::Mesh>();
  m_floorMesh = filter.mesh;
  auto* material = engine::MakeAsset<engine::Material>(engine::Shader::Find("Quillwave/PBR"));
  material->EnableKeyword("STAGE_LIGHTING_ON");
  floor->GetOrAdd<engine::MeshRenderer>().SetSharedMaterial(material);

  const std::vector<Block> blocks = DivideFloor();
  std::vector<Vector3> vertices;
  std::vector<std::uint32_t> indices;
  for (const Block& block : blocks) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    const int left = 2 * block.x - m_width, front = 2 * block.y - m_height;
    const int right = left + 2 * block.width, back = front + 2 * block.height;
    vertices.insert(vertices.end(), {{left, 0, front}, {left, 0, back}, {right, 0, back}, {right, 0, front}});
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
  m_floorMesh->SetVertices(vertices);
  m_floorMesh->SetNormals(std::vector(vertices.size(), Vector3(0, 1, 0)));
  m_floorMesh->SetTriangles(indices);
  engine::log::Info("Original Cells: {} Optimized Regions: {}", m_cells.size(), blocks.size());
}

// Replaces every four walls in a row with one long wall.
void CombatTerrainRenderer::JoinStraightWalls() {
  constexpr std::size_t kLongWallTiles = 4;
  for (std::size_t i = 0; i < m_straightWalls.size();) {
    CellInfo& first = *m_straightWalls[i];
    std::size_t count = 1;
    while (count < kLongWallTiles && i + count < m_straightWalls.size() && m_straightWalls[i + count]->Y == first.Y &&
           m_straightWalls[i + count]->X == first.X + static_cast<int>(count)) {
      ++count;
    }
    if (count == kLongWallTiles && TemplateStraight4) {
      for (std::size_t wall = i; wall < i + kLongWallTiles; ++wall) RemoveTile(m_straightWalls[wall]->Template);
      first.Template = TemplateStraight4->Instantiate(CenterOf(first), engine::kNoRotation);
    }
    i += count;
  }
}
