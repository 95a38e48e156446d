/*
 * Creates grids of path flags from scene surfaces or from a running simulation, shows them as
 * cubes and converts them to and from text. Cells lie in one vector, row by row, so a cell's index
 * is row * GridWidth + column, and nearly every function here relies on GridData having exactly
 * GridWidth * GridHeight entries. The text forms hold only the cells; offsets and precision are
 * lost and stay 0 in a grid read back.
 */
#include "client/combat/sim/GridGenerationUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <limits>
#include <map>
#include <stdexcept>

#include "client/assets/Assets.h"
#include "client/combat/sim/MapManagerBridge.h"
#include "client/combat/sim/PathProperties.h"
#include "client/combat/sim/SimContextKnob.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Rays.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

REGISTER_CLASS(DebugStringData, engine::Component);

namespace WYL::Combat::Config {

using engine::SceneObject;
using engine::Vector3;
using SimBridge::MapManagerBridge;

// Negative dimensions count as 0, and both factors are widened first, so the product is not
// computed in 32 bits.
static std::size_t CellCount(const MapData& map) {
  return static_cast<std::size_t>(std::max(map.GridWidth, 0)) * static_cast<std::size_t>(std::max(map.GridHeight, 0));
}

MapData GridGenerationUtil::GetGridMapDataFromSim(const WylCombatSim::SimContextKnob& simKnob) {
  MapData map;
  const std::int32_t context = simKnob.GetInternalIdent();
  // The dimensions come first because they determine the size of the buffer that the second call
  // fills.
  MapManagerBridge::LibrarySimGetGridDims(context, &map.GridWidth, &map.GridHeight);
  map.GridData.resize(CellCount(map));
  MapManagerBridge::LibrarySimGetGridMapData(context, &map.OffsetX, &map.OffsetZ, &map.Precision,
                                             map.GridData.empty() ? nullptr : map.GridData.data(),
                                             static_cast<std::int32_t>(map.GridData.size()));
  return map;
}

std::int32_t GridGenerationUtil::LibrarySimSetMapData(const MapData& map) {
  // The library gets only a pointer and the dimensions, not the number of cells, so a mismatch
  // would go unnoticed there and could make it read past the vector.
  if (map.GridData.size() != CellCount(map))
    throw std::invalid_argument("the number of cells does not match the size of the grid");
  return MapManagerBridge::LibrarySimSetMapData(map.GridWidth, map.GridHeight, map.OffsetX, map.OffsetZ, map.Precision,
                                                map.GridData.data());
}

// ---- Grids from surfaces

void GridGenerationUtil::CalcMinDims(float& width, float& height, const SceneObject& meshCollection) {
  // A single surface from x = 10 to x = 20 therefore gives a width of 20, not 10.
  Vector3 minCorner(0), maxCorner(0);  // always includes the origin of the world
  std::vector<engine::MeshCollider*> surfaces;
  meshCollection.GetAllInChildren(surfaces);
  for (const auto* surface : surfaces) {
    const engine::Bounds bounds = surface->WorldBounds();
    minCorner = glm::min(minCorner, bounds.Min());
    maxCorner = glm::max(maxCorner, bounds.Max());
  }
  width = maxCorner.x - minCorner.x;
  height = maxCorner.z - minCorner.z;
}

SceneObject* GridGenerationUtil::GetClosestHitPathObj(std::span<const engine::RayHit> hits) {
  SceneObject* closestObject = nullptr;
  float distance = std::numeric_limits<float>::max();
  for (const engine::RayHit& hit : hits) {
    // Colliders without PathProperties are passed over, so they do not hide a surface beneath
    // them. At equal distances the earlier hit wins.
    if (hit.distance >= distance || !hit.collider || !hit.collider->Owner().Get<PathProperties>()) continue;
    closestObject = &hit.collider->Owner();
    distance = hit.distance;
  }
  return closestObject;
}

MapData GridGenerationUtil::GenerateGrid(float precision, const SceneObject& meshCollection) {
  constexpr float kMaxWidth = 80.5f, kMaxHeight = 48.5f, kMinPrecision = 0.1f;
  float width = 0, height = 0;
  CalcMinDims(width, height, meshCollection);
  if (width > kMaxWidth || height > kMaxHeight) {
    engine::log::Error("Error! Map size ({}x{}) exceeds maximum size (80x48) !!!", width, height);
    return {};
  }
  // Written as a negation so that NaN is rejected too.
  if (!(precision >= kMinPrecision)) {
    engine::log::Error("A grid of cells {} wide is too fine", precision);
    return {};
  }
  // Yields an even number, 2 or 3 above the count of whole cells that fit, which leaves a margin
  // around the surfaces. With a precision of 1, a length of 8 gives 11 / 2 * 2 = 10 and a length
  // of 9 gives 12.
  const auto evenCellCount = [precision](float length) { return (static_cast<int>(length / precision) + 3) / 2 * 2; };
  MapData map{.GridWidth = evenCellCount(width), .GridHeight = evenCellCount(height), .Precision = precision};
  // Places the grid symmetrically around the world's origin. With 12 cells of width 1, the first
  // center is at 0.5 - 6 = -5.5 and the last at 5.5.
  map.OffsetX = precision / 2 - static_cast<float>(map.GridWidth / 2) * precision;
  map.OffsetZ = precision / 2 - static_cast<float>(map.GridHeight / 2) * precision;
  map.GridData.reserve(CellCount(map));
  std::vector<engine::RayHit> hits;
  for (int row = 0; row < map.GridHeight; ++row) {
    for (int column = 0; column < map.GridWidth; ++column) {
      // Rays start at height 1 and point straight down, so surfaces above that height are not
      // found.
      const Vector3 above(map.OffsetX + static_cast<float>(column) * precision, 1,
                          map.OffsetZ + static_cast<float>(row) * precision);
      engine::CastRayThrough({above, {0, -1, 0}}, hits, 2);
      const SceneObject* ground = GetClosestHitPathObj(hits);
      // Stays 0 if something was hit but nothing with PathProperties, which keeps that case
      // distinct from a ray that hit nothing.
      std::int32_t flags = 0;
      if (hits.empty()) {
        flags = 1 << SimBridge::kGF_None;
      } else if (ground) {
        flags = ground->Get<PathProperties>()->GetPathFlagField();
      }
      map.GridData.push_back(flags);
    }
  }
  return map;
}

void GridGenerationUtil::CreateBufferNodes(MapData& map) {
  constexpr int kGround = 1 << SimBridge::kGF_Ground, kBuffer = 1 << SimBridge::kGF_Buffer;
  const auto cell = [&](int column, int row) -> std::int32_t& { return map.GridData[row * map.GridWidth + column]; };
  const auto touchesNonGround = [&](int column, int row) {
    for (int z = row - 1; z <= row + 1; ++z) {
      for (int x = column - 1; x <= column + 1; ++x) {
        // Buffer cells count as ground here because the grid is changed in place. If column 0 is
        // not ground, column 1 becomes buffer; column 2 then sees only ground and buffer and stays
        // ground. Otherwise the buffer would spread across the whole field.
        if ((cell(x, z) & (kGround | kBuffer)) == 0) return true;
      }
    }
    return false;
  };
  // The outermost cells are left out, so the 3 x 3 neighborhood stays inside the grid. They keep
  // their flags.
  for (int row = 1; row < map.GridHeight - 1; ++row) {
    for (int column = 1; column < map.GridWidth - 1; ++column) {
      // Replaces all flags of the cell, not just the ground bit.
      if ((cell(column, row) & kGround) && touchesNonGround(column, row)) cell(column, row) = kBuffer;
    }
  }
}

// ---- Visualization

static constexpr const char* kCubes = "GridDebugVisualCubes";

void GridGenerationUtil::CreateVisualizationCubes(const MapData& map) {
  // The root is found by name, so an earlier set has to go before a new root with the same name is
  // created.
  DestroyVisualizationCubes();
  const auto* prefab = Hux::Assets::Load<SceneObject>("UI/dbg_gridDebugCube_01_pre");
  if (!prefab) throw std::runtime_error("the template of the grid's cubes is missing");
  SceneObject* root = SceneObject::Create(kCubes);
  std::map<std::int32_t, engine::Held<engine::Material>> materials;  // by cell value; shared, to save draw calls
  for (std::size_t i = 0; i < map.GridData.size(); ++i) {
    const auto index = static_cast<std::int32_t>(i), value = map.GridData[i];
    // With a width of 12, index 30 is column 6 of row 2.
    const std::int32_t column = index % map.GridWidth, row = index / map.GridWidth;
    SceneObject* cube = prefab->Instantiate(Vector3(map.Precision * static_cast<float>(column) + map.OffsetX, 0.5f,
                                                    map.Precision * static_cast<float>(row) + map.OffsetZ),
                                            engine::kNoRotation, root);
    cube->SetLocalScale(cube->LocalScale() * map.Precision);
    if (auto* renderer = cube->Get<engine::Renderer>(); renderer && renderer->SharedMaterial()) {
      auto& material = materials[value];
      if (!material) {
        const engine::Color color = PathProperties::PathFlagToColor(value);
        // The first cube with a given value gets a tinted copy, which later cubes with that value
        // reuse. Copying leaves the template's own material unchanged.
        material = engine::MakeAsset<engine::Material>(*renderer->SharedMaterial());
        material->SetVector("_ColorTint", {color.r, color.g, color.b, color.a * 0.75f});
      }
      renderer->SetSharedMaterial(material);
    }
    cube->Add<DebugStringData>()->data = fmt::format("({},{}) grid[ {} ] = {}", column, row, index, value);
  }
}

void GridGenerationUtil::DestroyVisualizationCubes() {
  if (auto* cubes = engine::World::Instance().Find(kCubes)) engine::DestroyNow(cubes);
}

// ---- Conversion to and from strings

GridGenerationUtil::Rows GridGenerationUtil::GridToStringArray(const MapData& map) {
  Rows rows(static_cast<std::size_t>(map.GridHeight));
  for (std::size_t i = 0; i < map.GridData.size(); ++i) {
    const std::size_t row = i / static_cast<std::size_t>(map.GridWidth);
    // Row 0 goes into the last string, which puts north at the top. A cell of 0 becomes 'A' and 4
    // becomes 'E'; from 63 on, the character lies beyond ASCII.
    engine::AppendCharacter(rows[rows.size() - 1 - row], static_cast<char32_t>(map.GridData[i] + CHAR_OFFSET));
  }
  return rows;
}

MapData GridGenerationUtil::StringArrayToGrid(const Rows& rows) {
  MapData map{.GridHeight = static_cast<std::int32_t>(rows.size())};
  // Reads the last string first, which undoes the flip made by GridToStringArray.
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
    const std::size_t start = map.GridData.size();
    for (std::size_t at = 0; at < row->size();) {
      map.GridData.push_back(static_cast<std::int32_t>(engine::NextCharacter(*row, at)) - CHAR_OFFSET);
    }
    // Counts cells rather than bytes, since one character may take several bytes.
    const auto width = static_cast<std::int32_t>(map.GridData.size() - start);
    if (row == rows.rbegin()) map.GridWidth = width;
    if (width != map.GridWidth) throw std::invalid_argument("the rows of a grid differ in length");
  }
  return map;
}

GridGenerationUtil::Rows GridGenerationUtil::GridToHexStringArray(const MapData& map, int digits) {
  Rows rows(static_cast<std::size_t>(map.GridHeight));
  for (std::size_t i = 0; i < map.GridData.size(); ++i) {
    // Pads with zeros, so 10 becomes "0A" with two digits. The digits must suffice for the largest
    // value: 256 would take three characters and shift the cells after it.
    rows[i / static_cast<std::size_t>(map.GridWidth)] += fmt::format("{:0{}X}", map.GridData[i], digits);
  }
  return rows;
}

MapData GridGenerationUtil::HexStringArrayToGrid(const Rows& rows, int digits) {
  MapData map{.GridHeight = static_cast<std::int32_t>(rows.size())};
  // Must come before the division by digits below.
  if (digits < 1) throw std::invalid_argument("cells without digits");
  if (!rows.empty()) map.GridWidth = static_cast<std::int32_t>(rows.front().size()) / digits;
  for (const std::string& row : rows) {
    // Also catches a remainder from the division: 25 characters at two digits give a width of 12,
    // and 24 differs from 25.
    if (row.size() != static_cast<std::size_t>(map.GridWidth * digits)) {
      throw std::invalid_argument("the rows of a grid differ in length");
    }
    for (const char* at = row.data(); at != row.data() + row.size(); at += digits) {
      const auto [end, error] = std::from_chars(at, at + digits, map.GridData.emplace_back(), 16);
      // For "1G", from_chars reads the 1 and stops without an error, so the end position has to be
      // checked as well.
      if (end != at + digits || error != std::errc()) {
        throw std::invalid_argument("a cell is not a hexadecimal number");
      }
    }
  }
  return map;
}

std::string GridGenerationUtil::GridToString(const MapData& map) {
  std::string text;
  for (std::size_t i = 0; i < map.GridData.size(); ++i) {
    // The separator goes before each cell but the first, so the text has none at its end. At a
    // width of 3, a line break precedes cells 3, 6 and so on.
    if (i > 0) text += i % static_cast<std::size_t>(map.GridWidth) == 0 ? '\n' : ' ';
    text += std::to_string(map.GridData[i]);
  }
  return text;
}

}  // namespace WYL::Combat::Config
