/*
 * Tests the start of the content against real files: first a package that is missing or cut short,
 * then the shipped one. The second test mounts the packs, waits for them, and then uses shaders
 * and a texture from them.
 */
#include <gmock/gmock.h>

#include "client/assets/TexturePoolManager.h"
#include "client/assets/vfs/PackDriver.h"
#include "client/startup/ContentForTest.h"
#include "client/startup/fragments/StartFrag_CompileShaderVariants.h"
#include "engine/assets/ContentTest.h"
#include "engine/assets/Resources.h"
#include "engine/core/Await.h"
#include "engine/core/LogForTest.h"
#include "engine/render/Device.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

TEST(ContentSetup, ReportsAMissingOrDamagedPackage) {
  EXPECT_TRUE(HasContent());
  engine::LogForTest log;
  engine::OwnContentForTest files;
  // Nothing has been written at this path yet, so the first failure is for a missing file and the
  // second for a damaged one.
  const std::string package = files.content.Path() + "/base.apk";
  engine::directories::SetPackageData(package);
  EXPECT_FALSE(HasContent());
  files.Write("base.apk", "PK, and no more");
  // Makes the engine read the package again, now that the file exists.
  engine::resources::Reload();
  EXPECT_FALSE(HasContent());
  EXPECT_THAT(log.TakeText(), testing::EndsWith("The game's content is missing or damaged: " + package + "\n"));
}

TEST(ContentSetup, ShippedPackProvidesShadersAndTextures) {
  engine::World world;
  MountShippedContent();
  // Mounting goes on over several frames. The rest of the test needs the packs, so it stops here
  // if they don't become ready.
  ASSERT_TRUE(Until(world, [] { return Assets::IsInitialized(); }));
  const auto* packs = FileSystem::Manager::Instance().GetDriver<FileSystem::PackDriver>();
  EXPECT_THAT(packs->LoadedPacks(), testing::Contains("Content"));

  const auto device = engine::render::Device::CreateOffscreen();
  for (const std::string& path : WylApp::StartFrag_CompileShaderVariants::ShaderVariantAssets()) {
    const auto* shaders = engine::resources::Load<WylApp::ShaderVariantCollection>(path);
    EXPECT_TRUE(shaders && !shaders->variants.empty() && shaders->WarmUp()) << path;
  }

  engine::SceneObject::Create("Pool")->Add<CoreTexturePoolManager>();
  engine::Ref<engine::Texture> texture;
  // The callback may run in a later frame, so it stores the texture in a local that outlives the
  // wait.
  TexturePoolManager::Instance()->LoadTexture("bundles/uitextures/missing", [&](engine::Texture* it) { texture = it; });
  EXPECT_TRUE(Until(world, [&] { return static_cast<bool>(texture); }));
  // The request is in lower case but the file's path is not, so this also checks that letter case
  // doesn't matter.
  EXPECT_THAT(TexturePoolManager::GetUrl("bundles/uitextures/missing"),
              testing::EndsWith("!/textures/Bundles/UITextures/MISSING.png"));
}

}  // namespace
}  // namespace Hux
