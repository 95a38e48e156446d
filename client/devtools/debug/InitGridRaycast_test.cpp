/*
 * Tests grids, rays and paths on small maps made by hand. The fixture puts flat surfaces below one
 * map object, from which grids are generated, and reads the cubes of a ray back as cells in the
 * order they were created. The path test skips the tool's start and gives the library a grid
 * directly, so the tool's queries refer to that grid.
 */
#include "client/devtools/debug/InitGridRaycast.h"

#include <gmock/gmock.h>

#include "client/combat/sim/PathProperties.h"
#include "client/devtools/debug/PositionMarker.h"
#include "client/devtools/zoo/CombatMap.h"
#include "engine/physics/MeshCollider.h"
#include "engine/render/Mesh.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;
using WYL::Combat::Config::GridGenerationUtil;
using WYL::Combat::Config::MapData;

struct PathGridTest : testing::Test {
  // Adds a flat surface, 1 by 1 before scaling.
  SceneObject* Land(const Vector3& position, const Vector3& size, SimBridge::ePathFlags flag) {
    // All surfaces share one mesh, made on first use; their sizes come from scaling alone.
    if (!surface) {
      surface = engine::MakeAsset<engine::Mesh>();
      surface->SetVertices(
          std::vector<Vector3>{{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}});
      surface->SetTriangles(std::vector<std::uint32_t>{0, 1, 2, 0, 2, 3});
    }
    SceneObject* land = SceneObject::Create("Land", &map);
    land->SetPosition(position);
    land->SetLocalScale(size);
    land->Add<engine::MeshCollider>()->SetMesh(surface.Get());
    land->Add<PathProperties>()->m_PathFlags = {flag};
    return land;
  }
  std::vector<std::pair<int, int>> Cast(const Vector3& origin, const Vector3& ray) {
    tool.CastAgainstGrid(origin, ray);
    std::vector<std::pair<int, int>> cells;
    for (const auto& cube : world.Find("DebugRayCastCubes")->Children()) {
      const Vector3 position = cube->Position();
      // Rounding down yields the cell only because the tool keeps its default precision of 1: a
      // cube at (1.5, 0.5) is in cell (1, 0).
      cells.emplace_back(static_cast<int>(std::floor(position.x)), static_cast<int>(std::floor(position.z)));
    }
    return cells;
  }

  // Must be declared before the map and the tool, whose initializers create objects in this world.
  // Members are initialized in the order of declaration.
  engine::World world;
  engine::Held<engine::Mesh> surface;
  SceneObject& map = *SceneObject::Create("Map");
  InitGridRaycast& tool = *SceneObject::Create("Tool")->Add<InitGridRaycast>();
};

TEST_F(PathGridTest, GridUsesTheTopmostSurfaceOfEachCell) {
  Land({0, 0, 0}, {6, 1, 2}, SimBridge::kGF_Ground);
  Land({0, 0.1f, 0}, {2, 1, 2}, SimBridge::kGF_Water);
  const MapData grid = GridGenerationUtil::GenerateGrid(1, map);
  // The surface is 6 cells wide and the grid adds one on each side. It therefore begins at -4, and
  // the offset is the center of its first cell, -3.5.
  EXPECT_EQ(grid.GridWidth, 8);
  EXPECT_EQ(grid.OffsetX, -3.5f);
  // One digit per cell: 1 has no surface, 2 is ground and 8 is water. The water lies 0.1 higher
  // and covers x from -1 to 1, hence the two 8s in the middle.
  EXPECT_THAT(GridGenerationUtil::GridToHexStringArray(grid, 1),
              ElementsAre("11111111", "12288221", "12288221", "11111111"));
  EXPECT_EQ(GridGenerationUtil::HexStringArrayToGrid(GridGenerationUtil::GridToHexStringArray(grid, 3), 3).GridData,
            grid.GridData);
  EXPECT_EQ(GridGenerationUtil::StringArrayToGrid(GridGenerationUtil::GridToStringArray(grid)).GridData, grid.GridData);

  CombatMap field;
  field.GroundCollection = &map;
  field.CalcBounds();
  EXPECT_EQ(field.EdgeLengthX, 6);

  // One unit of width too many must give an empty grid, not a truncated one.
  Land({0, 0, 0}, {81, 1, 2}, SimBridge::kGF_Ground);
  EXPECT_TRUE(GridGenerationUtil::GenerateGrid(1, map).GridData.empty());
}

TEST_F(PathGridTest, CellsNextToObstaclesBecomeABuffer) {
  MapData grid{.GridWidth = 5, .GridHeight = 4, .Precision = 1, .GridData = std::vector<std::int32_t>(20, 2)};
  // Index 6 is row 1, column 1, as a row has 5 cells. Of its neighbors, only those off the edge of
  // the grid become 128; the ones in row 0 and column 0 keep their 2.
  grid.GridData[6] = 8;
  GridGenerationUtil::CreateBufferNodes(grid);
  EXPECT_EQ(GridGenerationUtil::GridToString(grid), "2 2 2 2 2\n2 8 128 2 2\n2 128 128 2 2\n2 2 2 2 2");
}

TEST_F(PathGridTest, RayEntersCellsInOrder) {
  EXPECT_THAT(Cast({0.5f, 0, 0.5f}, {3, 0, 0}), ElementsAre(std::pair(1, 0), std::pair(2, 0), std::pair(3, 0)));
  // This ray runs exactly through a corner, where the step along z comes first.
  EXPECT_THAT(Cast({0.5f, 0, 0.5f}, {1, 0, 1}), ElementsAre(std::pair(0, 1), std::pair(1, 1)));
  EXPECT_THAT(Cast({1, 0, 0.5f}, {1.5f, 0, 0}), ElementsAre(std::pair(2, 0)))
      << "a point on a border must belong to the next cell";
  // A vertical ray has length but crosses no borders.
  EXPECT_THAT(Cast({0.5f, 5, 0.5f}, {0, 5, 0}), testing::IsEmpty());
}

TEST_F(PathGridTest, SimulationFindsThePathAroundWater) {
  // Ground with a wall of water that is open in the north.
  MapData grid{.GridWidth = 5,
               .GridHeight = 4,
               .OffsetX = 0,
               .OffsetZ = 0,
               .Precision = 1,
               .GridData = std::vector<std::int32_t>(20, 2)};
  // These are the cells of column 2 in rows 0 to 2. Row 3 stays ground and is the only way
  // through.
  for (const std::size_t cell : {2, 7, 12}) grid.GridData[cell] = 8;
  ASSERT_TRUE(GridGenerationUtil::LibrarySimSetMapData(grid));
  SceneObject* start = SceneObject::Create("Start");
  SceneObject* end = SceneObject::Create("End");
  end->SetPosition({4, 0, 0});
  tool.m_startMarker = start;
  tool.m_endMarker = end;
  std::vector<Vec3> path;
  const auto isDry = [&](std::int32_t count) {
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) {
      // Offsets refer to the centers of cells, so column 2 spans 1.5 to 2.5 and the wall ends at
      // 2.5 in z.
      if (path[i].x > 1.5f && path[i].x < 2.5f && path[i].z < 2.5f) return false;
    }
    return true;
  };
  const std::int32_t steps = tool.GetPath(path, /*isSmooth=*/false);
  // The count is of points. Even with diagonal moves, reaching row 3 takes three and returning
  // takes three more, which makes at least 7 points; the straight way would have 5.
  EXPECT_GT(steps, 6);
  EXPECT_TRUE(isDry(steps));
  const std::int32_t turns = tool.GetPath(path, /*isSmooth=*/true);
  EXPECT_GT(turns, 2);
  EXPECT_LT(turns, steps);
  start->Add<PositionMarker>()->pathFlags = {SimBridge::kGF_Ground, SimBridge::kGF_Water};
  EXPECT_EQ(tool.GetPath(path, /*isSmooth=*/true), 2) << "a swimmer must take the straight way through the water";
  // The cell has five neighbors within the grid, but two of them are water.
  EXPECT_EQ(tool.GetNeighbors(0, 1), 3);
  EXPECT_EQ(tool.CreateDebugTextGrid(5, 1), "TestGrid=\n\n2 2 8 2 2 ");
}

}  // namespace
