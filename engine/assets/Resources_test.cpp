/*
 * Tests loading, sweeping and bundles against files that each test writes itself. Taking the log
 * also empties it, so every check of it covers what was logged since the previous one. Background
 * work and sweeps need frames of the test world to complete.
 */
#include "engine/assets/Resources.h"

#include <gmock/gmock.h>

#include "engine/assets/AssetBundle.h"
#include "engine/assets/AssetBundleManifest.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/Zip.h"

namespace engine {
namespace {

using ResourcesTest = ContentTest;

std::vector<std::string> NamesOf(const std::vector<TextAsset*>& assets) {
  std::vector<std::string> names;
  for (const TextAsset* asset : assets) names.push_back(asset->Name());
  return names;
}

TEST_F(ResourcesTest, FindsAssetsInFoldersIgnoringLetterCase) {
  Write("text/Certs/b.pem", "B");
  Write("text/Certs/Old/A.pem", "A");
  Write("text/CertsMore.txt", "");
  Write("templates/Certs/b.json", "{}");
  // The folder matches in any letter case and includes its subfolders. CertsMore.txt merely shares
  // the prefix, and the template is of another type.
  EXPECT_THAT(NamesOf(resources::LoadAll<TextAsset>("certs")), testing::ElementsAre("b", "A"));
  // A text and a template share this address; a request for any Object gets the template.
  EXPECT_EQ(resources::Load<Object>("certs/B"), resources::LoadTemplate("Certs/b"));
  EXPECT_EQ(resources::Load<TextAsset>("certs/B")->Text(), "B");
  EXPECT_EQ(log.TakeText(), "");
  // Find stays silent about a missing asset, while Load logs it.
  EXPECT_FALSE(resources::Find<TextAsset>("Certs/c"));
  EXPECT_EQ(log.TakeText(), "");
  EXPECT_FALSE(resources::Load<TextAsset>("Certs/c"));
  EXPECT_EQ(log.TakeText(), "no engine.TextAsset found at Certs/c\n");
}

TEST_F(ResourcesTest, ModelsAreFoundByTheirNamesAlone) {
  // Below Models/, the file name alone is the address, so the full path finds nothing.
  Write("templates/Models/World/Camps/Tent.json", "{}");
  EXPECT_TRUE(resources::LoadTemplate("tent"));
  EXPECT_FALSE(resources::Find<SceneObject>("Models/World/Camps/Tent"));
}

TEST_F(ResourcesTest, BrokenPackageIsReportedAndCountsAsEmpty) {
  Write("broken.apk", "no archive");
  directories::SetPackageData(content.Path() + "/broken.apk");
  // Drops the current catalog, so that the next access opens the new path.
  resources::Reload();
  EXPECT_FALSE(resources::Find<TextAsset>("a"));
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("broken.apk: Not a zip archive"));
  // The empty catalog is kept, so the package is not opened and reported a second time.
  EXPECT_FALSE(resources::Find<TextAsset>("a"));
  EXPECT_EQ(log.TakeText(), "");
}

TEST_F(ResourcesTest, LoadsInTheBackground) {
  Write("text/Long.txt", std::string(100'000, 'x'));
  Write("templates/Broken.json", "{");
  const auto text = resources::LoadAsync<TextAsset>("Long");
  const auto broken = resources::LoadAsync<SceneObject>("Broken");
  // Nobody waits for this one or asks for its result, and its missing file must not show up in the
  // log.
  const auto dropped = resources::LoadAsync<SceneObject>("None");
  while (!text->IsDone() || !broken->IsDone()) world.RunFrame();
  EXPECT_EQ(text->Get()->Text().size(), 100'000u);
  EXPECT_EQ(text->Get(), resources::Load<TextAsset>("Long"));
  EXPECT_EQ(log.TakeText(), "");
  // The error is logged when the result is fetched, not when loading ends: the log was still empty
  // above.
  EXPECT_FALSE(broken->Get());
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("/templates/Broken.json: line 1, column 2"));
}

TEST_F(ResourcesTest, SweepSparesHeldKeptAndLoadedAssets) {
  struct Pair : Asset {
    Held<Asset> other;
  };
  Write("text/Loaded.txt", "");
  const Ref<Asset> loaded = resources::Load<TextAsset>("Loaded");
  const Ref<Asset> inner = MakeAsset<Asset>();
  const Ref<Asset> kept = MakeAsset<Asset>();
  Held<Pair> held = MakeAsset<Pair>();
  // The sweep has to follow this reference, since a Ref alone does not keep `inner` alive.
  held->other = inner;
  kept->keep = true;

  // Both sweeps are requested before a frame runs, and a single frame completes both.
  const auto first = SweepUnusedAssets();
  const auto second = SweepUnusedAssets();
  EXPECT_FALSE(first->IsDone());
  world.RunFrame();
  EXPECT_TRUE(first->IsDone() && second->IsDone());
  EXPECT_TRUE(loaded && inner && kept && held);

  held = nullptr;
  SweepUnusedAssets();
  world.RunFrame();
  EXPECT_FALSE(inner);  // only the pair held it
  EXPECT_TRUE(loaded && kept);
  // Its `keep` flag spares it from every sweep, so the test destroys it itself.
  DestroyNow(kept);
}

TEST_F(ResourcesTest, BundlesFindAssetsByAddressOrHashUntilUnloaded) {
  // The same address exists here and in the bundle; the tags tell which plate was used.
  Write("templates/Kit/Plate.json", "{\"tag\": \"content\"}");
  const Bytes bytes = Zip({{"templates/Kit/Plate.json", "{\"tag\": \"bundle\"}"},
                           {"templates/UI/Sign.json", "{\"use\": \"Kit/Plate\"}"},
                           {"templates/Scenes/Town.json", "{\"kids\": {\"Hall\": {}}}"},
                           {"text/foobar.txt", "text"}});
  Write("ui.bundle", AsText(bytes));
  const Ref<AssetBundle> bundle = AssetBundle::FromFile(content.Path() + "/ui.bundle");
  ASSERT_TRUE(bundle);
  EXPECT_EQ(bundle->Name(), "ui");
  // Names drop the folder of the kind and the extension, in lower case and sorted:
  // templates/UI/Sign.json becomes ui/sign.
  EXPECT_THAT(bundle->AssetNames(), testing::ElementsAre("foobar", "kit/plate", "scenes/town", "ui/sign"));
  const Ref<TextAsset> text = bundle->Load<TextAsset>("837857890");  // FNV-1 of "foobar"
  ASSERT_TRUE(text);
  const auto sign = bundle->LoadAsync<Object>("UI/Sign");
  const Ref<SceneObject> instance = dynamic_cast<SceneObject*>(sign->Get());
  EXPECT_EQ(instance->tag, "bundle");  // the bundle's own plate comes first
  EXPECT_TRUE(resources::FindScene("Town"));

  // With false, assets that were already loaded survive, but the bundle and its scenes can no
  // longer be found.
  bundle->Unload(false);
  world.RunFrame();
  EXPECT_FALSE(bundle);
  EXPECT_TRUE(text && instance);
  EXPECT_FALSE(resources::FindScene("Town"));

  AssetBundle* again = AssetBundle::FromMemory(bytes, "again");
  const Ref<TextAsset> second = again->Load<TextAsset>("foobar");
  // The same bytes opened again yield a new asset, not the one that outlived the first bundle.
  EXPECT_NE(second, text);
  // With true, the loaded assets go too, without waiting for a frame.
  again->Unload(true);
  EXPECT_FALSE(second);
  EXPECT_EQ(log.TakeText(), "");
}

TEST_F(ResourcesTest, BundlesInArchivesKnowTheirDependencies) {
  const Bytes manifest = Zip({{"data/AssetBundleManifest.json",
                               R"({"AssetBundleManifest": {"bundles": {"a": ["b"], "b": ["c", "a"], "c": []}}})"}});
  // The bundle is a zip inside an uncompressed zip, and the path below continues from the outer
  // file into it.
  Write("base.apk", AsText(Zip({{"assets/main.mbin", std::string(AsText(manifest))}}, /*compressed=*/false)));
  AssetBundle* bundle = AssetBundle::FromFile(content.Path() + "/base.apk/assets/main.mbin");
  ASSERT_TRUE(bundle);
  const auto* needs = bundle->Load<AssetBundleManifest>("AssetBundleManifest");
  ASSERT_TRUE(needs);
  // Dependencies are followed through b to c. That b needs a in turn neither loops nor lists a
  // itself.
  EXPECT_THAT(needs->Dependencies("a"), testing::ElementsAre("b", "c"));
  bundle->Unload(true);

  EXPECT_FALSE(AssetBundle::FromMemory({1, 2, 3}, "three bytes"));
  EXPECT_FALSE(AssetBundle::FromFile(content.Path() + "/base.apk/assets/other"));
  EXPECT_THAT(log.Take(), testing::SizeIs(2));
}

}  // namespace
}  // namespace engine
