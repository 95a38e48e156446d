/*
 * Checks the pixels that a texture keeps in main memory, and what drawing makes of them. The first
 * three tests encode, decode and sample pixels directly. The last one uses the DrawTest fixture,
 * since the effect of Apply shows only in what Blit draws.
 */
#include "engine/render/Texture.h"

#include <gmock/gmock.h>

#include "engine/render/Blit.h"
#include "engine/render/DrawTest.h"

namespace engine {
namespace {

TEST(Texture, PngFilesKeepPixelsAndBrokenOnesChangeNothing) {
  Texture original(3, 2);
  original.SetPixel(0, 0, {1, 0, 0, 1});
  original.SetPixel(2, 1, {0, 1, 0, 0.5f});
  const Bytes file = original.EncodePng();

  Texture read(1, 1);
  ASSERT_TRUE(read.Decode(file));
  EXPECT_EQ(read.Width(), 3);
  EXPECT_EQ(read.GetPicture().pixels, original.GetPicture().pixels);

  // Half of the file still starts with a valid header, so a decoder that set the size before it
  // reached the end would fail here.
  EXPECT_FALSE(read.Decode(BytesView(file).first(file.size() / 2)));
  EXPECT_EQ(read.Width(), 3) << "a broken file must not change the texture";
}

TEST(Texture, RejectsInvalidFiles) {
  using namespace std::string_literals;
  const std::string png = "\x89PNG\r\n\x1A\n"s;
  const struct {
    std::string file;
    const char* expectedError;
  } cases[] = {
      {"", ""},
      {"\xFF\xD8\xFF\xC4\x10\x1F\0\0\xFF\x0E"s, ""},  // a Huffman table with far too many codes
      {"\xFF\xD8\xFF\xC0\0\x0B\x08\x40\0\x40\0\x01\x01\x11\0\xFF\xDA\0\x08\x01\x01\0\0\x3F\0"s, "Very large image"},
      {png + "\0\0\0\x0DIHDR\0\0\x40\0\0\0\x40\0\x08\0\0\0\0...."s, "Very large image"},
  };
  for (const auto& [file, expectedError] : cases) {
    try {
      DecodePicture(AsBytes(file));
      ADD_FAILURE() << "a broken file must not be read as a picture; expected error: " << expectedError;
    } catch (const std::runtime_error& error) {
      // An empty expected text is found in every message, so those cases only require a
      // std::runtime_error.
      EXPECT_THAT(error.what(), testing::HasSubstr(expectedError));
    }
  }

  Picture picture(2, 2);
  picture.At(1, 0) = {10, 20, 30, 40};
  Bytes file = EncodePng(picture);
  // The suffix keeps the full length; converted from a plain literal, the string would end at its
  // first zero byte and be empty.
  const std::string emptyBlock = "\0\0\0\0IDAT\x35\xAF\x06\x1E"s;
  // The signature takes 8 bytes, and the header block 4 for its length, 4 for its type, 13 for its
  // data and 4 for its checksum: 33.
  constexpr int kEndOfHeader = 33;
  file.insert(file.begin() + kEndOfHeader, emptyBlock.begin(), emptyBlock.end());
  EXPECT_EQ(DecodePicture(file).pixels, picture.pixels) << "a file with an empty block must be valid";
}

TEST(Texture, InterpolatesBetweenPixels) {
  Texture texture(2, 1);
  texture.SetPixel(0, 0, {0, 0, 0, 1});
  texture.SetPixel(1, 0, {1, 1, 1, 1});
  // Pixel centers lie at half positions: 0.25 * 2 - 0.5 = 0 is exactly the first pixel, and 0.5
  // gives 0.5, halfway between both. At 0 the position is -0.5, halfway between the first pixel
  // and its left neighbor, which is the second pixel when repeating and the first when clamping.
  EXPECT_FLOAT_EQ(texture.Sample(0.25f, 0.5f).r, 0);
  EXPECT_FLOAT_EQ(texture.Sample(0.5f, 0.5f).r, 0.5f);
  EXPECT_FLOAT_EQ(texture.Sample(0, 0.5f).r, 0.5f) << "a texture must repeat by default";
  texture.SetWrap(Texture::Wrap::Clamp);
  EXPECT_FLOAT_EQ(texture.Sample(0, 0.5f).r, 0);
}

TEST_F(DrawTest, ShowsChangedPixelsOnceTheyAreApplied) {
  Texture texture(32, 32, Texture::Format::RGBA32, /*hasMipLevels=*/false);
  texture.SetPixels(Picture(32, 32));
  texture.Apply();
  Picture red(2, 3);
  std::ranges::fill(red.pixels, Pixel(255, 0, 0));
  texture.SetPixels(red, 4, 8);
  render::Blit(&texture, nullptr);
  EXPECT_EQ(At(4, 8), Pixel(0, 0, 0));
  texture.Apply();
  render::Blit(&texture, nullptr);
  // The part is 2 wide and 3 high, so it covers columns 4 to 5 and rows 8 to 10. The next line
  // looks just below, above and to the right of it.
  for (const auto& [x, y] : {std::pair(4, 8), {5, 10}}) EXPECT_EQ(At(x, y), Pixel(255, 0, 0));
  for (const auto& [x, y] : {std::pair(4, 7), {5, 11}, {6, 10}}) EXPECT_EQ(At(x, y), Pixel(0, 0, 0));
}

}  // namespace
}  // namespace engine
