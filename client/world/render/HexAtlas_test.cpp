#include "client/world/render/HexAtlas.h"

#include "engine/render/DrawTest.h"

namespace {

struct HexAtlasTest : engine::DrawTest {
  static engine::Texture* Ground(const engine::Color& color) {
    auto* texture = engine::MakeAsset<engine::Texture>(1, 1);
    texture->SetPixel(0, 0, color);
    texture->Apply();
    return texture;
  }
  // Of a hex, from its lower left corner.
  engine::Pixel Seen(const std::string& key, float u, float v) {
    const engine::Vector4 at = atlas.GetAtlasCoord(key) * static_cast<float>(WorldRendering::HexAtlas::ATLAS_PAGE_SIZE);
    engine::RenderTexture::SetActive(&atlas.Atlas());
    return At(static_cast<int>(at.x + at.z * u), static_cast<int>(at.y + at.w * v));
  }

  WorldRendering::HexAtlas atlas;
};

TEST_F(HexAtlasTest, HexesBlendWithTheirNeighbors) {
  atlas.RegisterHexInfo('G', Ground({0, 1, 0}));
  atlas.RegisterHexInfo('W', Ground({0, 0, 1}));
  const engine::Pixel middle = Seen("GAAWAAA", 0.5f, 0.5f), east = Seen("GAAWAAA", 0.98f, 0.5f),
                      west = Seen("GAAWAAA", 0.02f, 0.5f);
  EXPECT_EQ(middle.g, 255);
  EXPECT_GT(east.b, 90);
  EXPECT_EQ(west.b, 0);
  EXPECT_EQ(Seen("WAAAAAA", 0.5f, 0.5f).b, 255);
  EXPECT_EQ(Seen("GAAWAAA", 0.5f, 0.5f).g, 255);  // the next one left it alone
  EXPECT_THROW(atlas.GetAtlasCoord("XAAAAAA"), std::invalid_argument);
}

}  // namespace
