#include "client/startup/ContentSetup.h"

#include <gmock/gmock.h>

#include <chrono>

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
  const auto until = [&](const auto& isSo) {  // files are read on other threads
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!isSo() && std::chrono::steady_clock::now() < end) world.RunFrame();
    return isSo();
  };
  MountContent();
  ASSERT_TRUE(until([] { return Assets::IsInitialized(); }));
  const auto* packs = FileSystem::Manager::Instance().GetDriver<FileSystem::PackDriver>();
  EXPECT_THAT(packs->LoadedPacks(), testing::Contains("Content"));

  engine::SceneObject::Create("Pool")->Add<CoreTexturePoolManager>();
  engine::Ref<engine::Texture> texture;
  TexturePoolManager::Instance()->LoadTexture("bundles/uitextures/missing", [&](engine::Texture* it) { texture = it; });
  EXPECT_TRUE(until([&] { return static_cast<bool>(texture); }));
  EXPECT_THAT(TexturePoolManager::GetUrl("bundles/uitextures/missing"),
              testing::EndsWith("!/textures/Bundles/UITextures/MISSING.png"));
}

}  // namespace
}  // namespace Hux
