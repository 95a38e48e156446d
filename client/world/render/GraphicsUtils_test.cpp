/*
 * Checks the ring mesh, the search by name and the blur. The first two compare counts, bounds and
 * lists, while the last draws to a target and reads single pixels with generous margins.
 */
#include "client/world/render/GraphicsUtils.h"

#include "engine/render/Blit.h"
#include "engine/render/DrawTest.h"

using Rendering::GraphicsUtils;

namespace {

TEST(GraphicsUtils, InvalidSizesLeaveRingUnchanged) {
  const engine::World world;
  const engine::Color inside{1, 0, 0}, outside{0, 0, 1};
  engine::Mesh& mesh = *GraphicsUtils::CreateRadialMesh(5, 1, 3, inside, outside);
  // Three subdivisions need four pairs of vertices, and three quads of six indices.
  EXPECT_EQ(mesh.Vertices().size(), 8u);
  EXPECT_EQ(mesh.Triangles().size(), 18u);
  // Width equal to radius is the limit that is still valid, so the mesh must change: 64 * 6 = 384
  // indices and a diameter of 18.
  GraphicsUtils::UpdateRadialMesh(mesh, 9, 9, 64, inside, outside);
  EXPECT_EQ(mesh.Triangles().size(), 384u);
  EXPECT_NEAR(mesh.GetBounds().size.x, 18, 1e-3);
  // Neither call may touch the mesh. Had they done so, the size would be 2 or 10 instead of 18.
  GraphicsUtils::UpdateRadialMesh(mesh, 1, 2, 64, inside, outside);
  GraphicsUtils::UpdateRadialMesh(mesh, 5, 0, 64, inside, outside);
  EXPECT_NEAR(mesh.GetBounds().size.x, 18, 1e-3);
}

TEST(GraphicsUtils, SearchByNameSkipsChildrenOfMatches) {
  engine::World world;
  engine::SceneObject& base = *engine::SceneObject::Create("Turret");
  engine::SceneObject* bone = engine::SceneObject::Create("FireBone1", &base);
  // This name matches too, so it would show up if the search went on below FireBone1.
  engine::SceneObject::Create("FireBone1_end", bone);
  engine::SceneObject* second = engine::SceneObject::Create("FireBone2", engine::SceneObject::Create("Arm", &base));
  std::vector<engine::SceneObject*> found;
  GraphicsUtils::GetTransformByName(base, found, "FireBone");
  EXPECT_EQ(found, (std::vector{bone, second}));
}

struct GraphicsUtilsPictureTest : engine::DrawTest {};

TEST_F(GraphicsUtilsPictureTest, BlurSoftensOnlyTheEdge) {
  engine::Texture texture(2, 1);
  // Point sampling puts a hard edge at x = 32, so any softness must come from the blur.
  texture.SetFilter(engine::Texture::Filter::Point);
  texture.SetPixel(0, 0, {1, 1, 1});
  texture.SetPixel(1, 0, {0, 0, 0});
  texture.Apply();
  engine::RenderTexture target(64, 64);
  engine::render::Blit(&texture, &target);
  GraphicsUtils::BlurRenderTarget(target);
  engine::RenderTexture::SetActive(&target);
  EXPECT_GT(At(2, 32).r, 250);
  // Just left of the edge the pixel would still be 255 without the blur, outside the accepted 110
  // to 190.
  EXPECT_NEAR(At(30, 32).r, 150, 40);
  EXPECT_LT(At(61, 32).r, 5);
  engine::RenderTexture::SetActive(nullptr);
}

}  // namespace
