/*
 * Turns rows of letters into a flat mesh with one quad per cell, textured from an atlas whose
 * tiles are made on demand, and draws clutter meshes over it through a quadtree. Create prepares
 * the types, atlas and materials and then calls Rebuild, which derives a key of four letters for
 * each cell and looks up its tile and clutter by that key. Both caches outlive Rebuild, so changes
 * to the types or their textures need RebuildAll, which empties them. Changing a cell just sets
 * isDirty_, and OnLateUpdate then rebuilds once for all edits since the last frame.
 */
#include "client/world/render/scenery/TerrainRenderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

#include "client/world/render/scenery/MeshTriangleSorter.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/ScopedTimer.h"
#include "engine/render/Blit.h"
#include "engine/render/Frame.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using engine::RenderTexture;
using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(TerrainRenderer, engine::Component);

namespace {

// Places a clutter mesh on one cell. Cells with the same key share the mesh, which clutterCache_
// holds, so they differ in position alone.
struct CellInfo : ClutterRendererUtils::QuadTreeLeaf {
  CellInfo(const Vector3& center, engine::Mesh* clutter, int layer)
      : QuadTreeLeaf(center, TerrainRenderer::CELL_SIZE), clutter(clutter), layer(layer) {}
  void Render(engine::Material& material) override {
    engine::render::Draw({.mesh = clutter,
                          .material = &material,
                          .transform = engine::Compose(Position, engine::kNoRotation, Vector3(1)),
                          .layer = layer});
  }
  engine::Ref<engine::Mesh> clutter;
  int layer;
};

// True if the four letters differ: "AAAA" is plain, "AABA" is blended.
bool IsBlended(const std::string& key) { return key.find_first_not_of(key[0]) != std::string::npos; }

}  // namespace

// ---- Cells

char TerrainRenderer::At(int x, int y) const {  // returns the nearest cell for positions beyond an edge
  // Needs at least one row, since the upper limit of the clamp would otherwise be -1. Rows may
  // differ in length, so x is clamped to the row that was found.
  const std::string& row = rows[std::clamp(y, 0, static_cast<int>(rows.size()) - 1)];
  if (row.empty()) return 'A';
  const char letter = row[std::clamp(x, 0, static_cast<int>(row.size()) - 1)];
  // Letters without a type count as A, so TypeOf finds a type for every letter of a key. With
  // three types, D reads as A.
  return letter >= 'A' && letter < 'A' + static_cast<int>(TerrainTypes.size()) ? letter : 'A';
}

std::string TerrainRenderer::GetKey(int x, int y) const {
  // GenerateAtlas and FindOrCreateClutter rely on this order, and GetAtlas takes the cell's own
  // letter from index 2. At the north and east edges the missing neighbors repeat the edge cell.
  return {At(x, y + 1), At(x + 1, y + 1), At(x, y), At(x + 1, y)};
}

void TerrainRenderer::SetCellTexture(int x, int y, char letter) {
  // Throws for a position outside the rows, unlike At, which clamps it.
  rows.at(y).at(x) = letter;
  isDirty_ = true;
}

// ---- Creation

void TerrainRenderer::Create() {
  const double start = engine::SecondsNow();
  // Drawn before the fixed seed is set. Drawn later, it would depend on RandomSeed and repeat as
  // well.
  const int nextSeed = engine::random::Range(0, std::numeric_limits<int>::max());
  engine::random::Seed(static_cast<std::uint64_t>(RandomSeed));
  PrepareTypes();
  // A width of 0 means that Create did not make the rows, so rows from elsewhere are kept even if
  // the size fields differ from them.
  const bool hasNewSize = madeWidth_ > 0 && (madeWidth_ != NumWidthCells || madeHeight_ != NumHeightCells);
  if (rows.empty() || hasNewSize) {
    madeWidth_ = NumWidthCells;
    madeHeight_ = NumHeightCells;
    rows.assign(static_cast<std::size_t>(NumHeightCells), std::string(static_cast<std::size_t>(NumWidthCells), 'A'));
  }
  // The atlas and mesh are made once and reused by later calls, which overwrite their content.
  if (!textureAtlas_) {
    textureAtlas_ = engine::MakeAsset<engine::Texture>(ATLAS_TOTAL_SIZE, ATLAS_TOTAL_SIZE);
    textureAtlas_->SetWrap(engine::Texture::Wrap::Clamp);
    mesh_ = engine::MakeAsset<engine::Mesh>();
  }
  Owner().GetOrAdd<engine::MeshFilter>().mesh = mesh_;
  engine::Renderer* renderer = Owner().Get<engine::Renderer>();
  if (!renderer) {
    renderer = Owner().Add<engine::MeshRenderer>();
    renderer->castShadows = engine::Renderer::Shadows::Off;
  }
  if (!renderer->SharedMaterial()) {
    renderer->SetSharedMaterial(engine::MakeAsset<engine::Material>(engine::Shader::Find("Lit")));
  }
  renderer->OwnMaterial()->SetTexture("_MainTex", textureAtlas_);
  MakeClutterMaterials();
  isDirty_ = false;
  // The rows are still empty if NumHeightCells is 0, and Rebuild needs one to find the widest.
  if (!rows.empty()) Rebuild();
  engine::log::Info("TerrainRenderer Create() completed in: {}ms.",
                    static_cast<std::int64_t>((engine::SecondsNow() - start) * 1000));
  engine::random::Seed(static_cast<std::uint64_t>(nextSeed));  // otherwise, later numbers would repeat in every run
}

// Ensures that there is a type for A and that each type has at least one texture, which
// VariationOf needs for its modulo and GenerateAtlas for variation 0.
void TerrainRenderer::PrepareTypes() {
  if (TerrainTypes.empty()) {
    engine::log::Info("Terrain renderer requires at least 1 non-null TerrainType! (Auto-Generating)");
    TerrainTypes.emplace_back();
  }
  for (TerrainType& type : TerrainTypes) {
    std::erase(type.Textures, nullptr);
    if (!type.Textures.empty()) continue;
    auto* plainTexture = engine::MakeAsset<engine::Texture>(1, 1);
    plainTexture->SetPixel(0, 0, type.color);
    plainTexture->Apply();
    type.Textures.emplace_back(plainTexture);
  }
}

void TerrainRenderer::MakeClutterMaterials() {
  constexpr int MAX_CLUTTER_MATERIALS = 200;
  m_clutterMaterials.clear();
  // Without a ClutterMaterial the list stays empty. Otherwise the copies get the queues 2050 to
  // 2249, one each.
  for (int i = 0; ClutterMaterial && i < MAX_CLUTTER_MATERIALS; ++i) {
    auto* material = engine::MakeAsset<engine::Material>(*ClutterMaterial);
    material->SetRenderQueue(2050 + i);
    material->SetFloat("_FadeDistStart", 130);
    material->SetFloat("_FadeDistEnd", 160);
    material->EnableKeyword("FADES_AWAY");
    m_clutterMaterials.emplace_back(material);
  }
}

void TerrainRenderer::RebuildAll() {
  // The keys hold letters, not the content of the types, so old entries would still be found after
  // a type changed. Resetting the index lets new tiles overwrite the atlas from its first place.
  atlasLookup_.clear();
  atlasIndex_ = 0;
  clutterCache_.clear();
  Create();
}

void TerrainRenderer::OnLateUpdate() {
  constexpr float kClutterFarClip = 60;  // clutter further away is invisible
  const bool wasDirty = std::exchange(isDirty_, false);
  if (wasDirty && !rows.empty()) Rebuild();
  const engine::Camera* camera = engine::Camera::Main();
  // There is no tree before the first Rebuild.
  if (!camera || !clutterQuadTree_) return;
  clutterQuadTree_->Render(*camera, kClutterFarClip, m_clutterMaterials, /*bTestChildren=*/true);
}

void TerrainRenderer::Rebuild() {
  // The UV width of a tile without its buffer on both sides: (128 - 12) / 2048, about 0.057.
  constexpr float kTileSize = static_cast<float>(ATLAS_ITEM_SIZE - 2 * ATLAS_ITEM_BUFFER) / ATLAS_TOTAL_SIZE;
  const Vector3 origin = Owner().Position();
  const float height = static_cast<float>(rows.size()) * CELL_SIZE;
  const auto columnCount = std::ranges::max(rows, {}, &std::string::size).size();
  // Replaces the old tree before cells_ is cleared, because the leaves are owned by cells_ and the
  // tree receives them by reference.
  clutterQuadTree_ = std::make_unique<ClutterRendererUtils::QuadTree>(
      engine::Rect{origin.x, origin.z, static_cast<float>(columnCount) * CELL_SIZE, height});
  cells_.clear();
  std::vector<Vector3> points;
  std::vector<Vector2> uv;
  std::vector<std::uint32_t> indices;
  for (int y = 0; y < static_cast<int>(rows.size()); ++y) {
    for (int x = 0; x < static_cast<int>(rows[y].size()); ++x) {
      const std::string key = GetKey(x, y);
      const Vector2 tile = GetAtlas(key, VariationOf(key, x, y));
      const Vector2 cell(x, y);
      const auto first = static_cast<std::uint32_t>(points.size());
      // Runs southwest, northwest, northeast, southeast, the order that the indices below expect.
      // Neighbors don't share vertices, since each cell has UVs of its own. Cell (2, 1) covers x
      // from 10 to 15 and z from 5 to 10.
      for (const Vector2 corner : {Vector2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
        const Vector2 point = (cell + corner) * CELL_SIZE;
        points.emplace_back(point.x, 0, point.y);
        uv.push_back(tile + corner * kTileSize);
      }
      indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
      engine::Mesh* clutter = FindOrCreateClutter(key);
      if (!clutter) continue;
      const Vector2 center = (cell + 0.5f) * CELL_SIZE;
      // Uses world coordinates, unlike the points of the ground, because clutter is drawn without
      // the owner's transform. After the owner moves, clutter follows at the next Rebuild.
      cells_.push_back(std::make_unique<CellInfo>(origin + Vector3(center.x, 0, center.y), clutter, Owner().Layer()));
      clutterQuadTree_->AddNode(*cells_.back());
    }
  }
  // One call after the loop covers all tiles that GenerateAtlas has written.
  textureAtlas_->Apply();
  mesh_->Clear();
  mesh_->SetVertices(points);
  mesh_->SetUv(uv);
  mesh_->SetTriangles(indices);
  mesh_->RecalculateNormals();
}

// ---- Atlas tiles

// Returns the index of the cell's texture among those of its type, which is always the same for a cell. Where types
// meet, it is 0.
int TerrainRenderer::VariationOf(const std::string& key, int x, int y) const {
  constexpr std::uint32_t MAX_CELL_VARIATIONS = 8;
  if (IsBlended(key)) return 0;
  // Mixes the position into a number that looks random but needs no storage; unsigned overflow
  // just wraps. Cell (1, 0) gives 73856093 >> 5 = 2308002, and % 8 leaves 2, so with three
  // textures it uses the last one. Textures after the eighth are not chosen.
  const std::uint32_t hash =
      (static_cast<std::uint32_t>(x) * 73856093u ^ static_cast<std::uint32_t>(y) * 19349663u) >> 5;
  return static_cast<int>(hash % MAX_CELL_VARIATIONS % TypeOf(key[0]).Textures.size());
}

Vector2 TerrainRenderer::GetAtlas(const std::string& key, int variation) {
  const std::pair tile(key, variation);
  if (const Vector2* cached = engine::FindByKey(atlasLookup_, tile)) return *cached;
  // Reserves a plain tile for each type, which does not blend with neighbors.
  const int tilesForBlends = ATLAS_COUNT * ATLAS_COUNT - static_cast<int>(TerrainTypes.size());
  // The atlas has 16 * 16 = 256 places. With four types, just plain tiles with variation 0 are
  // added from index 252 on.
  if (atlasIndex_ >= tilesForBlends && (variation > 0 || IsBlended(key))) {
    engine::log::Info("Key not found! ({}{})", key, variation);  // the atlas is full: uses the type's plain tile
    // Takes the letter of the cell itself, so "ABCD" becomes "CCCC". The recursion ends there, as
    // a plain key with variation 0 skips this branch.
    const Vector2 tilePosition = GetAtlas(std::string(4, key[2]), 0);
    // Stored under the original key as well, so the message appears once per tile and not at every
    // Rebuild.
    atlasLookup_[tile] = tilePosition;
    return tilePosition;
  }
  // Fills the atlas row by row: index 17 is column 1 of row 1, at pixel (128, 128).
  const int x = atlasIndex_ % ATLAS_COUNT * ATLAS_ITEM_SIZE, y = atlasIndex_ / ATLAS_COUNT * ATLAS_ITEM_SIZE;
  ++atlasIndex_;
  GenerateAtlas(key, variation, x, y);
  // Skips the buffer, so the UVs of the tile at (128, 128) start at pixel 134.
  const Vector2 tilePosition =
      Vector2(x + ATLAS_ITEM_BUFFER, y + ATLAS_ITEM_BUFFER) / static_cast<float>(ATLAS_TOTAL_SIZE);
  atlasLookup_[tile] = tilePosition;
  return tilePosition;
}

void TerrainRenderer::GenerateAtlas(const std::string& key, int variation, int x, int y) {
  engine::Material generator(engine::Shader::Find("Custom/BelmoorTerrainAtlasGenerator"));
  constexpr std::array kCells{"_CellA", "_CellB", "_CellC", "_CellD"};
  for (std::size_t i = 0; i < kCells.size(); ++i) {
    // The variation fits all four types: it is 0 where types differ, and otherwise the four
    // letters name the same type.
    generator.SetTexture(kCells[i], TypeOf(key[i]).Textures.at(variation));
  }
  generator.SetFloat("_Padding", static_cast<float>(ATLAS_ITEM_BUFFER) / ATLAS_ITEM_SIZE);
  const engine::Ref<RenderTexture> previousTarget = RenderTexture::Active();
  RenderTexture* tile = RenderTexture::GetTemporary(ATLAS_ITEM_SIZE, ATLAS_ITEM_SIZE);
  engine::render::Blit(engine::Texture::White(), tile, &generator);
  // ReadPixels copies from the active target, so the tile must be active for it. The previous
  // target returns before the tile is released.
  RenderTexture::SetActive(tile);
  textureAtlas_->ReadPixels({0, 0, ATLAS_ITEM_SIZE, ATLAS_ITEM_SIZE}, x, y);
  RenderTexture::SetActive(previousTarget.Get());
  RenderTexture::ReleaseTemporary(tile);
}

// ---- Clutter

engine::Mesh* TerrainRenderer::FindOrCreateClutter(const std::string& key) {
  // Inserts an empty entry first, which stays if the key has no clutter. Such keys are thus not
  // worked out again.
  const auto [cached, isNew] = clutterCache_.try_emplace(key);
  if (!isNew) return cached->second.Get();
  constexpr float kHalf = CELL_SIZE / 2;
  // The lower corners of the quarters relative to the cell's center, in the order of the key's
  // letters: northwest, northeast, southwest, southeast.
  constexpr std::array kQuarters{Vector2(-kHalf, 0), Vector2(0, 0), Vector2(-kHalf, -kHalf), Vector2(0, -kHalf)};
  // Leaves out Center where types meet and Edge elsewhere; Everywhere passes in both cases.
  const auto excludedDistribution = IsBlended(key) ? DistributionType::Center : DistributionType::Edge;
  std::vector<engine::Mesh::Piece> pieces;
  for (std::size_t i = 0; i < kQuarters.size(); ++i) {
    for (const ClutterInfo& info : TypeOf(key[i]).clutter) {
      for (int copy = 0; info.Mesh && info.Distribution != excludedDistribution && copy < info.Density; ++copy) {
        // Each copy draws its x, z, turn and size in this order, so a reordering would change the
        // placement for a given seed.
        const float x = kQuarters[i].x + engine::random::Range(0.0f, kHalf);
        const float z = kQuarters[i].y + engine::random::Range(0.0f, kHalf);
        const auto turn = engine::AngleAxis(engine::random::Range(-info.Divergence, info.Divergence), {0, 1, 0});
        // Grows with the distance from the center: 0 in the middle, 1 at (1.5, 2), where the
        // distance is 2.5, and about 1.41 in a corner.
        const float edgeScale = IsBlended(key) && info.ScaleEdges ? std::hypot(x, z) / kHalf : 1;
        const Vector3 scale(engine::random::Range(info.MinSize, info.MaxSize) * edgeScale);
        pieces.push_back({info.Mesh.Get(), 0, engine::Compose({x, 0, z}, turn, scale)});
      }
    }
  }
  if (pieces.empty()) return nullptr;
  cached->second = engine::MakeAsset<engine::Mesh>();
  cached->second->Combine(pieces);
  MeshTriangleSorter::TriangleSort(*cached->second, 0, {-5, 10, -5});
  return cached->second.Get();
}

// ---- Editing

void TerrainRenderer::AddTerrainType() {
  TerrainTypes.emplace_back();
  // Gives the new type a texture right away, so that cells can use its letter without a call of
  // RebuildAll.
  PrepareTypes();
}

void TerrainRenderer::DeleteTerrainType() {
  if (TerrainTypes.size() < 2) return engine::log::Info("Unable to delete last TerrainType! Bad things will occur");
  const char last = static_cast<char>('A' + TerrainTypes.size() - 1);
  std::ptrdiff_t count = 0;
  for (std::string& row : rows) {
    count += std::ranges::count(row, last);
    // Rewrites the cells before the type goes, so its letter does not come back to life when a
    // type is added later.
    std::ranges::replace(row, last, 'A');
  }
  engine::log::Info("Updated {} cells due to TerrainType removal", count);
  TerrainTypes.pop_back();
  RebuildAll();
}

void TerrainRenderer::AddTerrainVariation(int terrainType) {
  TypeAt(terrainType).Textures.emplace_back(engine::Texture::White());
  // The rebuild is needed because VariationOf divides by the number of textures, so cells of this
  // type may change theirs.
  RebuildAll();
}

void TerrainRenderer::DeleteTerrainVariation(int terrainType) {
  auto& textures = TypeAt(terrainType).Textures;
  if (textures.size() <= 1) {
    return engine::log::Info("Unable to delete last TerrainVariation! Remove the TerrainType to free cells and memory");
  }
  textures.pop_back();
  RebuildAll();
}

// The new entry has no mesh yet and thus adds no copies, so nothing is rebuilt.
void TerrainRenderer::AddClutterType(int terrainType) { TypeAt(terrainType).clutter.emplace_back(); }

void TerrainRenderer::DeleteClutterType(int terrainType) {
  auto& clutter = TypeAt(terrainType).clutter;
  // Clutter already placed stays until RebuildAll empties clutterCache_.
  if (!clutter.empty()) clutter.pop_back();
}
