/*
 * Tests scene changes by running world frames until a condition holds. The scenes contain one
 * object named after the scene, so finding that object shows whether the scene is active. `ready`
 * collects the names that the callback receives, in order.
 */
#include "client/assets/Assets.h"
#include "client/assets/BundleTest.h"
#include "client/assets/ODRLink.h"
#include "engine/render/Texture.h"

namespace Hux {
namespace {

struct AssetsScenesTest : BundleTest {
  AssetsScenesTest() { world.findScene = engine::resources::FindScene; }
  // Adds a bundled scene with one object of the same name.
  void AddScene(const std::string& name) {
    WriteBundle(name + ".Scene", {{"templates/Scenes/" + name + ".json", R"({ "kids": { ")" + name + R"(": {} } })"}});
    bundles.RegisterScene(name, UrlOf(name + ".Scene"));
  }
  bool IsIdle() const { return !Assets::IsLoadingScene(); }

  std::string ready;
  const Assets::OnReady onReady = [this](const std::string& scene) { ready += scene + " "; };
};

TEST_F(AssetsScenesTest, SceneWaitsForActivation) {
  AddScene("Meadow");
  // Harbour has no bundle here, so the test covers a shipped scene being replaced by a bundled
  // one.
  Write("templates/Scenes/Harbour.json", R"({ "kids": { "Harbour": {} } })");
  Assets::LoadLevel("Harbour");
  ASSERT_TRUE(Until(world, [&] { return world.Find("Harbour") && IsIdle(); }));

  Assets::LoadLevel("Meadow", onReady);
  ASSERT_TRUE(Until(world, [&] { return !ready.empty() && IsIdle(); }));
  EXPECT_EQ(Assets::CurrentScene(), "Meadow");
  // The callback has run and loading counts as finished, yet the old scene stays until activation
  // is allowed.
  EXPECT_FALSE(world.Find("Meadow"));
  EXPECT_TRUE(world.Find("Harbour"));
  Assets::LoadLevelOperation()->allowActivation = true;
  world.RunFrame();
  EXPECT_TRUE(world.Find("Meadow"));
  EXPECT_FALSE(world.Find("Harbour"));

  Assets::LoadLevel("Meadow", onReady);
  EXPECT_TRUE(IsIdle()) << "a request for the current scene must not load it again";
  Assets::ForceLoadLevel("Meadow", onReady);
  // One entry comes from the first load and one from the forced load; the skipped request added
  // none.
  ASSERT_TRUE(Until(world, [&] { return ready == "Meadow Meadow "; }));
}

TEST_F(AssetsScenesTest, ScenesAreLoadedOneAfterAnother) {
  for (const char* name : {"Meadow", "Harbour"}) AddScene(name);
  Assets::LoadLevelAdditive("Meadow", onReady);
  Assets::LoadLevelAdditive("Harbour", onReady);
  ASSERT_TRUE(Until(world, [&] { return ready == "Meadow "; }));
  // The second request was made at once but must wait until the first has finished.
  EXPECT_FALSE(world.Find("Harbour"));
  ASSERT_TRUE(Until(world, [&] { return ready == "Meadow Harbour " && IsIdle(); }));
  EXPECT_TRUE(world.Find("Meadow"));
  EXPECT_TRUE(world.Find("Harbour"));
}

}  // namespace
}  // namespace Hux
