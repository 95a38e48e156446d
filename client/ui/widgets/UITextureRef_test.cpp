/*
 * Finds out which texture a picture widget ends up showing by giving the candidates solid colors
 * and reading back the color drawn at a point. The fixture registers the textures; a test then
 * sets a path, a size or a mask, calls Settle so that pending loads finish, and compares colors
 * and use counts. Until Settle runs a load is still pending, which some tests use to replace or
 * destroy a picture halfway.
 */
#include "client/ui/widgets/UITextureRef.h"

#include <gmock/gmock.h>

#include "client/ui/widgets/PictureTest.h"
#include "client/ui/widgets/UIMaskedTextureRef.h"
#include "client/ui/widgets/UIMaskMaterialManager.h"
#include "client/ui/widgets/UIScalingTextureRef.h"
#include "engine/core/LogForTest.h"

namespace Hux {
namespace {

using testing::ElementsAre;

struct TextureRefTest : PictureTest {
  TextureRefTest() {
    AddTexture("Bundles/UITextures/Hero_HD", kRed);
    AddTexture("Bundles/UITextures/Hero_SD", kGreen);
    AddTexture("Bundles/UITextures/Flag", kBlue);
    // The placeholder is green like Hero_SD, so a color check cannot tell the two apart; a test
    // has to ask MissingTextureLoaded() instead.
    AddTexture("Bundles/UITextures/MISSING", kGreen);
  }
};

TEST_F(TextureRefTest, ShowsThePreferredResolutionOrAPlaceholder) {
  auto* picture = Make<UITextureRef>("Picture", {0, 0}, {100, 100});
  picture->SetBaseTexturePath("Some/Folder/Hero");
  int loads = 0;
  picture->onLoaded += [&] { ++loads; };
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kGreen);
  picture->isHD = true;
  picture->RefreshTexture();
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kRed);
  // The swap must also give up the old texture, or each change of resolution would keep one more
  // texture in use.
  EXPECT_EQ(UsesOf("Bundles/UITextures/Hero_SD"), 0);
  EXPECT_EQ(UsesOf("Bundles/UITextures/Hero_HD"), 1);

  engine::LogForTest log;
  picture->SetBaseTexturePath("Nobody");
  Settle();
  EXPECT_TRUE(picture->MissingTextureLoaded());
  EXPECT_EQ(log.TakeText(), "texture Nobody not found\n");
  picture->SetShowMissingTexture(false);
  picture->RefreshTexture();
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kNothing);
  EXPECT_TRUE(picture->textureLoaded()) << "a failed load must count as finished";
  // The four loads are Hero_SD, Hero_HD, the placeholder for Nobody, and the last refresh, which
  // shows nothing but still reports that it is done.
  EXPECT_EQ(loads, 4);
}

TEST_F(TextureRefTest, ShowsOnlyTheLatestTexture) {
  auto* picture = Make<UITextureRef>("Picture", {0, 0}, {100, 100});
  picture->SetInitialized();
  picture->SetBaseTexturePath("Hero");
  // Replaces the path while Hero is still pending, so the late result for Hero must be neither
  // shown nor kept in use.
  picture->SetBaseTexturePath("Flag");
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kBlue);
  EXPECT_EQ(UsesOf("Bundles/UITextures/Hero_SD"), 0);
  picture->SetBaseTexturePath("Hero");
  // Destroys the picture while it shows Flag and waits for Hero; the sum below covers both the
  // shown and the pending texture.
  engine::DestroyNow(&picture->Owner());
  Settle();
  EXPECT_EQ(UsesOf("Bundles/UITextures/Hero_SD") + UsesOf("Bundles/UITextures/Flag"), 0);
}

TEST_F(TextureRefTest, TriesTheBestNameFirstAndThePlaceholderLast) {
  auto* picture = Make<UITextureRef>("Picture", {0, 0}, {100, 100});
  picture->isHD = true;
  picture->SetBaseTexturePath("A/B/Hero");
  const std::string folder = "Bundles/UITextures/", missing = folder + "MISSING";
  EXPECT_THAT(picture->potentialPaths(), ElementsAre(folder + "Hero_HD", folder + "Hero_SD", folder + "Hero", missing));
  picture->SetBaseTexturePath("https://example.com/a.png");
  EXPECT_THAT(picture->potentialPaths(), ElementsAre("https://example.com/a.png", missing));

  auto* localized = Make<UILocTextureRef>("Localized", {0, 0}, {100, 100});
  localized->SetBaseTexturePath("A/Hero");
  localized->bypassPostfix = true;
  EXPECT_THAT(localized->potentialPaths(), ElementsAre("A/Hero_en", missing));

  // Each list starts at the power of two nearest to the width: 300 gives 256, 1000 gives 1024 and
  // 20 gives 16. Smaller sizes follow as fallbacks.
  const struct {
    int width;
    std::vector<std::string> sizes;
  } cases[] = {
      {300, {"a_256", "a_128", "a_64", "a_32"}}, {1000, {"a_1024", "a_512", "a_256", "a_128", "a_64"}}, {20, {"a_16"}}};
  auto* scaling = Make<UIScalingTextureRef>("Scaling", {0, 0}, {100, 100});
  scaling->SetBaseTexturePath("a");
  // Binds copies, so the names shared by all cases can be appended to `sizes` although `cases` is
  // const.
  for (auto [width, sizes] : cases) {
    scaling->SetWidth(width);
    sizes.insert(sizes.end(), {"a", missing});
    EXPECT_EQ(scaling->potentialPaths(), sizes);
  }
}

TEST_F(TextureRefTest, ScalingTexturesFollowTheirWidth) {
  AddTexture("Bundles/UITextures/Map_64", kRed);
  AddTexture("Bundles/UITextures/Map_256", kBlue);
  auto* map = Make<UIScalingTextureRef>("Map", {0, 0}, {60, 60});
  map->SetBaseTexturePath("Bundles/UITextures/Map");
  EXPECT_FALSE(map->IsReady());
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kRed);
  // The nearest size changes from 64 to 256, so the widget has to load again and is not ready
  // until that is done.
  map->SetWidth(250);
  EXPECT_FALSE(map->IsReady());
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kBlue);
}

TEST_F(TextureRefTest, MaskedTexturesHaveTheShapeOfTheirMask) {
  engine::Picture half(2, 1);
  half.At(0, 0) = {255, 255, 255, 0};
  half.At(1, 0) = {255, 255, 255, 255};
  auto* shape = engine::MakeAsset<engine::Texture>(half);
  // Point filtering keeps a hard edge between the two texels; blending would make the mask partly
  // transparent around the middle.
  shape->SetFilter(engine::Texture::Filter::Point);
  auto* mask = Make<toolkit::TextureWidget>("Mask", {0, 0}, {200, 200});

  auto* object = engine::SceneObject::Create("Picture", &panel->Owner());
  // Stays inactive until the mask and the path are set, so that the picture is already configured
  // when it is first enabled.
  object->SetActive(false);
  auto* picture = object->Add<UIMaskedTextureRef>();
  picture->SetDimensions(100, 100);
  picture->maskingTexture = mask;
  picture->SetBaseTexturePath("Flag");
  object->SetActive(true);
  Settle();
  EXPECT_EQ(ColorAt({30, 0}), kNothing) << "the picture must stay hidden until its mask has a texture";
  mask->SetMainTexture(shape);
  Settle();
  // The mask spans -100 to 100 and is opaque from 0 on, so of the picture's -50 to 50 just the
  // right half shows.
  EXPECT_EQ(ColorAt({-30, 0}), kNothing);
  EXPECT_EQ(ColorAt({30, 0}), kBlue);
  EXPECT_EQ(UIMaskMaterialManager::GetUseCounts().size(), 1u);

  // The opaque half now begins at 80, which leaves the whole picture under the transparent half.
  mask->Owner().SetLocalPosition({80, 0, 0});
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({30, 0}), kNothing) << "a mask that has moved away must hide the picture";
  object->SetActive(false);
  EXPECT_TRUE(UIMaskMaterialManager::GetUseCounts().empty());
}

}  // namespace
}  // namespace Hux
