/*
 * Reads back pixels of the atlas to check that tiles blend toward the neighbors in their key, and
 * that a full atlas still has a tile for each ground. The grounds are textures of one pixel, so
 * the color channels tell which of them went into a spot.
 */
#include "client/world/render/HexAtlas.h"

#include "engine/render/DrawTest.h"

namespace {

struct HexAtlasTest : engine::DrawTest {
  void AddGround(const char* letter, const engine::Color& color) {
    WorldRendering::HexInfo ground(letter);
    ground.TerrainInfo.DiffuseTexture = engine::MakeAsset<engine::Texture>(1, 1);
    ground.TerrainInfo.DiffuseTexture->SetPixel(0, 0, color);
    ground.TerrainInfo.DiffuseTexture->Apply();
    atlas.RegisterHexInfo(ground);
  }
  // Returns a pixel of the hex. `u` and `v` go from 0 to 1, starting at its lower left corner.
  engine::Pixel Seen(const std::string& key, float u, float v) {
    const engine::Vector4 at = atlas.GetAtlasCoord(key) * static_cast<float>(WorldRendering::HexAtlas::ATLAS_PAGE_SIZE);
    engine::RenderTexture::SetActive(&atlas.Atlas());
    return At(static_cast<int>(at.x + at.z * u), static_cast<int>(at.y + at.w * v));
  }

  WorldRendering::HexAtlas atlas;
};

TEST_F(HexAtlasTest, HexesBlendWithTheirNeighbors) {
  AddGround("G", {0, 1, 0});
  AddGround("W", {0, 0, 1});
  // The fourth character is the third neighbor clockwise from the northwest, which is the east:
  // blue must appear at the right edge and not at the left.
  const engine::Pixel center = Seen("GAAWAAA", 0.5f, 0.5f);
  const engine::Pixel east = Seen("GAAWAAA", 0.98f, 0.5f);
  const engine::Pixel west = Seen("GAAWAAA", 0.02f, 0.5f);
  EXPECT_EQ(center.g, 255);
  EXPECT_GT(east.b, 90);
  EXPECT_EQ(west.b, 0);
  EXPECT_EQ(Seen("WAAAAAA", 0.5f, 0.5f).b, 255);
  EXPECT_EQ(Seen("GAAWAAA", 0.5f, 0.5f).g, 255);  // unchanged by the next tile
  EXPECT_THROW(atlas.GetAtlasCoord("XAAAAAA"), std::invalid_argument);
}

TEST_F(HexAtlasTest, FullAtlasHasRoomForEachUnblendedGround) {
  // Starts at 1, because 0 would give A, which stands for the same ground in keys.
  for (int i = 0; i < 4; ++i) AddGround(WorldRendering::HexHelper::IntToAlphaNumeric(i + 1).c_str(), {i / 4.0f, 0, 0});
  AddGround("W", {0, 0, 1});
  for (int i = 0; i < WorldRendering::HexAtlas::kMaxTiles + 9; ++i) {
    std::string key = "B";
    // Writes `i` in base 4 with the letters B to E, lowest digit first: 5 gives "BCCBBBB". Six
    // digits allow 4096 keys, so all 1161 differ.
    for (int rest = i, place = 0; place < 6; ++place, rest /= 4) key += static_cast<char>('B' + rest % 4);
    atlas.GetAtlasCoord(key);
  }
  EXPECT_EQ(Seen("WBBBBBB", 0.5f, 0.5f).b, 255);
  EXPECT_EQ(Seen("WBBBBBB", 0.98f, 0.5f).b, 255) << "with a full atlas a hex must not blend with its neighbors";
}

}  // namespace
