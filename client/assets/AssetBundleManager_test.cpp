/*
 * Tests how bundles are registered, ordered, retried and cached, on the fixture's manager and
 * driver. TestODR takes the place of on-demand delivery; its flags hold back the table of packs or
 * make a delivery fail, and its record of requests shows the load order. Most loads need frames to
 * finish, so the tests run the world until a condition holds. Where something must not happen,
 * they run a fixed number of frames and then check that it hasn't.
 */
#include "client/assets/AssetBundleManager.h"

#include "client/assets/AssetsState.h"
#include "client/assets/BundleTest.h"
#include "client/assets/ODRLink.h"
#include "engine/assets/BundleCache.h"
#include "engine/core/Text.h"
#include "standins/backend/FileServer.h"

namespace Hux {
namespace {

using engine::Json;
using engine::TextAsset;

struct AssetBundleManagerTest : BundleTest {};

// Delivers on-demand bundles, and records which ones were requested.
struct TestODR : ODRLink {
  TestODR() { Install(this); }
  engine::Routine InitializedAndLoaded() override {
    while (!isKnown) co_await engine::NextFrame();
  }
  engine::Routine LoadAssetBundle(std::string id, Action<engine::AssetBundle*> callback) override {
    // Recorded before the wait, so the text shows the order of the requests, not of the
    // deliveries.
    asked += id + " ";
    co_await engine::NextFrame();
    callback(isReady ? engine::AssetBundle::FromMemory(engine::Zip({{"text/a.txt", "a"}}), id) : nullptr);
  }
  std::string GetUrl(const std::string&) override { return ""; }
  std::string asked;
  bool isKnown = true, isReady = true;
};

TEST_F(AssetBundleManagerTest, NamesAndPathsIgnoreCase) {
  const auto entry = [](const char* asset) { return Json::Table({{"paths", Json::Table({{"ui/star", asset}})}}); };
  bundles.Register("Ui", "file:///1", entry("a"), &driver);
  bundles.Register("uI", "file:///2", Json::Table({{"nobundle", true}}), &driver);
  // The second entry has no file and would count as loaded, so a true result would reveal that it
  // replaced the first.
  EXPECT_FALSE(bundles.IsBundleLoaded("UI")) << "a second bundle of the same name must not replace the first";
  bundles.Register("extra", "", Json::Table({{"nobundle", true}, {"paths", Json::Table({{"ui/star", "b"}})}}), &driver);
  EXPECT_TRUE(bundles.Exists("UI\\Star"));
  EXPECT_FALSE(bundles.LoadBundle("extra")) << "a bundle without a file must not start a load";
  EXPECT_EQ(AssetBundleManager::AssetName("UI\\Star"), AssetBundleManager::AssetName("ui/star"));
  EXPECT_EQ(AssetBundleManager::AssetName("a"), "84696446");
}

TEST_F(AssetBundleManagerTest, OnlyLoadAsyncLoadsMissingBundle) {
  AddBundle("star");
  EXPECT_EQ(bundles.Load<TextAsset>("Texts/Star"), nullptr);
  std::string text;
  bundles.LoadAsync<TextAsset>("Texts/Star", [&](TextAsset* asset) { text = asset ? asset->Text() : "none"; });
  ASSERT_TRUE(Until(world, [&] { return !text.empty(); }));
  EXPECT_EQ(text, "this is star");
  EXPECT_TRUE(bundles.Load<TextAsset>("Texts/Star"));
  EXPECT_EQ(bundles.LoadAll<TextAsset>("Texts/").size(), 1);

  // The Ref does not keep the asset alive, and so shows below that unloading destroyed it.
  const engine::Ref<TextAsset> star = bundles.Load<TextAsset>("Texts/Star");
  bundles.UnloadDynamicAssetBundles();
  EXPECT_FALSE(star);
  EXPECT_FALSE(bundles.IsBundleLoaded("star"));
  bundles.LoadAsync<TextAsset>("Texts/Moon", [&](TextAsset* asset) { text = asset ? "some" : "none"; });
  // No frame has run since the call. For an unknown path with nothing to wait for, the callback
  // must come before LoadAsync returns.
  EXPECT_EQ(text, "none");
}

TEST_F(AssetBundleManagerTest, ShippedAssetsDoNotWaitForOnDemandContent) {
  // This file exists outside any bundle, so its path is known without the table of packs.
  Write("text/Texts/Own.txt", "its own");
  TestODR odr;
  odr.isKnown = false;
  std::string received;
  const auto onLoaded = [&](TextAsset* asset) { received += asset ? asset->Text() : "none, "; };
  bundles.LoadAsync<TextAsset>("Texts/Star", onLoaded);
  bundles.LoadAsync<TextAsset>("Texts/Own", onLoaded);
  world.RunFrames(3);
  EXPECT_EQ(received, "none, ")
      << "an unbundled asset must be reported as missing immediately, while the other request waits";
  // Must come before isKnown is set, because the waiting routine looks for the bundle as soon as
  // its wait ends.
  AddBundle("star");
  odr.isKnown = true;
  ASSERT_TRUE(Until(world, [&] { return received != "none, "; }));
  EXPECT_EQ(received, "none, this is star");
}

TEST_F(AssetBundleManagerTest, DependenciesAreLoadedFirst) {
  TestODR odr;
  // This name makes the manager ask TestODR for the bundles, which have no URLs.
  driver.name = "odr";
  const auto add = [&](const char* name, const Json& entry) { bundles.Register(name, "", entry, &driver); };
  AssetsState::Instance()._bundleDependencies["base"] = {"build/Common.bundle", "unknown", "fonts"};
  add("common", Json::Table());
  add("fonts", Json::Table());
  add("extra", Json::Table());
  add("Base", Json::Table({{"manifest", "main"}, {"deps", Json::List({"extra", "fonts"})}}));
  add("ships", Json::Table({{"parent", "base"}}));
  add("lost", Json::Table({{"parent", "nobody"}}));
  add("chicken", Json::Table({{"parent", "egg"}}));
  add("egg", Json::Table({{"parent", "chicken"}}));
  bundles.LoadBundle("ships");
  bundles.LoadBundle("ships");  // waits for the first call
  ASSERT_TRUE(Until(world, [&] { return bundles.IsBundleLoaded("ships"); }));
  // "ships" leads to its parent "Base", whose manifest adds common and fonts; "unknown" is skipped
  // with a warning. Its "deps" add extra, while the second fonts is ignored. Then come Base and
  // ships themselves.
  EXPECT_EQ(odr.asked, "common fonts extra Base ships ");
  EXPECT_FALSE(bundles.LoadBundle("lost"));
  // The climb stops when it meets "egg" again, which leaves chicken and egg to load, in this
  // order.
  EXPECT_TRUE(bundles.LoadBundle("egg"));
}

TEST_F(AssetBundleManagerTest, RemoteBundlesAreRetriedButNotForever) {
  driver.isRemote = true;
  bundles.Register("late", UrlOf("late.bundle"), Json::Table({{"mount", "auto"}}), &driver);
  AddBundle("other");
  EXPECT_FALSE(bundles.Automount("other"));
  const auto loading = bundles.Automount("late");
  // The file does not exist yet, so the first requests fail. A pass takes at least one frame, so
  // two frames can't use up the five attempts.
  world.RunFrames(2);
  WriteBundle("late.bundle", {{"text/a.txt", "a"}});
  ASSERT_TRUE(Until(world, [&] { return !loading.IsRunning(); }));
  EXPECT_TRUE(bundles.IsBundleLoaded("late"));

  bundles.Register("never", UrlOf("never.bundle"), Json::Table(), &driver);
  const auto failing = bundles.LoadBundle("never");
  ASSERT_TRUE(Until(world, [&] { return engine::ContainsText(log.TakeText(), "VERY WRONG loading bundle: never"); }));
  // Started after the fatal error, this routine still makes one pass. It loads "other", but its
  // handle keeps running.
  const auto next = bundles.LoadBundle("other");
  ASSERT_TRUE(Until(world, [&] { return bundles.IsBundleLoaded("other"); }));
  world.RunFrames(5);
  EXPECT_TRUE(failing.IsRunning());
  EXPECT_TRUE(next.IsRunning()) << "no later load may finish after a bundle has failed for good";
}

TEST_F(AssetBundleManagerTest, CacheKeepsOnlyValidBundles) {
  WriteBundle("good.bundle", {{"text/a.txt", "a"}});
  // The server delivers this page without an error, so only the attempt to make a bundle of it
  // fails.
  Write("bad.bundle", "<html>Please log in to this network</html>");
  const standins::FileServer server(content.Path());
  for (const char* name : {"good", "bad"}) {
    bundles.Register(name, server.Url() + "/" + name + ".bundle", Json::Table({{"hash", 7}}), &driver);
    // The failure of "bad" can't stop "good", because a routine checks for a fatal error only
    // after its current bundle.
    bundles.LoadBundle(name);
  }
  ASSERT_TRUE(Until(world, [&] {
    return bundles.IsBundleLoaded("good") && engine::ContainsText(log.TakeText(), "loading bundle: bad");
  }));
  // The version in the cache is the hash from the entry.
  EXPECT_EQ(engine::bundle_cache::Versions("good.bundle"), std::vector<std::string>{"7"});
  EXPECT_TRUE(engine::bundle_cache::Versions("bad.bundle").empty());
}

}  // namespace
}  // namespace Hux
