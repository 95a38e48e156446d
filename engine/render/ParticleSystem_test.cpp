/*
 * Renders particles and lines through a camera ten units in front of the origin, then checks
 * pixels of the picture or the mesh that the component made. The particle tests start from a
 * single square that stands still and change what they need; time passes through Simulate.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawTest.h"
#include "engine/render/LineRenderer.h"

namespace engine {
namespace {

struct ParticlesTest : DrawTest {
  ParticlesTest() {
    auto* camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Owner().SetLocalPosition({0, 0, -10});
    material->SetShader(Shader::Find("Particles"));
  }

  // A white square that fills the middle of the picture.
  ParticleSystem* MakeSpark() {
    auto* spark = SceneObject::Create("Spark")->Add<ParticleSystem>();
    spark->SetSharedMaterial(material);
    spark->bursts = {{0, 1}};
    spark->speed = Vector2(0);
    spark->size = Vector2(4);
    spark->colors = {{1, 1, 1, 1}};
    return spark;
  }

  Material* material = MakeAsset<Material>();
};

TEST_F(ParticlesTest, FaceTheCameraAndVanishAfterTheirLifetime) {
  ParticleSystem* spark = MakeSpark();
  // Turned by 90 degrees, a square that followed its object's rotation would be seen edge-on and
  // miss the middle pixel.
  spark->Owner().SetLocalRotation(FromEuler({0, 90, 0}));
  spark->Play();
  spark->Simulate(0.1f);
  render::DrawFrame();
  EXPECT_EQ(At(16, 16).r, 255);
  EXPECT_LT(At(1, 1).r, 255);
  spark->Simulate(1.2f);
  EXPECT_FALSE(spark->IsAlive());
  EXPECT_EQ(spark->DrawnMesh(), nullptr);
}

TEST_F(ParticlesTest, ComeInBurstsAndAtARate) {
  ParticleSystem* rain = MakeSpark();
  rain->bursts = {{0, 3}, {0.5f, 5}};
  rain->rate = 10;
  rain->lifetime = Vector2(9);
  const auto count = [&] { return rain->DrawnMesh()->Vertices().size() / 4; };
  rain->Simulate(0.45f);
  // 0.45 s at 10 per second make 4.5 particles, of which 4 whole ones exist.
  EXPECT_EQ(count(), 3u + 4);
  rain->Simulate(5);
  EXPECT_EQ(count(), 8u + 10) << "no particle may appear after the system's duration";
  rain->loop = true;
  rain->Simulate(2.05f);
  // Bursts at 0, 1 and 2 s give 9, those at 0.5 and 1.5 s give 10, and the rate gives 20 of 20.5.
  EXPECT_EQ(count(), 3 * 3u + 2 * 5 + 20);
  rain->maxParticles = 12;
  rain->Simulate(5);
  EXPECT_EQ(count(), 12u);
}

TEST_F(ParticlesTest, LinesHaveTheirWidthInEveryDirection) {
  auto* line = SceneObject::Create("Line")->Add<LineRenderer>();
  line->SetSharedMaterial(material);
  line->startWidth = line->endWidth = 3;
  // A line widened along one fixed axis would become invisible when it runs along that axis, hence
  // the three directions.
  for (const Vector3 end : {Vector3(8, 0, 0), Vector3(0, 8, 0), Vector3(5, 5, 0)}) {
    line->SetPositions({-end, end});
    render::DrawFrame();
    EXPECT_EQ(At(16, 16).r, 255);
  }
  line->Clear();
  EXPECT_EQ(line->DrawnMesh(), nullptr);
}

}  // namespace
}  // namespace engine
