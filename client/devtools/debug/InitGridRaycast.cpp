/*
 * Obtains a grid of cells on start, from a map object or from the current battle, shows it as
 * cubes and hands it to the simulation library. Each draw then asks the library for the way
 * between the two markers, once step by step and once smoothed. The queries for paths, cells,
 * neighbors and vectors pass no map, so their answers depend on the one the library holds. Casting
 * a ray is separate: it needs only `precision`.
 */
#include "client/devtools/debug/InitGridRaycast.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "client/assets/Assets.h"
#include "client/combat/sim/MapManagerBridge.h"
#include "client/combat/sim/PathProperties.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/devtools/debug/PositionMarker.h"
#include "client/kernel/VectorExtensions.h"
#include "client/modes/DebugModes.h"
#include "client/modes/GameModeCog.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

using engine::DevGui;
using engine::SceneObject;
using engine::Vector3;
using SimBridge::MapManagerBridge;
using WYL::Combat::Config::GridGenerationUtil;

REGISTER_CLASS(InitGridRaycast, engine::Component);

// Makes a count from the library usable as a bound for indexing the buffer it filled. For a buffer
// of 1000, -1 becomes 0 and 1200 becomes 1000.
static std::int32_t Limit(std::int32_t count, std::size_t maximum) {
  return std::clamp(count, 0, static_cast<std::int32_t>(maximum));
}

// ---- Setup

void InitGridRaycast::OnDisable() {
  DevTool::OnDisable();
  // The cubes come from a static function and are not held by this tool, so they must be removed
  // explicitly.
  GridGenerationUtil::DestroyVisualizationCubes();
}

static void Tint(const engine::Ref<SceneObject>& marker, const engine::Color& color) {
  auto* renderer = marker ? marker->Get<engine::Renderer>() : nullptr;
  if (renderer && renderer->OwnMaterial()) renderer->OwnMaterial()->SetColor("_Color", color);
}

void InitGridRaycast::OnStart() {
  const auto* battles = WylCombatSim::SimulacrumDepot::GetInstance();
  // A map object takes precedence over a running battle.
  if (mapObject) {
    mapObject->SetActive(true);
    m_mapData = GridGenerationUtil::GenerateGrid(precision, *mapObject);
  } else if (battles && battles->GetCurrentKnob()) {
    m_mapData = GridGenerationUtil::GetGridMapDataFromSim(*battles->GetCurrentKnob());
  }
  // Generating a grid can fail with an empty result, for example if the surface is too large. Then
  // no cubes are created and the library is not given a map.
  if (!m_mapData.GridData.empty()) {
    GridGenerationUtil::CreateVisualizationCubes(m_mapData);
    GridGenerationUtil::LibrarySimSetMapData(m_mapData);
  }
  if (!m_startMarker || !m_endMarker) return;
  Tint(m_startMarker, {0, 0, 1, 1});
  Tint(m_endMarker, {1, 235 / 255.0f, 4 / 255.0f, 1});
}

void InitGridRaycast::Draw() {
  const Vector3 above(0, 0.6f, 0);
  std::array<std::int32_t, 2> counts{};
  // The flag doubles as the index: counts[0] is for the path cell by cell, counts[1] for the
  // smoothed one.
  for (const bool isSmooth : {false, true}) {
    std::vector<Vec3> path;
    counts[isSmooth] = GetPath(path, isSmooth);
    for (std::size_t i = 1; i < static_cast<std::size_t>(counts[isSmooth]); ++i) {
      DevGui::DrawLine(Vector3Extensions::FromBridgeVec3(path[i - 1]) + above,
                       Vector3Extensions::FromBridgeVec3(path[i]) + above,
                       isSmooth ? engine::Color{0, 1, 0, 1} : engine::Color{0, 1, 1, 1});
    }
  }
  if (m_rayStart != m_rayEnd) DevGui::DrawLine(m_rayStart, m_rayEnd, {1, 0, 0, 1});
  const DevGui::Panel panel("Ways", {16, 300});
  DevGui::Text(fmt::format("{} by {} cells", m_mapData.GridWidth, m_mapData.GridHeight));
  // Both counts include the two ends. So 7 points and 4 smoothed points read "6 steps, 2 turns",
  // and the lower bound covers a smoothed path with fewer than two points.
  DevGui::Text(counts[0] > 0 ? fmt::format("{} steps, {} turns", counts[0] - 1, std::max(counts[1] - 2, 0)) : "No way");
}

// ---- Data of the simulation

std::int32_t InitGridRaycast::GetPath(std::vector<Vec3>& path, bool isSmooth) const {
  // The vector keeps its 1000 elements, so callers must go by the returned count and not by its
  // size.
  path.assign(1000, {});
  if (!m_startMarker || !m_endMarker) return 0;
  const Vec3 from = Vector3Extensions::ToBridgeVec3(m_startMarker->Position());
  const Vec3 to = Vector3Extensions::ToBridgeVec3(m_endMarker->Position());
  // Only the start marker decides which surfaces may be crossed. Without a PositionMarker the
  // flags are 0.
  const auto* marker = m_startMarker->Get<PositionMarker>();
  const std::int32_t flags = marker ? PathProperties::ToBitField(marker->pathFlags) : 0;
  return Limit(MapManagerBridge::LibrarySimGetPath(&from, &to, path.data(), static_cast<std::int32_t>(path.size()),
                                                   flags, isSmooth),
               path.size());
}

std::int32_t InitGridRaycast::GetGrid(std::vector<std::int32_t>& grid, std::int32_t width, std::int32_t height) const {
  // Negative sizes must become 0 before the cast, which would turn them into huge numbers.
  // Multiplying after the cast keeps the product from overflowing 32 bits.
  grid.assign(static_cast<std::size_t>(std::max(width, 0)) * static_cast<std::size_t>(std::max(height, 0)), 0);
  return MapManagerBridge::LibrarySimGetMapData(width, height, grid.data(), static_cast<std::int32_t>(grid.size()));
}

std::int32_t InitGridRaycast::GetDebugVectors(std::vector<Vec3>& vectors) const {
  vectors.assign(100, {});
  const std::int32_t count =
      Limit(MapManagerBridge::LibrarySimGetVectors("Test", vectors.data(), static_cast<std::int32_t>(vectors.size())),
            vectors.size());
  for (std::size_t i = 1; DevGui::IsOn() && i < static_cast<std::size_t>(count); i += 2) {
    DevGui::DrawLine(Vector3Extensions::FromBridgeVec3(vectors[i - 1]), Vector3Extensions::FromBridgeVec3(vectors[i]),
                     {0, 0, 1, 1});
  }
  return count;
}

std::int32_t InitGridRaycast::GetNeighbors(std::int32_t row, std::int32_t column) {
  constexpr std::int32_t kMaxNeighbors = 8;
  // Each neighbor takes two numbers, so neighbor 3 is at 6 and 7. The library is given the limit
  // in neighbors, not in numbers.
  std::array<std::int32_t, 2 * kMaxNeighbors> cells{};
  const std::int32_t count =
      Limit(MapManagerBridge::LibrarySimGetNeighbors(row, column, cells.data(), kMaxNeighbors), kMaxNeighbors);
  std::string neighbors = fmt::format("({},{}) -> {}: ", row, column, count);
  for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) {
    neighbors += fmt::format(" [{},{}]", cells[2 * i], cells[2 * i + 1]);
  }
  if (text) text->SetText(neighbors);
  return count;
}

std::string InitGridRaycast::CreateDebugTextGrid(std::int32_t width, std::int32_t height) const {
  std::vector<std::int32_t> grid;
  GetGrid(grid, width, height);
  std::string text = "TestGrid=\n";
  for (std::size_t i = 0; i < grid.size(); ++i) {
    // A width of 0 cannot cause a division by zero here, because the grid is then empty and the
    // loop does not run.
    if (i % static_cast<std::size_t>(width) == 0) text += '\n';
    text += std::to_string(grid[i]) + ' ';
  }
  return text;
}

// ---- Rays on the grid

void InitGridRaycast::CastAgainstGrid(const Vector3& origin, const Vector3& ray) {
  constexpr const char* kCubes = "DebugRayCastCubes";
  constexpr float kEpsilon = 0.00001f;
  constexpr float kUnreachable = std::numeric_limits<float>::max();
  m_rayStart = origin;
  m_rayEnd = origin + ray;
  // The old cubes must be gone at once, since the new parent has the same name and is searched for
  // by it. The parent is created even for a ray without length, which leaves it empty.
  if (auto* oldCubes = engine::World::Instance().Find(kCubes)) engine::DestroyNow(oldCubes);
  SceneObject* cubes = SceneObject::Create(kCubes);
  const float length = glm::length(ray);
  if (length < kEpsilon) return;

  struct Axis {
    int cell, step;
    float next;     // distance along the ray to the next border
    float between;  // distance along the ray from one border to the next
  };
  const auto axisOf = [&](float start, float direction) {
    // Rounding down also suits negative positions: -0.5 belongs to cell -1, whereas a plain cast
    // would give 0.
    const float cell = std::floor(start / precision);
    Axis axis{static_cast<int>(cell), direction > 0 ? 1 : -1, kUnreachable, 0};
    // A ray parallel to the borders of this axis never crosses them. Its next border stays
    // unreachable, so the other axis is chosen each time.
    if (std::abs(direction) < kEpsilon) return axis;
    const float border = direction > 0 ? precision * (cell + 1) - start : start - precision * cell;
    // Turns a distance along the axis into one along the ray: if the direction has a share of 0.5
    // on this axis, a border 1 away is reached after 2.
    axis.next = border / std::abs(direction);
    axis.between = precision / std::abs(direction);
    return axis;
  };
  Axis x = axisOf(origin.x, ray.x / length);
  Axis z = axisOf(origin.z, ray.z / length);
  const auto* prefab = Hux::Assets::Load<SceneObject>("UI/dbg_gridDebugCube_01_pre");
  while (x.next <= length || z.next <= length) {
    // The nearer border is within the ray whenever either one is. On a tie, as when a diagonal ray
    // hits a corner, z goes first, so the ray passes through the cell beside the corner.
    Axis& crossed = x.next < z.next ? x : z;
    crossed.cell += crossed.step;
    crossed.next += crossed.between;
    SceneObject* cube = prefab ? prefab->Instantiate(cubes) : SceneObject::Create("Cube", cubes);
    cube->SetPosition(
        {precision * (static_cast<float>(x.cell) + 0.5f), 0.3f, precision * (static_cast<float>(z.cell) + 0.5f)});
    cube->SetLocalScale({0.6f * precision, 0.1f, 0.6f * precision});
  }
}

// ---- Developers' menu: opens on top of the current battle, or in a scene of its own

static const engine::DevMenu ways("Battle/Ways", [] {
  // Using the item again closes the tool, wherever it was opened.
  if (auto* tool = engine::World::Instance().FindComponent<InitGridRaycast>()) return engine::Destroy(&tool->Owner());
  const auto* battles = WylCombatSim::SimulacrumDepot::GetInstance();
  if (battles && battles->GetCurrentKnob()) {
    const auto* tool = Hux::Assets::Load<SceneObject>("Prefabs/Developer/Ways");
    if (tool) tool->Instantiate();
    return;
  }
  using namespace WylGameplay;
  GameModeCog::TransitionIfPossible(GameModeCog::MODE_DEBUG_SCENE, DebugSceneMode::DebugSceneModeData{"GridRaycast"});
});
