/*
 * Tests start-up with tables, manifests and bundles that the tests write into a content folder.
 * `Start` begins initialization with a callback that collects errors; frames then run until it
 * finishes or, after a fatal error, for a fixed number. On-demand packs are loaded directly,
 * without start-up.
 */
#include "client/assets/Assets.h"
#include "client/assets/BundleTest.h"
#include "client/assets/vfs/FileDriver.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/PackDriver.h"

namespace Hux {
namespace {

using engine::TextAsset;
using FileSystem::Error;
using FileSystem::Manager;

struct AssetsStartupTest : BundleTest {
  AssetsStartupTest() {
    Manager::Instance().GetDriver<FileSystem::FileDriver>()->AddSearchPath(content.Path(),
                                                                           FileSystem::SearchOrder::First);
  }
  // `Initialize` adds a handler to the shared manager; clearing it keeps one test from affecting
  // the next.
  ~AssetsStartupTest() override { Manager::Instance().OnFatalError = {}; }
  void Start() {
    Assets::Initialize({.OnError = [this](Error error) { errors.push_back(error); }});
  }
  std::vector<Error> errors;
};

TEST_F(AssetsStartupTest, MountsThePacksAndLoadsTheirBundles) {
  // The repeated scene must be listed once, and the manifest "absent", which has no file, must not
  // stop start-up.
  Write("packs.txt", R"({ "scenes": ["Meadow", "Meadow", "meadow"], "manifests": ["main", "absent"],
                          "packs": { "core": "packs/core" } })");
  WriteBundle("main.mbin", {{"data/AssetBundleManifest.json",
                             R"({ "AssetBundleManifest": { "bundles": { "Build/Ui.bundle": ["Fonts.bundle"],
                                                                        "Fonts.bundle": [] } } })"}});
  Write("toc.txt", R"({ "files": ["note.txt"], "bundles": {
      "ui": { "mount": "auto", "manifest": "main", "paths": { "texts/star": "texts/star" } }, "fonts": {} } })");
  WriteBundle("ui.assetbundle", {{"text/texts/star.txt", "a star"}});
  WriteBundle("fonts.assetbundle", {{"text/a.txt", "a"}});
  Start();
  EXPECT_FALSE(Assets::Initialize({})) << "a second initialization must be refused while the first runs";
  ASSERT_TRUE(Until(world, [] { return Assets::IsInitialized(); }));
  EXPECT_EQ(Assets::Scenes(), (std::vector<std::string>{"Meadow", "meadow"}));
  EXPECT_EQ(*Assets::GetBundleDependencies("UI"), std::vector<std::string>{"Fonts.bundle"});
  // "fonts" is not marked for automatic mounting. It is loaded because the manifest lists it as a
  // dependency of "ui".
  EXPECT_TRUE(bundles.IsBundleLoaded("fonts"));
  // The pack's table says "texts/star", so this also checks that case is ignored.
  const auto* star = Assets::Load<TextAsset>("Texts/Star");
  ASSERT_TRUE(star);
  EXPECT_EQ(star->Text(), "a star");
  EXPECT_FALSE(Assets::Initialize({})) << "a second initialization must be refused after the first";
  EXPECT_TRUE(errors.empty());
}

TEST_F(AssetsStartupTest, OnDemandPacksAreRelativeToTheirPrefix) {
  Write("packs.json", R"({ "packs": { "season": "first" } })");
  Write("extra/first/toc.txt", R"({ "files": ["a.txt"] })");
  Write("toc.txt", "{}");
  const auto absent = Assets::LoadOdrPacks(UrlOf("absent.json"), "extra");
  const auto loading = Assets::LoadOdrPacks(UrlOf("packs.json"), "extra");
  // The request for the missing table must end as well, instead of being retried.
  ASSERT_TRUE(Until(world, [&] { return !absent.IsRunning() && !loading.IsRunning(); }));
  EXPECT_EQ(Manager::Instance().GetDriver<FileSystem::PackDriver>()->LoadedPacks().at(0), "season");
}

TEST_F(AssetsStartupTest, FatalErrorIsReportedAndStopsStartup) {
  Write("packs.txt", R"({ "packs": { "core": "" } })");
  Write("toc.txt", "{}");
  Start();
  // Raised right after the start, before the packs are mounted, so the next check must hold up
  // start-up.
  Manager::FatalError(Error::NoSpace);
  // Start-up must never finish here, so there is no condition to wait for, only a number of
  // frames.
  world.RunFrames(100);
  EXPECT_EQ(errors, std::vector<Error>{Error::NoSpace});
  EXPECT_FALSE(Assets::IsInitialized());
}

}  // namespace
}  // namespace Hux
