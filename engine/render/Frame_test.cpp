/*
 * Draws small scenes without a window and checks single pixels and the counters of the last frame.
 * The fixture's camera looks along z and shows 4 x 4 units on 32 x 32 pixels, so one unit covers 8
 * pixels and the origin appears at pixel (16, 16). Tests add objects through the helpers, draw a
 * frame and read its center. Where something is stored or sent to the device once, they draw extra
 * frames first, so that the counters show the steady state.
 */
#include "engine/render/Frame.h"

#include "engine/assets/Resources.h"
#include "engine/core/CountAllocations.h"
#include "engine/render/Blit.h"
#include "engine/render/CommandList.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/DrawTest.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"

namespace engine {
namespace {

const Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1}, kHalfGreen{0, 1, 0, 0.5f};

// An orthographic camera at z = -10 that sees 4 x 4 units around the origin.
struct FrameTest : DrawTest {
  FrameTest() {
    camera->Owner().SetLocalPosition({0, 0, -10});
    camera->isOrthographic = true;
    camera->orthographicSize = 2;
    camera->clear = Camera::Clear::Color;
    camera->background = {0, 0, 0, 1};
  }

  // Makes a new material on each call, even for equal arguments. Objects that are to share a draw
  // call must therefore share the returned pointer.
  Material* MakeMaterial(std::string_view shader, const Color& color) {
    auto* material = MakeAsset<Material>(Shader::Find(shader));
    material->SetColor("_Color", color);
    return material;
  }
  // Returns the renderer, since tests change its settings and reach the object itself through
  // Owner().
  MeshRenderer* Add(Material* material, const Vector3& position, const char* mesh = "Primitives/Cube") {
    SceneObject* object = SceneObject::Create(mesh);
    object->SetLocalPosition(position);
    object->Add<MeshFilter>()->mesh = resources::Load<Mesh>(mesh);
    auto* renderer = object->Add<MeshRenderer>();
    renderer->SetSharedMaterial(material);
    return renderer;
  }
  Pixel DrawAndReadCenter() {
    render::DrawFrame();
    return At(16, 16);
  }

  Camera* camera = SceneObject::Create("Camera")->Add<Camera>();
};

TEST_F(FrameTest, ShowsWhatIsNearest) {
  Add(MakeMaterial("Unlit", kRed), {0, 0, 2});
  // The nearest cube is neither the first nor the last one added, so drawing in the order of
  // creation without a depth test would fail.
  Add(MakeMaterial("Unlit", kBlue), {0, 0, 0});
  Add(MakeMaterial("Unlit", kGreen), {0, 0, 4});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kBlue));
  EXPECT_EQ(At(1, 1), Pixel(0, 0, 0)) << "the background must show beside the cubes";
}

TEST_F(FrameTest, BlendsFromFarToNearAfterOpaqueObjects) {
  Add(MakeMaterial("Blended", kHalfGreen), {0, 0, 0});
  Add(MakeMaterial("Blended", {0, 0, 1, 0.5f}), {0, 0, 2});
  Add(MakeMaterial("Unlit", kRed), {0, 0, 4});
  const Pixel seen = DrawAndReadCenter();
  // Red 255 is halved by the blue cube to (128, 0, 128), then by the green one in front to (64,
  // 128, 64). The wrong order would give (64, 64, 128).
  EXPECT_NEAR(seen.r, 64, 2);
  EXPECT_NEAR(seen.g, 128, 2);
  EXPECT_NEAR(seen.b, 64, 2);

  Material* last = MakeMaterial("Blended", {0, 0, 1, 1});
  // By distance alone, this cube would come before the green one at z = 0, which would then tint
  // it. Drawn last and with an alpha of 1, it covers everything.
  last->SetRenderQueue(3001);
  Add(last, {0, 0, 1});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kBlue)) << "a higher render queue must be drawn later";
}

TEST_F(FrameTest, ObjectsCastShadowsThatAreRedrawnOnlyIfTheyMove) {
  camera->isOrthographic = false;
  auto* sun = SceneObject::Create("Sun")->Add<DirectionalLight>();
  sun->Owner().SetLocalRotation(FromEuler({0, 30, 0}));
  Material* white = MakeMaterial("Lit", {1, 1, 1, 1});
  MeshRenderer* wall = Add(white, {0, 0, 2});
  wall->Owner().SetLocalScale({9, 9, 1});
  // The light moves sideways by tan(30°) = 0.58 per unit of depth. From z = -1.5 to the wall's
  // front at z = 1.5 that makes 1.73, so the shadow lands at x = -1.7 + 1.73 = 0.03.
  MeshRenderer* post = Add(white, {-1.7f, 0, -1.5f});  // to the side, so that its shadow falls into the middle
  const int inTheSun = DrawAndReadCenter().r;
  sun->shadows = DirectionalLight::Shadows::Hard;
  EXPECT_LT(DrawAndReadCenter().r, inTheSun / 2);
  EXPECT_EQ(At(26, 16).r, inTheSun);
  post->castShadows = Renderer::Shadows::Off;
  EXPECT_EQ(DrawAndReadCenter().r, inTheSun);
  post->castShadows = Renderer::Shadows::Only;
  EXPECT_LT(DrawAndReadCenter().r, inTheSun / 2);
  EXPECT_EQ(At(9, 16).r, inTheSun) << "a post that only casts shadows must stay invisible";

  // Nothing has changed since the frame before, so the shadow maps can be reused as they are.
  DrawAndReadCenter();
  EXPECT_EQ(render::LastStatistics().casters, 0) << "the shadows of static objects must not be drawn again";
  post->Owner().SetLocalPosition({-1.7f, 3, -1.5f});
  EXPECT_EQ(DrawAndReadCenter().r, inTheSun) << "the shadow must move along with the post";
  // Draws one more frame after the move. The post still counts as moving then, while the wall's
  // stored shadow is used again.
  DrawAndReadCenter();
  EXPECT_EQ(render::LastStatistics().casters, 2) << "only the post must be drawn again, once into each shadow map";
  post->Owner().SetLocalPosition({-1.7f, 0, -1.5f});
  EXPECT_LT(DrawAndReadCenter().r, inTheSun / 2);
  // The post still casts its shadow; the wall just no longer shows it.
  wall->receiveShadows = false;
  EXPECT_EQ(DrawAndReadCenter().r, inTheSun);
}

TEST_F(FrameTest, WeakDevicesDrawStaticObjectsOnce) {
  QualitySettings::Instance().shadowUpdate = QualitySettings::ShadowUpdate::Static;
  camera->isOrthographic = false;
  Material* red = MakeMaterial("Unlit", kRed);
  MeshRenderer* cube = Add(red, {0, 0, 0});
  // Stands away from the center, so it adds a draw call to each frame without changing the pixel
  // that is read.
  Add(MakeMaterial("Blended", kHalfGreen), {3, 3, 0});
  // The first two frames may still draw the static objects in order to store them. The third must
  // get them from the stored picture.
  DrawAndReadCenter();
  DrawAndReadCenter();
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed));
  EXPECT_EQ(render::LastStatistics().calls, 1) << "only transparent objects must be drawn again";
  // The new cube is behind the red one, so the center must stay red although the static part has
  // changed.
  Add(MakeMaterial("Unlit", kBlue), {0, 0, 2});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed));
  // No object moves here: a changed material value alone must make the stored picture outdated,
  // and in the very next frame.
  red->SetColor("_Color", kGreen);
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kGreen));
  DrawAndReadCenter();
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kGreen));
  cube->Owner().SetLocalPosition({3, 0, 0});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kBlue)) << "a moved cube must leave nothing behind";
  cube->Owner().SetLocalPosition({0, 0, 0});
  DrawAndReadCenter();
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kGreen)) << "a cube that moved back must hide what is behind it";
  // Moving the camera changes the view but no object. The stored picture must not be shown from
  // the old position.
  camera->Owner().SetLocalPosition({3, 0, -10});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(0, 0, 0));
  DrawAndReadCenter();
  camera->background = kRed;
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed)) << "a new background color must show at once";
  // The settings outlive the test, so they must be restored for the tests that follow. The checks
  // above use EXPECT, which continues after a failure, so this line is still reached.
  QualitySettings::Instance() = {};
}

TEST_F(FrameTest, InstancesKeepTheirHouseColors) {
  Material* roof = MakeMaterial("Lit", kBlue);
  roof->enableInstancing = true;
  roof->EnableKeyword("_ENABLE_HOUSE_COLOR");
  const auto add = [&](float x, const Color& owner) {
    PropertyBlock color;
    color.SetColor("_HouseColor", owner);
    Add(roof, {x, 0, 0})->SetPropertyBlock(&color);
  };
  add(-1.5f, kRed);
  add(1.5f, kGreen);
  render::DrawFrame();
  EXPECT_EQ(render::LastStatistics().calls, 1);
  // The brightness depends on the lighting, so this checks only which channels are lit. The cube
  // at x = -1.5 is at pixel (-1.5 + 2) * 8 = 4, the other one at (1.5 + 2) * 8 = 28.
  EXPECT_TRUE(At(4, 16).r > 0 && At(4, 16).g == 0) << testing::PrintToString(At(4, 16));
  EXPECT_TRUE(At(28, 16).g > 0 && At(28, 16).r == 0) << testing::PrintToString(At(28, 16));
}

TEST_F(FrameTest, CommandListsAreDrawnUntilDestroyed) {
  const auto* cube = resources::Load<Mesh>("Primitives/Cube");
  {
    CommandList list;
    list.Draw(const_cast<Mesh*>(cube), MakeMaterial("Unlit", kRed), Matrix(1));
    list.AddTo(*camera, CommandList::When::AfterOpaque);
    // Two frames show that a list stays attached, unlike the calls of render::Draw. The end of the
    // block then destroys it, which must detach it from the camera.
    DrawAndReadCenter();
    EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed));
  }
  EXPECT_EQ(DrawAndReadCenter(), Pixel(0, 0, 0));
}

TEST_F(FrameTest, CountsDrawCallsAndTriangles) {
  Material* many = MakeMaterial("Lit", kRed);
  many->enableInstancing = true;
  for (const float x : {-1.0f, 0.0f, 1.0f}) Add(many, {x, 0, 0});
  Add(MakeMaterial("Unlit", kBlue), {0, 0, 4});
  // The first frame also sends the meshes to the device. The second one is counted, in which just
  // the transforms of the three instances are sent.
  DrawAndReadCenter();
  DrawAndReadCenter();
  const render::DrawStatistics& counts = render::LastStatistics();
  // The three cubes with the shared material take one call and the blue cube another. With 12
  // triangles per cube, the four make 48.
  EXPECT_EQ(counts.calls, 2);
  EXPECT_EQ(counts.instances, 4);
  EXPECT_EQ(counts.triangles, 4 * 12);
  EXPECT_EQ(counts.casters, 0);
  EXPECT_EQ(counts.bytes, 3 * static_cast<std::int64_t>(sizeof(Matrix))) << "the meshes must not be sent again";
  EXPECT_EQ(counts.pixels, 32 * 32);
}

TEST_F(FrameTest, HidesBackFaces) {
  MeshRenderer* plane = Add(MakeMaterial("Unlit", kRed), {0, 0, 0}, "Primitives/Plane");
  plane->Owner().SetLocalRotation(FromEuler({-90, 0, 0}));  // turns its upper side to the camera
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed));
  plane->Owner().SetLocalRotation(FromEuler({90, 0, 0}));
  EXPECT_EQ(DrawAndReadCenter(), Pixel(0, 0, 0));
  plane->Owner().SetLocalRotation(FromEuler({-90, 0, 0}));
  // A negative scale on one axis reverses the winding of the triangles, so the side to cull must
  // be swapped for such objects.
  plane->Owner().SetLocalScale({-1, 1, 1});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed)) << "a mirrored plane must still show its front";
}

TEST_F(FrameTest, CamerasDrawOnlyTheLayersInTheirMask) {
  Add(MakeMaterial("Unlit", kRed), {0, 0, 0})->Owner().SetLayer(layers::Find("Ground"));
  camera->cullingMask = layers::Mask({"Default", "World"});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(0, 0, 0));
  camera->cullingMask |= layers::Mask({"Ground"});
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed));
}

TEST_F(FrameTest, LightsWhatFacesTheSun) {
  auto* sun = SceneObject::Create("Sun")->Add<DirectionalLight>();
  // The sun shines along z, as the camera looks, and so lights the side that is seen. Turned
  // around, it lights the far side.
  sun->Owner().SetLocalRotation(LookRotation({0, 0, 1}));
  MeshRenderer* cube = Add(MakeMaterial("Lit", {0.5f, 0.5f, 0.5f, 1}), {0, 0, 0});
  cube->Owner().SetLocalScale({3, 3, 0.1f});
  const Pixel lit = DrawAndReadCenter();
  sun->Owner().SetLocalRotation(LookRotation({0, 0, -1}));
  const Pixel dark = DrawAndReadCenter();
  EXPECT_GT(lit.r, dark.r + 100);
  EXPECT_GT(dark.r, 30) << "the sky must still light the side away from the sun";
}

TEST_F(FrameTest, DrawsCamerasInTheirOrderOntoScreenAndTextures) {
  Add(MakeMaterial("Unlit", kRed), {0, 0, 0});
  RenderTexture* texture = MakeAsset<RenderTexture>(16, 16, 24);
  auto* first = SceneObject::Create("First")->Add<Camera>();
  // Must come before the lines below, which replace some of the copied values.
  first->CopySettings(*camera);
  // Created later but ordered earlier. If it were drawn second, the screen would show the texture
  // before the cube was in it.
  first->order = -1;
  first->target = texture;
  first->background = {0, 1, 0, 1};

  // The other camera sees only an object that shows the picture of the first one.
  const int other = layers::Find("World");
  Material* material = MakeMaterial("Unlit", {1, 1, 1, 1});
  material->SetTexture("_MainTex", texture);
  Add(material, {0, 0, 0})->Owner().SetLayer(other);
  camera->cullingMask = 1u << other;
  // Keeps the first camera from drawing the object that shows its own target, as a texture must
  // not be read while it is drawn to.
  first->cullingMask = 1u << layers::kDefault;
  // The view is now one unit high, so the textured cube fills the screen. In the texture of 16
  // pixels, the red cube covers 6 to 10, so the center is red and the corner green.
  camera->orthographicSize = 0.5f;
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kRed));
  EXPECT_EQ(At(2, 2), Pixel(kGreen));
}

TEST_F(FrameTest, DrawCallsLastForOneFrame) {
  Material* material = MakeMaterial("Unlit", kRed);
  PropertyBlock green;
  green.SetColor("_Color", kGreen);
  render::Draw({.mesh = resources::Load<Mesh>("Primitives/Cube"), .material = material, .values = &green});
  // Changed after the call, so a green pixel proves that Draw has copied the values.
  green.SetColor("_Color", kBlue);
  EXPECT_EQ(DrawAndReadCenter(), Pixel(kGreen));
  EXPECT_EQ(DrawAndReadCenter(), Pixel(0, 0, 0));
}

// With `enableInstancing`, all objects of the same mesh and material are drawn in one call.
TEST_F(FrameTest, InstancesLookLikeSingleObjects) {
  const auto drawObjects = [&](bool inOneCall) {
    Material* red = MakeMaterial("Lit", kRed);
    red->enableInstancing = inOneCall;
    std::vector<SceneObject*> objects;
    for (const float x : {-1.5f, -0.5f, 0.5f, 1.5f}) {
      objects.push_back(&Add(red, {x, x, 0})->Owner());
      // A mirrored object needs the other side culled, and the second object also has its own
      // property block. Instancing must respect both differences.
      objects.back()->SetLocalScale({x < 0 ? -0.5f : 0.5f, 0.5f, 0.5f});  // two are mirrored
    }
    PropertyBlock green;
    green.SetColor("_Color", kGreen);
    objects[1]->Get<MeshRenderer>()->SetPropertyBlock(&green);
    render::DrawFrame();
    std::vector<Pixel> pixels;
    for (int y = 0; y < 32; ++y) {
      for (int x = 0; x < 32; ++x) pixels.push_back(At(x, y));
    }
    // Destroys the objects at once, so that the second picture does not contain those of the
    // first.
    for (SceneObject* object : objects) DestroyNow(object);
    return pixels;
  };
  SceneObject::Create("Sun")->Add<DirectionalLight>();
  const std::vector<Pixel> single = drawObjects(false);
  // Makes sure that the comparison is not between two empty pictures. Pixel (4, 4) shows the first
  // object at (-1.5, -1.5), and pixel (12, 12) the green one at (-0.5, -0.5).
  EXPECT_GT(single[4 * 32 + 4].r, 0);
  EXPECT_GT(single[12 * 32 + 12].g, 0);
  EXPECT_EQ(drawObjects(true), single);
}

TEST_F(FrameTest, AllocatesNothingInSteadyFrames) {
  Material* material = MakeMaterial("Blended", kRed);
  for (int i = 0; i < 20; ++i) Add(material, {0, 0, i});
  const render::DrawCall call = {.mesh = resources::Load<Mesh>("Primitives/Cube"), .material = material};
  const auto draw = [&] {
    for (int i = 0; i < 5; ++i) {
      render::Draw(call);
      render::DrawFrame();
    }
  };
  device.reset();  // the driver's own allocations do not count
  // Lets the reused containers grow to their final size, so that the counted run finds enough
  // room.
  draw();
  EXPECT_EQ(CountAllocations(draw), 0);
}

}  // namespace
}  // namespace engine
