/*
 * Draws a solid blue into a render texture and checks the encoded images, the restored active
 * render texture and the unreadable copy.
 */
#include "client/assets/TextureUtils.h"

#include "engine/render/Blit.h"
#include "engine/render/DrawTest.h"

namespace Hux {
namespace {

struct TextureUtilsTest : engine::DrawTest {};

TEST_F(TextureUtilsTest, EncodesWhatWasDrawn) {
  auto* texture = engine::MakeAsset<engine::RenderTexture>(4, 2);
  engine::render::Blit(TextureUtils::GetFader({0, 0, 1, 1}), texture);
  // A different active texture shows that encoding reads its argument and not whatever is active.
  auto* other = engine::MakeAsset<engine::RenderTexture>(8, 8);
  engine::RenderTexture::SetActive(other);

  const engine::Picture png = engine::DecodePicture(TextureUtils::ToPNG(*texture));
  EXPECT_EQ(png.width, 4);
  EXPECT_EQ(png.height, 2);
  EXPECT_EQ(png.At(3, 1), engine::Pixel(0, 0, 255));
  // JPG is lossy, so blue is only required to be near 255.
  EXPECT_GT(engine::DecodePicture(TextureUtils::ToJPG(*texture, 90)).At(0, 0).b, 250);
  EXPECT_EQ(engine::RenderTexture::Active(), other) << "encoding must restore the active render texture";
  EXPECT_FALSE(TextureUtils::FromRenderTexture(*texture, /*mipMaps=*/false, /*readable=*/false)->IsReadable());
  engine::RenderTexture::SetActive(nullptr);
}

}  // namespace
}  // namespace Hux
