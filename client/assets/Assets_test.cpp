/*
 * Tests loading, reference counting and sweeping through the public functions of Assets, with
 * shipped files that the tests write and, in one case, a bundle. Use counts and the lists of
 * tracked paths show whether a load reused the existing entry or made a new one.
 */
#include "client/assets/Assets.h"

#include "client/assets/BundleTest.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"

namespace Hux {
namespace {

using engine::TextAsset;

struct AssetsTest : BundleTest {};

TEST_F(AssetsTest, LoadsAreReferenceCounted) {
  Write("text/Words.txt", "one two");
  // This Ref does not keep the asset alive: it turns null once the asset is freed, which the end
  // of the test relies on.
  const engine::Ref<TextAsset> words = Assets::Load<TextAsset>("Words");
  ASSERT_TRUE(words);
  EXPECT_EQ(Assets::Load<TextAsset>("WORDS"), words.Get());
  EXPECT_EQ(Assets::GetUseCounts().at(0).Item2, 2);
  // The count goes from 2 to 1, then to 0, which returns true. The third call finds nothing to
  // release.
  EXPECT_FALSE(Assets::Unload("words"));
  EXPECT_TRUE(Assets::Unload("Words"));
  EXPECT_FALSE(Assets::Unload("Words"));
  world.RunFrame();
  EXPECT_FALSE(words) << "an asset must be freed when its last reference is released";
  EXPECT_TRUE(Assets::Load<TextAsset>("Words"));
}

TEST_F(AssetsTest, TemplateIsFoundByItsComponent) {
  Write("templates/Eye.json", R"({ "Camera": {} })");
  EXPECT_TRUE(Assets::Load<engine::Camera>("Eye"));
  EXPECT_TRUE(Assets::Load<engine::SceneObject>("Eye"));
  EXPECT_EQ(Assets::Load<CoreAssets>("Eye"), nullptr);
  EXPECT_EQ(Assets::Load<engine::Camera>("Ear"), nullptr);
  // The successful loads share one entry under the path in lower case, and the missing "Ear"
  // leaves none.
  EXPECT_EQ(Assets::GetLoadedAssets(), std::vector<std::string>{"eye"});
}

TEST_F(AssetsTest, BundlesTakePrecedenceOverShippedAssets) {
  Write("text/Texts/star.txt", "shipped");
  Write("text/Texts/moon.txt", "shipped");
  AddBundle("star");
  std::string notified, loaded;
  const Action<engine::Object*> onLoaded = [&](engine::Object* asset) { notified += asset->Name() + " "; };
  Assets::RegisterAssetLoadedCallback("Texts", onLoaded);
  // The first and last paths come from the bundle and share one entry with two references, "sun"
  // is missing, and "moon" falls back to the shipped file. The last path causes no notification,
  // because "texts" differs in case from the registered folder.
  Assets::LoadMultiAsync<TextAsset>({"Texts/star", "Texts/sun", "Texts/moon", "texts/star"}, [&](const auto& texts) {
    for (const TextAsset* text : texts) loaded += (text ? text->Text() : "none") + ", ";
  });
  ASSERT_TRUE(Until(world, [&] { return !loaded.empty(); }));
  EXPECT_EQ(loaded, "this is star, none, shipped, this is star, ");
  EXPECT_EQ(notified, "star ") << "the callback must receive only bundled assets that are directly in its folder";
  EXPECT_EQ(CoreAssets::Instance().GetLoadedAsset("texts/star")->refCount, 2);
  EXPECT_EQ(CoreAssets::Instance().GetLoadedAsset("texts/star")->source, AssetSource::Bundle);

  Assets::UnregisterAssetLoadedCallback("Texts", onLoaded);
  int calls = 0;
  Assets::LoadAsync<TextAsset>("Texts/star", [&](TextAsset*) { ++calls; });
  ASSERT_TRUE(Until(world, [&] { return calls > 0; }));
  // Adds 10 to the 1 from the load before. No frame runs before the check, so the callback must
  // have been called inside `LoadAsync`.
  Assets::LoadAsync<TextAsset>("", [&](const TextAsset* text) { calls += text ? 0 : 10; });
  EXPECT_EQ(calls, 11) << "an empty path must call back immediately";
  EXPECT_EQ(notified, "star ");
}

TEST_F(AssetsTest, LoadsAllAssetsOfAFolder) {
  Write("text/Texts/moon.txt", "moon");
  Write("text/Texts/sun.txt", "sun");
  const auto texts = Assets::LoadAll<TextAsset>("Texts", /*track=*/true);
  ASSERT_EQ(texts.size(), 2);
  // The second call must return the same objects and add a reference to each.
  EXPECT_EQ(Assets::LoadAll<TextAsset>("Texts", true), texts);
  EXPECT_EQ(Assets::GetUseCounts().at(1).Item2, 2);
  EXPECT_TRUE(Assets::Exists("Texts/Sun"));
  EXPECT_FALSE(Assets::Exists("Texts/Star"));
}

TEST_F(AssetsTest, MissingAssetsHavePlaceholders) {
  Write("meshes/Primitives/Cube.json", R"([{ "shape": "Cube" }])");
  const auto* cube = Assets::Load<engine::SceneObject>("Nothing", /*returnSurrogate=*/true);
  ASSERT_TRUE(cube);
  // The replacement is a scene object, which cannot be converted to a text.
  EXPECT_EQ(Assets::Load<TextAsset>("Nothing", true), nullptr);
  EXPECT_EQ(Assets::Load<engine::SceneObject>("Nothing"), nullptr);
  EXPECT_TRUE(Assets::GetLoadedAssets().empty());
  EXPECT_EQ(Assets::MissingTexture()->GetPixel(1, 0), engine::Color(1, 0, 1, 1));
}

TEST_F(AssetsTest, ConcurrentSweepsAreShared) {
  const auto sweep = Assets::UnloadUnusedAssets();
  EXPECT_EQ(Assets::UnloadUnusedAssets(), sweep);
  world.RunFrame();
  EXPECT_TRUE(sweep->IsDone());
  // A finished sweep must not be handed out again.
  EXPECT_NE(Assets::UnloadUnusedAssets(), sweep);
}

}  // namespace
}  // namespace Hux
