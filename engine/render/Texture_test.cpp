#include "engine/render/Texture.h"

#include <gtest/gtest.h>

#include "engine/render/Device.h"
#include "engine/render/RenderTexture.h"

namespace engine {
namespace {

TEST(Texture, ComesBackFromAPngFile) {
  Texture drawn(3, 2);
  drawn.SetPixel(0, 0, {1, 0, 0, 1});
  drawn.SetPixel(2, 1, {0, 1, 0, 0.5f});
  const Bytes file = drawn.EncodePng();

  Texture read(1, 1);
  ASSERT_TRUE(read.Decode(file));
  EXPECT_EQ(read.Width(), 3);
  EXPECT_EQ(read.GetPicture().pixels, drawn.GetPicture().pixels);

  EXPECT_FALSE(read.Decode(BytesView(file).first(file.size() / 2)));
  EXPECT_EQ(read.Width(), 3) << "a broken file changed it";
}

TEST(Texture, IsSampledBetweenItsPixels) {
  Texture texture(2, 1);
  texture.SetPixel(0, 0, {0, 0, 0, 1});
  texture.SetPixel(1, 0, {1, 1, 1, 1});
  EXPECT_FLOAT_EQ(texture.Sample(0.25f, 0.5f).r, 0);
  EXPECT_FLOAT_EQ(texture.Sample(0.5f, 0.5f).r, 0.5f);
  EXPECT_FLOAT_EQ(texture.Sample(0, 0.5f).r, 0.5f) << "it repeats";
  texture.SetWrap(Texture::Wrap::Clamp);
  EXPECT_FLOAT_EQ(texture.Sample(0, 0.5f).r, 0);
}

}  // namespace
}  // namespace engine
