/*
 * Runs the bundle manager on small bundles and manifests that the tests write to folders of their
 * own. One fixture replaces the asset delivery with a store that serves local files, to check
 * lookup, caching and unloading. The other redirects the package folder and uses the game's
 * windows, to check that failures reach the player and that a retry works. Both write the manifest
 * before Begin, which requests it at once.
 */
#include "client/assets/BundleManager.h"

#include <gmock/gmock.h>

#include "client/assets/AssetDelivery.h"
#include "client/assets/BundleTest.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/ui/window/WindowTest.h"
#include "engine/assets/BundleCache.h"
#include "engine/core/LogForTest.h"

namespace {

using engine::TextAsset;
using State = BundleManager::State;
using QueueType = BundleManager::DownloadQueueType;

// Installs the store for the length of a test. The store refers back to the fixture, so the
// destructor replaces it with a plain AssetDelivery before the fixture is gone.
struct GameBundlesTest : Hux::BundleTest {
  // Serves web bundles from files in the test's folder.
  struct Store : AssetDelivery {
    explicit Store(const GameBundlesTest& test) : test(test) {}
    std::shared_ptr<engine::WebRequest> RetrieveAssetBundle(const std::string& address) override {
      asked.push_back(address);
      // Keeps just the file name, so "base.bundle" and a remote address that ends in
      // "/s3/season.bundle" are both served from the assets folder.
      return engine::WebRequest::Send({.url = test.UrlOf("assets/" + address.substr(address.rfind('/') + 1))});
    }
    const GameBundlesTest& test;
    std::vector<std::string> asked;
  };

  GameBundlesTest() {
    auto newStore = std::make_unique<Store>(*this);
    // The raw pointer is taken before ownership moves to AssetDelivery, so that tests can still
    // read `asked`.
    store = newStore.get();
    AssetDelivery::Install(std::move(newStore));
    // Both bundles have a hero, with different texts, so that a test can tell which one provided
    // it.
    WriteBundle("assets/base.bundle", {{"text/hero.txt", "the hero"}, {"text/banner.txt", "the banner"}});
    WriteBundle("assets/season.bundle", {{"text/hero.txt", "a later hero"}, {"text/crown.txt", "the crown"}});
    Write("text/Plain.txt", "it ships");
  }
  ~GameBundlesTest() override { AssetDelivery::Install(std::make_unique<AssetDelivery>()); }

  State Run(std::string_view manifest) {
    Write("assets/bundles.manifest", manifest);
    manager = engine::SceneObject::Create("Bundles")->Add<BundleManager>();
    manager->Begin();
    // Done and Error are the last two states, so the comparison ends the wait on success and on
    // failure. Nothing here accepts the remote download, so Done requires Wi-Fi mode.
    EXPECT_TRUE(Until(world, [&] { return manager->GetState() >= State::Done; }));
    return manager->GetState();
  }
  static std::string Text(std::string_view address) {
    const auto* text = BundleManager::Load<TextAsset>(address);
    return text ? std::string(text->Text()) : "(none)";
  }

  Store* store;
  BundleManager* manager = nullptr;
};

TEST_F(GameBundlesTest, ProvideTheirAssetsByAddress) {
  // The manifest below doesn't list this folder, so CleanupCache has to delete it.
  const std::string old = engine::bundle_cache::Directory() + "/old.bundle";
  std::filesystem::create_directories(old);
  EXPECT_EQ(Run(R"({"bundles": [
      {"name": "base", "location": "base.bundle", "addressables": ["hero", "banner"], "size": 5},
      {"name": "season", "location": "s3/season.bundle", "addressables": ["hero", "crown"], "size": 2097151}]})"),
            State::Done);
  EXPECT_FALSE(std::filesystem::exists(old));
  // The order is fixed because LoadManifest starts the local queue before the remote one.
  EXPECT_THAT(store->asked, testing::ElementsAre("base.bundle", testing::EndsWith("/Android/s3/season.bundle")));
  // 2097151 bytes is one byte short of 2 MB, so a result of 1 shows that the size is rounded down.
  EXPECT_EQ(manager->GetDownloadQueue(QueueType::Remote).GetDownloadSizeInMB(), 1);

  engine::SceneObject::Create("Bundles")->Add<BundleManager>();  // as when the first scene is loaded again
  EXPECT_EQ(Text("Hero"), "the hero") << "the first bundle that has an address must provide its asset";
  EXPECT_EQ(Text("CROWN"), "the crown");
  EXPECT_EQ(Text("plain"), "it ships");
  // The text is part of the error for unknown addresses, so its absence shows that the three
  // lookups above succeeded without one.
  EXPECT_EQ(log.TakeText().find("find address"), std::string::npos);
  EXPECT_EQ(Text("Nobody"), "(none)");
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("BundleManager.Load couldn't find address nobody"));

  std::vector<std::string> received;
  // Covers an asset in a bundle, one that ships with the game, and an unknown address, whose
  // callback must still come, with null.
  for (const char* address : {"Banner", "Plain", "Nobody"}) {
    BundleManager::LoadAsync<TextAsset>(
        address, [&](const TextAsset* text) { received.push_back(text ? std::string(text->Text()) : "(none)"); });
  }
  EXPECT_TRUE(Until(world, [&] { return received.size() == 3; }));
  // Loading from a bundle can take longer than the other lookups, so the order of the callbacks is
  // left open.
  EXPECT_THAT(received, testing::UnorderedElementsAre("the banner", "it ships", "(none)"));
  BundleManager::UnloadAll();
  // The hero's address still belongs to its unloaded bundle and gives nothing, while shipped
  // assets are unaffected.
  EXPECT_EQ(Text("Hero") + Text("plain"), "(none)it ships");
}

TEST_F(GameBundlesTest, PicturesCanBeLoadedByFilePath) {
  // The height differs from the width and from the 2 by 2 start size, so 5 can come only from the
  // decoded file. The capitals check that the path keeps its case.
  Write("Shots/Hero.PNG", engine::AsText(engine::MakeAsset<engine::Texture>(3, 5)->EncodePng()));
  const auto* picture = BundleManager::Load<engine::Texture>(std::string(content.Path()) + "/Shots/Hero.PNG");
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->Height(), 5);
}

// Uses the game's windows and templates. Only the bundles are made by the test.
struct BrokenBundlesTest : Hux::WindowTest {
  BrokenBundlesTest() {
    Settle();
    WylApp::SetBundleCallbacks();
    engine::directories::SetPackageData(package.Path());
  }
  ~BrokenBundlesTest() override { engine::directories::SetPackageData(packageData); }
  void Write(const std::string& file, std::string_view text) const {
    engine::WriteFile(package.Path() + "/assets/" + file, engine::AsBytes(text));
  }

  // Initialized before the constructor body redirects the package folder, so it holds the path
  // that the destructor restores.
  const std::string packageData = engine::directories::PackageData();
  const engine::TemporaryFolder package;
};

TEST_F(BrokenBundlesTest, StopStartupAndInformPlayer) {
  const engine::LogForTest log;
  Write("broken.bundle", "no bundle");
  // Three ways to fail: the file is missing, the file is not a bundle, and, in the last case, the
  // manifest itself is cut off and can't be read.
  for (const char* bundles : {"absent.bundle", "broken.bundle", ""}) {
    const std::string entry =
        R"({"name": "b", "location": ")" + std::string(bundles) + R"(", "addressables": ["hero"]})";
    Write("bundles.manifest", *bundles ? R"({"bundles": [)" + entry + "]}" : "{");
    auto* manager = engine::SceneObject::Create("Bundles")->Add<BundleManager>();
    manager->Begin();
    ASSERT_TRUE(Until([&] { return manager->GetState() == State::Error; })) << bundles;
    ASSERT_TRUE(Until([&] { return windows->Peek(Layer("Critical")) != nullptr; }));
    EXPECT_EQ(BundleManager::Load<TextAsset>("hero"), nullptr);
    // With no bundles listed, a queue is done as soon as it starts, so the retry can succeed.
    Write("bundles.manifest", R"({"bundles": []})");
    manager->Begin();  // as when the player tries again
    EXPECT_TRUE(Until([&] { return manager->GetState() == State::Done; })) << bundles;
    windows->CloseAll(Layer("Critical"));
    Settle();
    // Destroyed at once, so that the manager of the next round can become the shared instance.
    engine::DestroyNow(&manager->Owner());
  }
}

TEST(BundleStore, LocationDependsOnServer) {
  const std::string& store = BundleManager::DevBundleStoreAddress;
  // Covers a port that is cut off, names without a hyphen, and a hyphen after the first dot, which
  // doesn't select a folder of the common store.
  const std::pair<const char*, std::string> cases[] = {
      {"https://api-trial.example.com:443", store + "trial/Android/"},
      {"https://game.example.com", "https://game.example.com:8080/Android/"},
      {"http://127.0.0.1:9000", "http://127.0.0.1:8080/Android/"},
      {"https://game.some-where.com", "https://game.some-where.com:8080/Android/"},
  };
  for (const auto& [server, location] : cases) EXPECT_EQ(BundleManager::RemoteLocation(server), location);
}

}  // namespace
