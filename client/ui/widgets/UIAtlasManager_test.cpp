/*
 * Drives the atlas manager, the atlas remapper and the screen-size queries, mostly through a
 * fixture that draws a panel and reads pixel colours back. The fixture starts with one untracked
 * atlas shown by one sprite; the tests then load, unload or remap it and compare its state, its
 * colour and the number of uses of its texture. A load stays in the Loading state until Settle has
 * run, so colours and the Loaded state are checked only after that call.
 */
#include "client/ui/widgets/UIAtlasManager.h"

#include <gmock/gmock.h>

#include "client/assets/CoreAssets.h"
#include "client/ui/widgets/PictureTest.h"
#include "client/ui/widgets/UIMaskedSprite.h"
#include "client/ui/widgets/UIResolutionManager.h"
#include "client/ui/widgets/UiRoot.h"

namespace Hux {
namespace {

using State = ManagedAtlasData::State;

struct AtlasManagerTest : PictureTest {
  AtlasManagerTest() {
    AddTexture("Red", kRed);
    manager = engine::SceneObject::Create("Managers")->Add<UIAtlasManager>();
    atlas = MakeAtlas("Red");
    sprite = Make<toolkit::Sprite>("Sprite", {0, 0}, {100, 100});
    sprite->SetAtlas(atlas);
    sprite->SetSpriteName("all");
    // Static widgets are drawn on request, and this asks for the first drawing only. Colour
    // changes that follow a load or an unload must be requested by the code under test.
    panel->widgetsAreStatic = true;
    panel->updateOnce = true;
  }
  static UIManagedAtlas* MakeAtlas(const std::string& texture) {
    auto* atlas = engine::SceneObject::Create(texture)->Add<UIManagedAtlas>();
    atlas->TexturePath = texture;
    atlas->SetSprites({{.name = "all", .width = 4, .height = 4}});
    return atlas;
  }
  // An untracked atlas also reads as NotLoaded, so tests that must tell the two apart call
  // GetTrackedAtlas as well.
  State StateOf(const UIManagedAtlas* atlas) const {
    const UIAtlasManager::Data data = manager->GetTrackedAtlas(atlas);
    return data ? data->AtlasState : State::NotLoaded;
  }

  UIAtlasManager* manager;
  UIManagedAtlas* atlas;
  toolkit::Sprite* sprite;
};

TEST_F(AtlasManagerTest, SpritesAreWhiteUntilTheirTextureHasLoaded) {
  auto* mask = Make<toolkit::TextureWidget>("Mask", {200, 0}, {100, 100});
  mask->SetMainTexture(engine::Texture::White());
  auto* object = engine::SceneObject::Create("Masked", &panel->Owner());
  // Inactive during the setup, so that the sprite first becomes active with its atlas, name and
  // mask in place.
  object->SetActive(false);
  object->SetLocalPosition({200, 0, 0});
  auto* masked = object->Add<UIMaskedSprite>();
  masked->SetAtlas(atlas);
  masked->SetSpriteName("all");
  masked->maskingTexture = mask;
  object->SetActive(true);
  panel->updateOnce = true;
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), kWhite);
  EXPECT_EQ(ColorAt({200, 0}), kWhite);

  manager->LoadAtlas(atlas, "Atlases/Red");
  // Loading twice must take the texture once: the use count stays 1, and the single unload below
  // brings it to 0.
  manager->LoadAtlas(atlas, "Atlases/Red");
  EXPECT_EQ(UsesOf("Red"), 1);
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kRed);
  EXPECT_EQ(ColorAt({200, 0}), kRed);

  manager->UnloadAtlas(atlas);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), kWhite);
  EXPECT_EQ(UsesOf("Red"), 0);
  // LoadAtlas started the tracking here, so unloading ends it too. Atlases registered with
  // TrackAtlas stay tracked after an unload.
  EXPECT_EQ(manager->GetTrackedAtlas("Atlases/Red"), nullptr);
}

TEST_F(AtlasManagerTest, UnloadingCancelsARunningLoad) {
  manager->LoadAtlas(atlas, "Atlases/Red");
  manager->UnloadAtlas(atlas);
  // Gives a load that was not cancelled the time to finish, which would turn the sprite red.
  Settle();
  EXPECT_EQ(StateOf(atlas), State::NotLoaded);
  EXPECT_EQ(ColorAt({0, 0}), kWhite);
  // With an empty texture path the load fails at once, without a Settle.
  UIManagedAtlas* broken = MakeAtlas("");
  manager->LoadAtlas(broken, "Atlases/Broken");
  EXPECT_EQ(StateOf(broken), State::LoadFailed);
}

TEST_F(AtlasManagerTest, LoadsOnlyForTheGivenTag) {
  UIManagedAtlas* other = MakeAtlas("Blue");
  AddTexture("Blue", kBlue);
  manager->TrackAtlas(atlas, "Red");
  manager->TrackAtlas(other, "Blue");
  // Each entry holds an atlas path, an action and a tag. Tags match regardless of case, and the
  // unknown action "dance" must change nothing.
  const ManagedAtlasActionSet actions{{{"Red", "load", "Tehlani"}, {"Blue", "load", "Kovant"}, {"Red", "dance", ""}}};
  manager->RunConfig(actions, "KOVANT");
  EXPECT_EQ(StateOf(other), State::Loading);
  EXPECT_EQ(StateOf(atlas), State::NotLoaded);
  manager->RunConfig(actions, "tehlani");
  // Running the config for another tag also unloads what the previous tag had loaded.
  EXPECT_EQ(StateOf(other), State::NotLoaded);
  EXPECT_EQ(StateOf(atlas), State::Loading);
  EXPECT_EQ(manager->GetTrackedAtlases().size(), 2u);

  Settle();
  manager->StopTrackingAtlas("Red");
  manager->StopTrackingAtlas("Blue");
  EXPECT_EQ(StateOf(atlas), State::Loaded) << "an atlas in use must stay loaded when its tracking stops";
  EXPECT_EQ(manager->GetTrackedAtlas(other), nullptr);
}

TEST_F(AtlasManagerTest, AReferenceAtlasFollowsTheResolution) {
  AddTexture("Blue", kBlue);
  UIManagedAtlas* sharp = MakeAtlas("Blue");
  auto* reference = engine::SceneObject::Create("Reference")->Add<toolkit::Atlas>();
  reference->replacement = atlas;
  sprite->SetAtlas(reference);
  // Only the Sd atlas is loaded; the Hd one is merely tracked. The remap has to carry the loaded
  // state over from one to the other.
  manager->LoadAtlas(atlas, "Atlases/Sd");
  Settle();
  manager->TrackAtlas(sharp, "Atlases/Hd");
  // The reference atlas has no file, so it is registered as a loaded asset.
  CoreAssets::Instance().Add("atlases/reference", &reference->Owner(), AssetSource::Bundle);
  AtlasRemapper remapper{.src = "Atlases/{0}", .dst = "Atlases/Reference"};
  remapper.Remap(Resolution::Hd);
  Settle();
  EXPECT_EQ(ColorAt({0, 0}), kBlue);
  EXPECT_EQ(StateOf(atlas), State::NotLoaded);
}

TEST(AtlasRemapperTest, PutsTheResolutionIntoThePath) {
  // Every "{0}" is replaced; any other brace, paired or not, makes the whole path empty.
  const struct {
    const char *src, *path;
  } cases[] = {{"A/{0}B{0}", "A/HdBHd"}, {"A", "A"}, {"A{1}", ""}, {"A{0", ""}, {"A}", ""}};
  for (const auto& [src, path] : cases) EXPECT_EQ((AtlasRemapper{src, "B"}.GetSourcePath(Resolution::Hd)), path);
}

TEST_F(AtlasManagerTest, KnowsTheSizeOfTheScreen) {
  auto* resolution = engine::SceneObject::Create("Resolution")->Add<UIResolutionManager>();
  EXPECT_EQ(resolution->GetPixelSize(), 0.5f);
  EXPECT_EQ(resolution->GetAspectRatio(), 0);
  root->manualHeight = 720;
  game.Resize(1920, 1080);
  UiRoot::find = [this] { return &root->Owner(); };
  EXPECT_EQ(resolution->GetUiDimensions(), engine::Vector2(1920, 1080));
  // The height is the root's 720 units, and the width follows from the aspect ratio: 1920 / 1080 *
  // 720 = 1280.
  EXPECT_EQ(resolution->GetWidgetSpaceDimensions(), engine::Vector2(1280, 720));
  // The function is shared by all tests and captures this fixture, so it must not outlive it.
  UiRoot::find = nullptr;
}

}  // namespace
}  // namespace Hux
