/*
 * Encodes a small two-colored picture and decodes it again to check colors, orientation and
 * scaling, then reads the quantization table to check how quality is mapped.
 */
#include "client/core/runtime/JPGEncoder.h"

#include <gtest/gtest.h>

#include "engine/render/Texture.h"

namespace Hux {
namespace {

// Returns the first entry of the first quantization table: 16 at quality 50.
int FirstQuantiser(const engine::Bytes& file) {
  // The marker FF DB is followed by a length of two bytes and a byte that describes the table, so
  // the first entry is at offset 5.
  for (std::size_t i = 0; i + 5 < file.size(); ++i) {
    if (file[i] == 0xFF && file[i + 1] == 0xDB) return file[i + 5];
  }
  return 0;
}

TEST(JPGEncoder, KeepsPictureAndColors) {
  engine::Picture picture(10, 10);
  for (int y = 0; y < 10; ++y) {
    for (int x = 0; x < 10; ++x) picture.At(x, y) = y < 5 ? engine::Pixel(250, 10, 10) : engine::Pixel(10, 10, 250);
  }
  const engine::Texture texture(std::move(picture));
  const engine::Picture back = engine::DecodePicture(JPGEncoder(texture, 100).GetBytes());
  EXPECT_NEAR(back.At(3, 1).r, 250, 3);
  EXPECT_NEAR(back.At(3, 5).b, 250, 3);
  EXPECT_NEAR(back.At(3, 5).r, 10, 3);
  EXPECT_EQ(engine::DecodePicture(JPGEncoder(texture, 25, 0.5f).GetBytes()).width, 5);

  // The entry is 16 times the scale: 200 percent gives 32 and 50 gives 8. Quality 150 gives 0,
  // raised to 1; quality 0 gives 800, limited to 255.
  const std::pair<float, int> cases[] = {{50, 16}, {25, 32}, {75, 8}, {150, 1}, {0, 255}};
  for (const auto& [quality, quantiser] : cases) {
    EXPECT_EQ(FirstQuantiser(JPGEncoder(texture, quality).GetBytes()), quantiser) << quality;
  }
}

}  // namespace
}  // namespace Hux
