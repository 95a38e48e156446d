#include "client/startup/ContentSetup.h"

#include <gmock/gmock.h>

#include "client/assets/Assets.h"
#include "client/assets/TexturePoolManager.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/PackDriver.h"
#include "client/assets/vfs/ZipDriver.h"
#include "engine/platform/Directories.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

TEST(ContentSetup, TheGameRunsFromThePackItCameWith) {
  engine::World world;
  // Other tests may have begun without the package.
  auto* archives = FileSystem::Manager::Instance().GetDriver<FileSystem::ZipDriver>();
  archives->AddSearchPath(engine::directories::PackageData(), "assets/", FileSystem::SearchOrder::First);
  MountContent();
  for (int i = 0; i < 10'000 && !Assets::IsInitialized(); ++i) world.RunFrame();
  ASSERT_TRUE(Assets::IsInitialized());
  const auto* packs = FileSystem::Manager::Instance().GetDriver<FileSystem::PackDriver>();
  EXPECT_THAT(packs->LoadedPacks(), testing::Contains("Content"));

  engine::SceneObject::Create("Pool")->Add<CoreTexturePoolManager>();
  engine::Ref<engine::Texture> texture;
  TexturePoolManager::Instance()->LoadTexture("bundles/uitextures/missing", [&](engine::Texture* it) { texture = it; });
  for (int i = 0; i < 10'000 && !texture; ++i) world.RunFrame();
  EXPECT_TRUE(texture);
  EXPECT_THAT(TexturePoolManager::GetUrl("bundles/uitextures/missing"),
              testing::EndsWith("!/textures/Bundles/UITextures/MISSING.png"));
}

}  // namespace
}  // namespace Hux
