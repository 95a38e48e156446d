/*
 * Checks that a texture keeps its orientation on the way through a multisampled target to the
 * screen.
 */
#include "engine/render/Blit.h"

#include "engine/render/DrawTest.h"

namespace engine {
namespace {

TEST_F(DrawTest, CopiesTexturesTheRightWayUp) {
  Texture texture(2, 2);
  texture.SetFilter(Texture::Filter::Point);
  // Only two opposite corners get a color, so a picture flipped along one axis fails the checks
  // below.
  texture.SetPixel(0, 0, {1, 0, 0});
  texture.SetPixel(1, 1, {0, 0, 1});
  texture.Apply();
  constexpr int kSamples = 1000;  // more than any device supports
  RenderTexture target(8, 8, 0, RenderTexture::Format::ARGB32, kSamples);
  render::Blit(&texture, &target);
  render::Blit(&target, nullptr);
  EXPECT_EQ(At(0, 0), Pixel(255, 0, 0));
  EXPECT_EQ(At(31, 31), Pixel(0, 0, 255));
}

}  // namespace
}  // namespace engine
