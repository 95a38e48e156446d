/*
 * Tests the scenery components by building small scenes in code and checking what gets drawn. Many
 * tests measure triangles or draw calls, add a component, run the world's updates and measure
 * again: the picture must cost the same triangles, while fewer renderers or calls remain. Others
 * read pixels, or check results without drawing. Tests on SceneryTest share its camera, cube mesh
 * and materials; some of the others create a world of their own, which must exist before their
 * objects.
 */
#include <gmock/gmock.h>

#include <cstdio>

#include "client/ui/view/Dispatcher.h"
#include "client/world/render/CameraLOD.h"
#include "client/world/render/scenery/ClutterRenderer2.h"
#include "client/world/render/scenery/CollectCommandBuffers.h"
#include "client/world/render/scenery/MeshTriangleSorter.h"
#include "client/world/render/scenery/QuadTree.h"
#include "client/world/render/scenery/QuillwaveDecalManager.h"
#include "client/world/render/scenery/QuillwaveMeshCombiner.h"
#include "client/world/render/scenery/sceneCustomCulling.h"
#include "client/world/render/scenery/SceneryParts.h"
#include "client/world/render/scenery/StaticBatcher.h"
#include "client/world/render/scenery/TerrainRenderer.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Random.h"
#include "engine/render/DrawTest.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Shapes.h"

namespace {

using engine::Camera;
using engine::Held;
using engine::Material;
using engine::Mesh;
using engine::MeshRenderer;
using engine::SceneObject;
using engine::Vector3;

// The members are initialized before the constructor's body runs, so the camera already exists
// when the first frame is drawn.
struct SceneryTest : engine::DrawTest {
  SceneryTest() { engine::render::DrawFrame(); }  // flushes draw calls that previous tests have queued

  static Camera* AddCamera() {
    auto* camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Owner().tag = "MainCamera";
    camera->Owner().SetLocalPosition({0, 0, -10});
    return camera;
  }

  // The cubes share one mesh. Its sides are 1 long, so a cube reaches 0.5 from its position, and
  // it has 12 triangles; several expected numbers below rest on this.
  SceneObject* Cube(const Vector3& position, const Held<Material>& material, SceneObject* parent) const {
    SceneObject* object = SceneObject::Create("Cube", parent);
    object->SetLocalPosition(position);
    object->Add<engine::MeshFilter>()->mesh = cube;
    object->Add<MeshRenderer>()->SetSharedMaterial(material);
    return object;
  }
  // Draws a new frame first, so that the count fits the scene as it is now. Calls does the same.
  static std::int64_t Triangles() {
    engine::render::DrawFrame();
    return engine::render::LastStatistics().triangles;
  }
  static std::int64_t Calls() {
    engine::render::DrawFrame();
    return engine::render::LastStatistics().calls;
  }
  // Counts enabled renderers, but not those on inactive objects. The tree top test relies on this,
  // since combining switches objects off and leaves their renderers alone.
  static std::size_t Drawn(const SceneObject& below) {
    std::vector<MeshRenderer*> found;
    below.GetAllInChildren(found);
    return static_cast<std::size_t>(std::ranges::count_if(found, &MeshRenderer::IsEnabled));
  }
  static Held<Mesh> MakeCube() {
    auto* mesh = engine::MakeAsset<Mesh>();
    engine::shapes::MakeCube(*mesh);
    return mesh;
  }
  static Held<Material> Paint(const char* shader = "Lit") {
    return engine::MakeAsset<Material>(engine::Shader::Find(shader));
  }

  Camera* camera = AddCamera();
  Held<Mesh> cube = MakeCube();
  // No color is set on these two, whatever their names say. What matters is that they are separate
  // materials with the same shader.
  Held<Material> red = Paint();
  Held<Material> blue = Paint();
};

TEST_F(SceneryTest, BatchLooksLikeItsPartsAndLeavesOutUnsuitableObjects) {
  SceneObject* scenery = SceneObject::Create("Scenery");
  // The first cube gets the other material, so the batch has to cope with two materials.
  for (const float x : {0.0f, 1.5f, 3.0f}) Cube({x, 0, 0}, x == 0 ? blue : red, scenery);
  SceneObject* outsideCube = Cube({-2, 0, 0}, red, scenery);
  SceneObject* oddCube = Cube({1, 2, 0}, red, scenery);
  oddCube->Get<MeshRenderer>()->SetSharedMaterials({red, blue});
  const std::int64_t before = Triangles();
  const std::int64_t calls = Calls();
  scenery->Add<StaticBatcher>();
  world.Update();
  EXPECT_EQ(Triangles(), before);
  // The two red cubes at 1.5 and 3 now share one call. The blue one still needs its own because of
  // its material.
  EXPECT_EQ(Calls(), calls - 1);
  // The batch is a separate object outside `scenery`, so just the two unsuitable cubes are counted
  // here.
  EXPECT_EQ(Drawn(*scenery), 2u);
  EXPECT_TRUE(outsideCube->Get<MeshRenderer>()->IsEnabled());
  EXPECT_TRUE(oddCube->Get<MeshRenderer>()->IsEnabled());
  ASSERT_TRUE(world.Find("Batched (Scenery)/Chunk 0x0"));
}

TEST_F(SceneryTest, DistantObjectsGetSimplerShaders) {
  SceneObject* scenery = SceneObject::Create("Scenery");
  SceneObject* nearObject = SceneObject::Create("Near", scenery);
  SceneObject* farObject = SceneObject::Create("Far", scenery);
  for (const float x : {-1.0f, 1.0f}) {
    Cube({x, 0, 0}, red, nearObject);
    // The camera is at z = -10, which puts these cubes 710 away and the near ones 10 away.
    Cube({x, 0, 700}, red, farObject);
  }
  auto* culling = scenery->Add<sceneCustomCulling>();
  culling->m_EnableCombining = true;
  world.Update();
  // The second run follows InitGroup, and shows that building the groups again gives the same
  // result.
  for (int run = 0; run < 2; ++run) {
    world.LateUpdate();
    EXPECT_EQ(Calls(), 2) << "each group must take one draw call";
    const auto* nearPaint = nearObject->GetInChildren<MeshRenderer>()->SharedMaterial();
    const Material* farPaint = nullptr;
    // Combining leaves some of the renderers disabled, so the material must come from one that is
    // still enabled.
    for (const auto& child : farObject->Children()) {
      if (child->Get<MeshRenderer>()->IsEnabled()) farPaint = child->Get<MeshRenderer>()->SharedMaterial();
    }
    ASSERT_TRUE(farPaint);
    EXPECT_FALSE(nearPaint->IsKeywordEnabled("_SHADERQUALITY_MINIMAL"));
    EXPECT_TRUE(farPaint->IsKeywordEnabled("_SHADERQUALITY_MINIMAL")) << "far objects must have the simplest shader";
    culling->InitGroup();
  }
  engine::DestroyNow(culling);
  EXPECT_EQ(Drawn(*scenery), 4u);
  // Compares pointers: the cube must have its original material back, not a copy with different
  // keywords.
  EXPECT_EQ(farObject->Child(0)->Get<MeshRenderer>()->SharedMaterial(), red.Get());
}

TEST_F(SceneryTest, CommandListRestoresOnlyWhatItReplaced) {
  SceneObject* scenery = SceneObject::Create("Scenery");
  for (const float x : {-1.5f, 0.0f, 1.5f}) Cube({x, 0, 0}, red, scenery);
  // Disabled before the component exists, so the component must neither draw this cube nor enable
  // it later.
  scenery->Child(0)->Get<MeshRenderer>()->SetEnabled(false);
  const std::int64_t before = Triangles();
  auto* list = scenery->Add<CollectCommandBuffers>();
  world.Update();
  // The renderers are off, yet the triangles stay the same, so the draw list must have taken over.
  EXPECT_EQ(Drawn(*scenery), 0u);
  EXPECT_EQ(Triangles(), before);
  engine::DestroyNow(&camera->Owner());
  camera = AddCamera();
  world.Update();
  EXPECT_EQ(Triangles(), before) << "another camera must take over the draw list";
  list->SetEnabled(false);
  // Two and not three, because the first cube was already off before the list was made.
  EXPECT_EQ(Drawn(*scenery), 2u);
  EXPECT_EQ(Triangles(), before);
}

TEST_F(SceneryTest, CombiningKeepsDisabledRenderersOff) {
  SceneObject* scenery = SceneObject::Create("Scenery");
  for (const float x : {-1.5f, 0.0f, 1.5f}) Cube({x, 0, 0}, red, scenery);
  scenery->Child(0)->Get<MeshRenderer>()->SetEnabled(false);
  // Two visible cubes make 24 triangles. If the disabled one slipped into the combined mesh, there
  // would be 36.
  const std::int64_t before = Triangles();
  auto* culling = scenery->Add<sceneCustomCulling>();
  culling->m_EnableCombining = true;
  world.Update();
  EXPECT_EQ(Triangles(), before);
  engine::DestroyNow(culling);
  // Destroying the component brings the separate renderers back, and the disabled cube must stay
  // hidden then too.
  EXPECT_EQ(Triangles(), before);
}

TEST_F(SceneryTest, GrassIsSeenToTheEdgeOfItsPatch) {
  auto* grass = SceneObject::Create("Grass")->Add<ClutterRenderer2>();
  auto& clutter = grass->Collection.emplace_back().Infos.emplace_back();
  clutter.Mesh = cube;
  clutter.Density = 200;
  grass->Material = red;
  camera->Owner().SetLocalPosition({90, 1, 30});  // sees the end of one patch and the beginning of the next
  camera->farClip = grass->FadeEndDist;
  // A turn of 90 degrees around y makes the camera look along x, from x = 90 across the border
  // between the patches.
  camera->Owner().SetLocalRotation(engine::FromEuler({0, 90, 0}));
  world.Update();
  world.LateUpdate();
  // Two patches with 200 cubes of 12 triangles each make 4800.
  EXPECT_EQ(Triangles(), 2 * 200 * 12);
}

TEST_F(SceneryTest, DecalsAreRenderedAgainOnlyAfterChanges) {
  auto* manager = SceneObject::Create("Shades")->Add<QuillwaveDecalManager>();
  SceneObject* shade = SceneObject::Create("Shade", &manager->Owner());
  shade->SetLocalPosition({25, 0, 75});
  shade->SetLocalScale(Vector3(20));
  auto* decal = Cube({0, 0, 0}, red, shade)->Add<QuillwaveDecal>();
  // The decal drives its own object. That object has a renderer, so QuillwaveDecal::OnStart leaves
  // the component enabled.
  decal->DecalGameObject = &decal->Owner();
  auto& layer = manager->Layer(QuillwaveDecalManager::UpdateLayer::Static);
  // Reads from the layer's texture instead of the screen. The update and the frame come first, so
  // that a pending change has been rendered by then.
  const auto redAt = [&](int x, int y) {
    world.LateUpdate();
    engine::render::DrawFrame();
    engine::RenderTexture::SetActive(layer.RT.Get());
    return At(x, y).r;
  };
  world.Update();
  // The checked pixels follow from 256 pixels for 100 units: x = 25 falls on pixel 64, and 75
  // falls on 192. A value of 255 is the empty background, and a decal makes it darker.
  EXPECT_LT(redAt(64, 192), 200);
  EXPECT_EQ(redAt(192, 192), 255);
  shade->SetLocalPosition({75, 0, 75});
  // Moving the object isn't enough for the static layer: its picture stays the same until
  // UpdateDecal is called.
  EXPECT_EQ(redAt(192, 192), 255);
  manager->UpdateDecal(*decal);
  EXPECT_LT(redAt(192, 192), 200);
  layer.RemoveDecal(*decal);
  // Removing a decal must render the layer again without a further call.
  EXPECT_EQ(redAt(192, 192), 255);
}

TEST_F(SceneryTest, OnlyCompleteTreeTopsAreCombined) {
  const Held<Material> paint = Paint("Quillwave/World/WorldMapTehlani");
  SceneObject* top = SceneObject::Create("Top");
  // The names mix upper and lower case on purpose, and "dirt_" is still missing, so the first call
  // below must change nothing.
  for (const char* part : {"tree_lod_0", "tree_LOD_1", "fog_a"}) SceneObject::Create(part, top);
  for (const float x : {1.0f, 3.0f}) Cube({x, 0, 0}, paint, top->Child(0));
  QuillwaveMeshCombiner::CollectAndProcessTreeTops(*top);
  EXPECT_EQ(Drawn(*top), 2u);
  SceneObject::Create("dirt_a", top);
  // Measured after the failed attempt, while both cubes still have their own meshes.
  const std::int64_t before = Triangles();
  QuillwaveMeshCombiner::CollectAndProcessTreeTops(*top);
  EXPECT_EQ(Drawn(*top), 1u);
  EXPECT_EQ(Triangles(), before);
  // The merged mesh sits on the first cube's object at x = 1. The second cube lies 2 further along
  // and reaches 0.5 beyond its center: 1 + 2 + 0.5 = 3.5. Without the transform of each piece the
  // result would be 1.5.
  EXPECT_EQ(top->GetInChildren<MeshRenderer>()->WorldBounds().Max().x, 3.5f);
}

TEST_F(SceneryTest, GroundCellsBlendWithNeighborsAndShareTiles) {
  auto* ground = SceneObject::Create("Ground")->Add<TerrainRenderer>();
  // The letters in `rows` select the types in order: 'A' is the red one and 'B' the blue one.
  ground->TerrainTypes = {{{1, 0, 0}, {}, {}}, {{0, 0, 1}, {}, {}}};
  ground->rows = {"AAA", "AAA", "AAA"};
  ground->Owner().Add<MeshRenderer>()->SetSharedMaterial(red);
  world.Update();
  world.LateUpdate();
  EXPECT_EQ(ground->TotalIndecies(), 1);
  ground->SetCellTexture(1, 1, 'B');
  // A key starts with the cell's own type and then names three neighbors toward higher x and y.
  // For cell (0, 0) just the diagonal neighbor (1, 1) is a 'B', and it takes the second place.
  EXPECT_EQ(ground->GetKey(0, 0), "ABAA");
  EXPECT_EQ(ground->GetKey(2, 2), "AAAA") << "beyond its edge the ground must continue";
  world.LateUpdate();
  // The changed cell appears in the keys of (0, 0), (1, 0), (0, 1) and (1, 1), each time in a
  // different place. That makes four new tiles beside "AAAA".
  EXPECT_EQ(ground->TotalIndecies(), 5);
  const auto& atlas = *ground->Owner().Get<MeshRenderer>()->SharedMaterial()->GetTexture("_MainTex");
  // A tile is 128 pixels wide. The first is plain red, and the second, which starts at x = 128,
  // belongs to cell (0, 0) with the key "ABAA".
  EXPECT_EQ(atlas.GetPicture().At(64, 64), engine::Pixel(255, 0, 0));
  EXPECT_EQ(atlas.GetPicture().At(128 + 8, 8), engine::Pixel(255, 0, 0)) << "the cell's own corner must be red";
  EXPECT_EQ(atlas.GetPicture().At(128 + 120, 120), engine::Pixel(0, 0, 255)) << "the neighbor's corner must be blue";
}

TEST_F(SceneryTest, TexturesVaryAndFullAtlasKeepsRoomForEachType) {
  const auto plainTexture = [](const engine::Color& color) {
    auto* texture = engine::MakeAsset<engine::Texture>(1, 1);
    texture->SetPixel(0, 0, color);
    texture->Apply();
    return texture;
  };
  auto* ground = SceneObject::Create("Ground")->Add<TerrainRenderer>();
  ground->TerrainTypes.assign(6, {{1, 0, 0}, {}, {}});
  ground->TerrainTypes[0].Textures = {plainTexture({1, 0, 0}), plainTexture({0, 1, 0})};
  ground->TerrainTypes[5].color = {0, 0, 1};
  ground->rows.assign(24, std::string(24, 'A'));
  ground->Owner().Add<MeshRenderer>()->SetSharedMaterial(red);
  world.Update();
  world.LateUpdate();
  // The whole ground has the key "AAAA", but its type has two textures, and each variant needs a
  // tile.
  EXPECT_EQ(ground->TotalIndecies(), 2);
  // Random types in 552 cells ask for far more different tiles than the atlas can hold: 2048 / 128
  // = 16 in each direction, or 256 in all.
  for (int i = 0; i < 23 * 24; ++i)
    ground->SetCellTexture(i % 24, i / 24, static_cast<char>('A' + engine::random::Range(0, 5)));
  // The type 'F' fills the last row, after the cells that can already use up the atlas.
  for (int x = 0; x < 24; ++x) ground->SetCellTexture(x, 23, 'F');
  const engine::LogForTest log;
  world.LateUpdate();
  EXPECT_GT(ground->TotalIndecies(), 250);
  EXPECT_LE(ground->TotalIndecies(), 256);
  // The last vertex belongs to the last cell, which has type 'F'. Its texture coordinate times the
  // atlas size of 2048 gives a corner of the tile in pixels, and the offset of 50 below leads from
  // that corner into the tile.
  const engine::Vector2 tile = ground->Owner().Get<engine::MeshFilter>()->mesh->Uv().back() * 2048.0f;
  const auto& atlas = *ground->Owner().Get<MeshRenderer>()->SharedMaterial()->GetTexture("_MainTex");
  EXPECT_EQ(atlas.GetPicture().At(static_cast<int>(tile.x) - 50, static_cast<int>(tile.y) + 50),
            engine::Pixel(0, 0, 255));
}

TEST(QuadTreeTest, FindsVisibleLeavesWithoutTestingEach) {
  using ClutterRendererUtils::QuadTree;
  using ClutterRendererUtils::QuadTreeLeaf;
  const engine::World world;
  auto* camera = SceneObject::Create("Camera")->Add<Camera>();
  camera->Owner().SetLocalPosition({500, 120, 300});
  camera->Owner().SetLocalRotation(engine::FromEuler({45, 0, 0}));
  camera->farClip = 400;
  QuadTree tree({0, 0, 1000, 1000});
  std::vector<QuadTreeLeaf> leaves;
  for (int i = 0; i < 10'000; ++i) {
    leaves.emplace_back(Vector3(engine::random::Range(0.0f, 1000.0f), 1, engine::random::Range(0.0f, 1000.0f)));
  }
  leaves.emplace_back(Vector3(-5, 1, 3));  // outside of the tree
  // The leaves are added after the vector is complete. The tree hands out pointers to leaves, and
  // a growing vector would move them.
  for (QuadTreeLeaf& leaf : leaves) tree.AddNode(leaf);
  std::vector<QuadTreeLeaf*> all;
  const engine::Frustum seen(*camera);
  // Without the test of children, leaves outside the view must be returned as well.
  tree.GetLeaves(all, seen, /*bTestChildren=*/false);
  EXPECT_EQ(all.size(), leaves.size()) << "no leaf may be lost, not even one outside the tree";

  const Held<Material> none;
  // Render does the search whose counts DebugReport gives below.
  tree.Render(*camera, 400, {&none, 1}, /*bTestChildren=*/true);
  int checks = 0, visible = 0;
  // The total is skipped with %*d. If the report's wording changed, both counts would stay 0 and
  // the comparison with `inSight` would fail.
  std::sscanf(tree.DebugReport().c_str(), "Total Leafs: %*d Containment Checks: %d Visible Leafs: %d", &checks,
              &visible);
  // Tests the leaves one by one, as the reference for the tree's result.
  const auto inSight = std::ranges::count_if(leaves, [&](const auto& leaf) { return seen.Sees(leaf.Position, 0); });
  EXPECT_GE(visible, inSight);
  // The tree may include leaves just outside the view, but fewer than there are in sight.
  EXPECT_LT(visible, inSight * 2);
  EXPECT_GT(inSight, 300);
  // 700 checks cost as much as testing 2800 leaves, against 10,001 without the tree.
  EXPECT_LT(checks, 700) << "there must be few containment checks, as each takes as long as testing 4 leaves";
}

TEST(MeshTriangleSorterTest, FarTrianglesComeFirst) {
  Mesh mesh;
  mesh.SetVertices(
      std::array{Vector3(0), Vector3(0, 0, 1), Vector3(1, 0, 0), Vector3(0, 5, 0), Vector3(0, 5, 1), Vector3(1, 5, 0)});
  mesh.SetTriangles(std::array<std::uint32_t, 6>{4, 5, 3, 0, 1, 2});
  // Seen from y = 1000, the triangle at y = 0 is farther away than the one at y = 5, so it moves
  // to the front. The order within a triangle must stay 4, 5, 3, because it decides which side
  // faces the viewer.
  MeshTriangleSorter::TriangleSort(mesh, 0, {0, 1000, 0});
  EXPECT_THAT(mesh.Triangles(), testing::ElementsAre(0, 1, 2, 4, 5, 3));
}

TEST(CameraLODTest, OnlyFocusedObjectIsShownInDetail) {
  engine::World world;
  std::vector<NearFarLOD*> things;
  for (const char* name : {"Hunter", "Prey"}) {
    SceneObject* object = SceneObject::Create(name);
    // The object stays inactive until both levels are set, so that the component doesn't become
    // active without them.
    object->SetActive(false);
    auto* thing = object->Add<NearFarLOD>();
    thing->NearLOD = SceneObject::Create("Near", object);
    thing->FarLOD = SceneObject::Create("Far", object);
    object->SetActive(true);
    things.push_back(thing);
  }
  const auto shownLods = [&] {
    std::string near;
    for (const NearFarLOD* thing : things) near += thing->NearLOD->IsActive() ? "near " : "far ";
    return near;
  };
  using ReactiveViewLayer::Dispatcher;
  // The result isn't used. The call comes before the first dispatch so that the store is there to
  // receive it.
  RegionCameraStore::Instance();
  Dispatcher::Dispatch(SetRegionCameraMode{RegionCameraMode::ZoomedOut, 0});
  EXPECT_EQ(shownLods(), "far far ");
  Dispatcher::Dispatch(SetRegionCameraMode{RegionCameraMode::ZoomedIn, things.back()->Owner().InstanceId()});
  EXPECT_EQ(shownLods(), "far near ");
  // The first object has the focus here, but without zooming in it must still be shown in its far
  // form.
  Dispatcher::Dispatch(SetRegionCameraMode{RegionCameraMode::ZoomedOut, things.front()->Owner().InstanceId()});
  EXPECT_EQ(shownLods(), "far far ");
}

TEST(CameraLODTest, TargetPopsUpAndShrinksAwayWithZoom) {
  engine::World world;
  SceneObject* sign = SceneObject::Create("Sign");
  sign->SetLocalScale(Vector3(2));
  auto* visibility = SceneObject::Create("Zoom")->Add<ZoomLevelVisibility>();
  visibility->target = sign;
  visibility->cooldown = 1;
  world.Update();
  // The arguments are the zoom and the time in seconds. The sign belongs to a zoom of 0.9, and
  // 0.95 is not enough to show it.
  visibility->Show(0.95f, 10);
  EXPECT_FALSE(sign->IsActive());
  visibility->Show(0.9f, 11);
  visibility->Show(0.9f, 11.1f);
  EXPECT_TRUE(sign->IsActive());
  // The sign pops up larger than its own scale, at 6.8 instead of 2, and then settles.
  EXPECT_FLOAT_EQ(sign->LocalScale().x, 2 * 3.4f);
  // The time stands still during these calls, so the animation advances with each call and not
  // with the time.
  for (int i = 0; i < 50; ++i) visibility->Show(0.9f, 12);
  EXPECT_EQ(sign->LocalScale(), Vector3(2));
  visibility->Show(1, 13);
  // Hiding was first asked for at 13, so a cooldown of 1 lasts until 14.
  visibility->Show(1, 13.9f);
  EXPECT_EQ(sign->LocalScale(), Vector3(2)) << "the sign must stay until its cooldown is over";
  // After 30 steps the sign must still be there, and the two steps below must finish the
  // shrinking.
  for (int i = 0; i < 30; ++i) visibility->Show(1, 14.1f);
  EXPECT_TRUE(sign->IsActive());
  for (int i = 0; i < 2; ++i) visibility->Show(1, 14.2f);
  EXPECT_FALSE(sign->IsActive());
}

TEST_F(SceneryTest, SwitchesBetweenDetailedAndFastGround) {
  SceneObject* town = SceneObject::Create("Town");
  auto* ground = town->Add<TerrainToggleMaterialManager>();
  ground->PrettyTerrain = SceneObject::Create("Pretty", town);
  ground->FastTerrain = Cube({0, 0, 0}, red, town);
  ground->Mesh = ground->FastTerrain->Get<MeshRenderer>();
  red->SetName("red");
  blue->SetName("blue");
  ground->Materials = {red, blue};
  const auto lookInMode = [&](int mode) {
    ground->SetTerrainMode(mode);
    return (ground->PrettyTerrain->IsActive() ? "pretty " : "fast ") + ground->Mesh->SharedMaterial()->Name();
  };
  EXPECT_EQ(lookInMode(1), "fast blue");
  // Mode 2 also resets the fast ground to material 0, which is why the name changes from blue to
  // red.
  EXPECT_EQ(lookInMode(2), "pretty red");
  EXPECT_EQ(lookInMode(3), "pretty red") << "an unknown mode must change nothing";
  EXPECT_EQ(lookInMode(0), "fast red");

  auto* woods = town->Add<WorldMapTreePermutations>();
  Cube({1, 0, 0}, blue, town);
  // The second run must add nothing, as materials with the names "red" and "blue" are already
  // known.
  for (int i = 0; i < 2; ++i) woods->GatherTrees();
  EXPECT_EQ(woods->treeMaterials.size(), 2u);
}

TEST(SceneryPartsTest, ShadowGrowsWithHeightOfFlyingObject) {
  UnitShadowComponent shade;
  // The component needs no object, since ScaleAt reads nothing but its fields. The heights are the
  // ground and 0.2 + 2, where the default shadow has half its limit.
  EXPECT_NEAR(shade.ScaleAt(0), 1 / 3.0f, 1e-4f);
  EXPECT_NEAR(shade.ScaleAt(2.2f), 0.5f, 1e-4f);
}

}  // namespace
