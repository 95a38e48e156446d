/*
 * Tests the terrain window through what can be found in the scene: which cells have a visible
 * object, and which template it comes from. The fixture builds a continent of jungle and runs the
 * refresh inside the tick, so LookAt moves the camera and returns with the window up to date.
 * Tests then change the camera, the map or the manager's settings, call LookAt again and compare.
 * No camera director is set up here, so the window has its default size of 21 x 20 cells unless a
 * test overrides it.
 */
#include "client/world/render/TerrainChunkManager.h"

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/HexGrid.h"
#include "client/world/render/SceneHelper.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using WorldShared::eHexType;

namespace {

// All jungle, 64 x 64 cells, and a camera that looks straight down on it.
struct TerrainChunkManagerTest : testing::Test, WylCommon::ApparatusForTest {
  TerrainChunkManagerTest() {
    SceneObject::Create("Light")->Add<SceneHelper>();  // no terrain is shown without it
    world.Update();
    // With a worker, the result could arrive after the checks of a test.
    manager.UseThreadedWorker = false;
    camera->Owner().SetLocalRotation(engine::FromEuler({90, 0, 0}));
    manager.Init(continent);
    manager.StartRendering(camera);
    LookAt({30, 30});
  }
  static std::shared_ptr<ClientContinentContext> MakeContinent() {
    constexpr int kSize = 64;
    WorldShared::HexGrid<std::int32_t> jungle(kSize, kSize), tiers(kSize, kSize);
    // The stored type is the same everywhere; the templates that the tests see follow from the
    // number of wooded neighbors.
    for (int r = 0; r < kSize; ++r) std::fill_n(jungle.Row(r), kSize, static_cast<int>(eHexType::Jungle_M));
    WorldShared::ContinentData data;
    data.properties.width = data.properties.height = kSize;
    data.properties.sectorWidth = data.properties.sectorHeight = 16;
    return std::make_shared<ClientContinentContext>(
        "c1", data,
        std::make_unique<ClientContinentCacheCollection>(std::make_shared<WorldShared::HexTypeMap>(std::move(jungle)),
                                                         std::make_shared<WorldShared::TierMap>(std::move(tiers)),
                                                         kSize, kSize));
  }

  void LookAt(HexPos hex) {
    // The camera looks straight down, so the center of its view hits the ground exactly at this
    // hex.
    camera->Owner().SetLocalPosition(HexGrid::HexToWorld(hex) + engine::Vector3(0, 100, 0));
    manager.Cog_UpdateTickMain(cogs, 0);
  }
  // Returns the visible object on a cell, or null.
  static const SceneObject* At(HexPos hex) {
    // Only children of the pool are searched, so the result is null in modes that draw without
    // pooled objects, and also after the pool has been destroyed.
    const SceneObject* pool = engine::World::Instance().Find("TerrainPrefabPool");
    if (!pool) return nullptr;
    for (const auto& object : pool->Children()) {
      const auto* renderer = object->GetInChildren<engine::Renderer>();
      // Skips objects without an enabled renderer, which don't count as visible even if they are
      // at the right position.
      if (renderer && renderer->IsEnabled() && engine::Near(object->Position(), HexGrid::HexToWorld(hex)))
        return object.get();
    }
    return nullptr;
  }

  // The seven types stand for zero to six wooded neighbors. Five and six have templates of their
  // own, so a test can tell from the name whether a hex has lost one neighbor.
  const DataForTest rules{{"WorldToppers.json", R"({
      "211": {"isStatic": true, "prefabs": ["wm_wood_1_pre"]}, "212": {"isStatic": true, "prefabs": ["wm_wood_1_pre"]},
      "213": {"isStatic": true, "prefabs": ["wm_wood_1_pre"]}, "214": {"isStatic": true, "prefabs": ["wm_wood_1_pre"]},
      "215": {"isStatic": true, "prefabs": ["wm_wood_1_pre"]}, "216": {"isStatic": true, "prefabs": ["wm_wood_5_pre"]},
      "217": {"isStatic": true, "prefabs": ["wm_wood_3_pre"]}})"}};
  // The order of these fields matters: the rules come first, the camera needs the world, and the
  // manager comes last, so it is destroyed before everything it uses.
  engine::World world;
  WylCommon::CogManager cogs{*this};
  engine::Camera* camera = SceneObject::Create("Camera")->Add<engine::Camera>();
  const std::shared_ptr<ClientContinentContext> continent = MakeContinent();
  TerrainChunkManager manager;
};

// The window first covers columns 20 to 40. One step east makes it 21 to 41, so {20, 30}
// disappears, {41, 30} appears, and {30, 30}, whose neighbors are the same, must keep its very
// object. At {0, 0}, the window starts at column -10 and reaches beyond the continent.
TEST_F(TerrainChunkManagerTest, WindowFollowsCameraAndReusesObjects) {
  const SceneObject* reusedObject = At({30, 30});
  ASSERT_TRUE(reusedObject);
  EXPECT_TRUE(At({20, 30}));
  EXPECT_FALSE(At({41, 30}));
  LookAt({31, 30});
  EXPECT_EQ(At({30, 30}), reusedObject);
  EXPECT_FALSE(At({20, 30}));
  EXPECT_TRUE(At({41, 30}));
  LookAt({0, 0});
  EXPECT_EQ(At({-2, 0})->Name(), "Hex_V_VVVVVV(Clone)") << "beyond the continent there must be sea";
}

TEST_F(TerrainChunkManagerTest, OccupiedHexesHaveNoJungle) {
  EXPECT_EQ(At({30, 30})->Name(), "wm_wood_3_pre(Clone)") << "a hex with woods on all sides needs this template";
  // Changing the map alone doesn't redraw anything; the manager learns of it through MarkDirty.
  continent->caches().openHexMap.Set({30, 30});
  // Column 50 is outside of the window, which ends at column 40. The camera hasn't moved either,
  // so the next tick starts no refresh.
  manager.MarkDirty({50, 30});
  LookAt({30, 30});
  EXPECT_TRUE(At({30, 30})) << "a change outside the window must not redraw it";
  manager.MarkDirty({30, 30});
  LookAt({30, 30});
  EXPECT_FALSE(At({30, 30}));
  // This hex now has five wooded neighbors instead of six, although its own state is unchanged.
  EXPECT_EQ(At({31, 30})->Name(), "wm_wood_5_pre(Clone)") << "a wood that lost a neighbor must change its template";
}

// The camera stays at the same hex, so the window's origin doesn't change. The terrain can return
// only because starting and enabling mark the window as dirty.
TEST_F(TerrainChunkManagerTest, TerrainReturnsAfterStopAndDisable) {
  manager.StopRendering();
  EXPECT_FALSE(At({30, 30}));
  manager.StartRendering(camera);
  LookAt({30, 30});
  EXPECT_TRUE(At({30, 30})) << "the terrain must return even if the camera has not moved";

  manager.SetIsEnabled(false);
  LookAt({30, 30});
  EXPECT_FALSE(At({30, 30}));
  manager.SetIsEnabled(true);
  LookAt({30, 30});
  EXPECT_TRUE(At({30, 30}));
}

TEST_F(TerrainChunkManagerTest, CombinedMeshesShowSameTerrain) {
  using Mode = TerrainChunkManager::Mode;
  const auto drawnIndices = [] {  // returns the number of indices in all visible meshes
    std::size_t count = 0;
    for (engine::Renderer* renderer : engine::Renderer::All()) {
      // Matches both the parts of pooled templates and the meshes that the drawer combines, so one
      // count serves both modes.
      if (renderer->Owner().Name().starts_with("Mesh") || renderer->Owner().Name().starts_with("CombinedMesh"))
        count += renderer->DrawnMesh()->Indices().size();
    }
    return count;
  };
  const std::size_t usualCount = drawnIndices();
  EXPECT_GT(usualCount, 0u);
  manager.SetMode(Mode::MeshCombine);
  LookAt({30, 30});
  // The combined meshes are not children of the pool, so no object is found although the terrain
  // is drawn.
  EXPECT_FALSE(At({30, 30}));
  EXPECT_EQ(drawnIndices(), usualCount);
  manager.StopRendering();
  EXPECT_LT(drawnIndices(), usualCount);
  manager.StartRendering(camera);
  manager.SetMode(Mode::GameObjects);
  LookAt({30, 30});
  EXPECT_TRUE(At({30, 30}));
  EXPECT_EQ(drawnIndices(), usualCount);
}

// The height is cut to 40. With a width of 39 around column 32, the window starts at column 32 -
// 19 = 13, so it includes {14, 30}; the default width would start at column 22.
TEST_F(TerrainChunkManagerTest, WindowSizeCanBeOverriddenUpToMaximum) {
  manager.OverrideDimensions(39, 1000);
  LookAt({32, 30});
  EXPECT_EQ(manager.ChunkWidth(), 39);
  EXPECT_EQ(manager.ChunkHeight(), TerrainChunkManager::kMaxChunkHeight);
  EXPECT_TRUE(At({14, 30}));
}

}  // namespace
