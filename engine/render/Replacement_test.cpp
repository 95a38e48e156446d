/*
 * Draws a green opaque cube behind a white transparent one, and compares the center pixel before,
 * during and after the use of a replacement shader.
 */
#include "engine/render/Replacement.h"

#include "engine/render/DrawTest.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/render/SceneSettings.h"
#include "engine/render/Shapes.h"

namespace engine {
namespace {

struct ReplacementTest : DrawTest {
  // Returns the material so that a test can change the green that each cube starts with.
  static Material* Show(const char* shader, const Vector3& position) {
    SceneObject* object = SceneObject::Create("Cube");
    object->SetLocalPosition(position);
    Mesh* mesh = MakeAsset<Mesh>();
    shapes::MakeCube(*mesh);
    object->Add<MeshFilter>()->mesh = mesh;
    auto* renderer = object->Add<MeshRenderer>();
    renderer->SetSharedMaterial(MakeAsset<Material>(Shader::Find(shader)));
    renderer->SharedMaterial()->SetColor("_Color", {0, 1, 0, 1});
    return renderer->SharedMaterial();
  }
};

// Tools must see the colors of objects even in the dark and behind transparent objects.
TEST_F(ReplacementTest, OpaqueObjectsAreDrawnWithOneShader) {
  auto* camera = SceneObject::Create("Camera")->Add<Camera>();
  camera->clear = Camera::Clear::Color;
  camera->background = {0, 0, 0, 1};
  Show("Lit", {0, 0, 1.5f});
  Show("Blended", {0, 0, 1})->SetColor("_Color", {1, 1, 1, 1});
  // Without ambient light or a lamp, green can only come from the unlit replacement.
  SceneSettings::Instance().ambientLight = {0, 0, 0};
  // Null makes the screen active, so that At reads the frame just drawn.
  const auto drawAndReadCenter = [&] {
    render::DrawNextFrameToScreen();
    render::DrawFrame();
    RenderTexture::SetActive(nullptr);
    return At(16, 16);
  };
  EXPECT_EQ(drawAndReadCenter(), Pixel(255, 255, 255, 255));
  render::SetReplacementShader(*camera, Shader::Find("Unlit"));
  // Green shows both effects: the white cube is left out, and the shader reads the rear cube's own
  // _Color.
  EXPECT_EQ(drawAndReadCenter(), Pixel(0, 255, 0, 255));
  render::SetReplacementShader(*camera, nullptr);
  EXPECT_EQ(drawAndReadCenter(), Pixel(255, 255, 255, 255));
}

}  // namespace
}  // namespace engine
