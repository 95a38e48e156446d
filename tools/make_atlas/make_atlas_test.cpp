/*
 * Loads the finished UI atlas through the engine and compares its list of sprites with the pixels
 * of its texture. Each sprite must lie inside with room for a margin, its borders must leave a
 * middle part, and the pixels two steps outside must equal those on the edge.
 */
#include <gtest/gtest.h>

#include "engine/assets/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"
#include "toolkit/sprites/Atlas.h"

namespace {

using namespace engine;

// Filtering reads a little beyond the edge of a sprite, so the edge must be repeated there.
TEST(MakeAtlasTest, SpritesHaveTheirListedPositionsAndRepeatedEdges) {
  World world;
  const auto* atlas = resources::Load<toolkit::Atlas>("Atlases/UI");
  ASSERT_TRUE(atlas && atlas->GetTexture());
  const Picture& picture = atlas->GetTexture()->GetPicture();
  // Listed positions count from the top, but rows of the picture from the bottom, so y = 0 reads
  // the last row.
  const auto at = [&](int x, int y) { return picture.At(x, picture.height - 1 - y); };
  ASSERT_GT(atlas->Sprites().size(), 100u);
  for (const toolkit::SpriteRecord& sprite : atlas->Sprites()) {
    SCOPED_TRACE(sprite.name);
    const int right = sprite.x + sprite.width - 1, bottom = sprite.y + sprite.height - 1;
    ASSERT_TRUE(sprite.x >= 2 && sprite.y >= 2 && right + 2 < picture.width && bottom + 2 < picture.height);
    EXPECT_LT(sprite.borderLeft + sprite.borderRight, sprite.width);
    EXPECT_LT(sprite.borderTop + sprite.borderBottom, sprite.height);
    for (int x = sprite.x; x <= right; ++x) {
      // Two pixels out is the outermost part of the margin that make_atlas fills.
      ASSERT_TRUE(at(x, sprite.y) == at(x, sprite.y - 2) && at(x, bottom) == at(x, bottom + 2));
    }
    for (int y = sprite.y; y <= bottom; ++y) {
      ASSERT_TRUE(at(sprite.x, y) == at(sprite.x - 2, y) && at(right, y) == at(right + 2, y));
    }
  }
  const toolkit::SpriteRecord* white = atlas->Find("ui_white");
  ASSERT_TRUE(white);
  EXPECT_EQ(at(white->x, white->y), Pixel(255, 255, 255));
  EXPECT_TRUE(resources::Load<Texture>("Bundles/UITextures/MISSING"));
}

}  // namespace
